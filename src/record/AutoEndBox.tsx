import { StyleSheet, Text, View } from 'react-native';
import { pickStr } from '@/core/text/text';
import { DAY_LOOP_COPY } from '@/recording/dayLoop/dayLoopCopy';
import type { TourCapture } from '@/recording/tourCapture';
import { setMyStart } from '@/terrain/reach/myStarts';
import { Btn } from '@/ui/Btn';
import { useLang } from '@/ui/hooks';
import { C, R } from '@/ui/tokens';
import { TYPE } from '@/ui/type';

/** The tour has ended because the user drove off, and can still be taken back. */
export function AutoEndBox({ capture, busy, areaId }: { capture: TourCapture; busy: boolean; areaId: string }) {
  const lang = useLang();
  const say = (key: keyof typeof DAY_LOOP_COPY) => pickStr(DAY_LOOP_COPY[key], lang);
  const { undoDeadlineMs } = capture;

  function startFromHere() {
    const place = capture.setAnchorHere();
    if (place && areaId) setMyStart(areaId, { kind: 'gps', lat: place.lat, lon: place.lon, label: say('hereLabel') });
  }

  return (
    <View aria-live="polite" style={styles.box}>
      <Text style={TYPE.heading}>{say('pendingTitle')}</Text>
      <Text style={TYPE.body}>
        {say('pendingWhy')}
        {undoDeadlineMs !== null && ` · ${say('undoLeft').replace('%s', String(minutesUntil(undoDeadlineMs)))}`}
      </Text>
      <Btn label={say('undo')} icon="arrow-undo" onPress={capture.undoAutoEnd} disabled={busy} style={styles.button} />
      <Btn label={say('setStartHere')} icon="flag-outline" kind="ghost" onPress={startFromHere} disabled={busy} style={styles.button} />
    </View>
  );
}

/** Begun minutes count in full. */
const minutesUntil = (deadlineMs: number): number => Math.max(0, Math.ceil((deadlineMs - Date.now()) / 60_000));

const styles = StyleSheet.create({
  box: { gap: 12, padding: 16, borderRadius: R.md, backgroundColor: C.warnTint },
  button: { minHeight: 60 },
});
