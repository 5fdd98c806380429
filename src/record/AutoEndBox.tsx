import { StyleSheet, Text } from 'react-native';
import { DAY_LOOP_COPY } from '@/recording/dayLoop/copy';
import type { TourCapture } from '@/recording/onScreen/tourCapture';
import { setMyStart } from '@/terrain/reach/myStarts';
import { Btn } from '@/ui/Btn';
import { useText } from '@/ui/hooks';
import { PassingBox } from '@/ui/secondPress';
import { C, R } from '@/ui/tokens';
import { TYPE } from '@/ui/type';

/** The tour has ended because the user drove off, and can still be taken back. */
export function AutoEndBox({ capture, busy, areaId }: { capture: TourCapture; busy: boolean; areaId: string }) {
  const say = useText();
  const { undoDeadlineMs } = capture;

  function startFromHere() {
    const place = capture.setAnchorHere();
    if (place && areaId) setMyStart(areaId, { kind: 'gps', lat: place.lat, lon: place.lon, label: say(DAY_LOOP_COPY.hereLabel) });
  }

  return (
    <PassingBox style={styles.box}>
      {/* Larger words would push the way back out of sight. */}
      <Text accessibilityLiveRegion="polite" maxFontSizeMultiplier={1.2} style={TYPE.heading}>
        {say(DAY_LOOP_COPY.pendingTitle)}
      </Text>
      <Text maxFontSizeMultiplier={1.2} style={TYPE.body}>
        {say(DAY_LOOP_COPY.pendingWhy)}
        {undoDeadlineMs !== null && ` · ${say(DAY_LOOP_COPY.undoLeft, minutesUntil(undoDeadlineMs))}`}
      </Text>
      <Btn label={say(DAY_LOOP_COPY.undo)} icon="arrow-undo" onPress={capture.undoAutoEnd} disabled={busy} style={styles.button} />
      <Btn
        label={say(DAY_LOOP_COPY.setStartHere)}
        icon="flag-outline"
        kind="ghost"
        onPress={startFromHere}
        disabled={busy}
        style={styles.button}
      />
    </PassingBox>
  );
}

/** Begun minutes count in full. */
const minutesUntil = (deadlineMs: number): number => Math.max(0, Math.ceil((deadlineMs - Date.now()) / 60_000));

const styles = StyleSheet.create({
  box: { gap: 8, padding: 12, borderRadius: R.md, backgroundColor: C.warnTint },
  button: { minHeight: 60 },
});
