import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { type Lang, pickStr } from '@/core/text/text';
import { DAY_LOOP_COPY } from '@/recording/dayLoop/dayLoopCopy';
import type { CaptureState } from '@/recording/tourCapture';
import { Notice } from '@/ui/Notice';
import { C } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { sayIn } from './copy';

const SILENT_FROM_S = 60;

type Status = { text: string; kind: 'note' | 'waiting' | 'warning'; announced?: boolean };

/** The one thing that the user should know about the running recording; null when all is well. */
export function statusOf(capture: CaptureState, lang: Lang): Status | null {
  const say = sayIn(lang);
  if (!capture.recording) return null;
  if (capture.writeFailed) return { text: say('writeFailed'), kind: 'warning', announced: true };
  if (capture.autoEndPending) return null;
  if (capture.paused) return { text: capture.autoPaused ? autoPauseText(lang) : say('pausedHint'), kind: 'note' };
  if (capture.serviceDown) return { text: say('serviceDown'), kind: 'warning', announced: true };
  if (capture.acc.n === 0 || capture.silentS === null) return { text: say('gpsWait'), kind: 'waiting' };
  if (capture.silentS < SILENT_FROM_S) return null;
  return { text: `${say('gpsSilent')} · ${Math.floor(capture.silentS / 60)} min`, kind: 'warning' };
}

const autoPauseText = (lang: Lang): string => `${pickStr(DAY_LOOP_COPY.autoPaused, lang)} · ${pickStr(DAY_LOOP_COPY.autoPausedHint, lang)}`;

export function StatusLine({ text, kind, announced }: Status) {
  if (kind === 'warning') return <Notice icon="warning-outline" text={text} announced={announced} />;
  return (
    <View style={styles.row}>
      {kind === 'waiting' && <ActivityIndicator size="small" color={C.accent} />}
      <Text style={[TYPE.body, styles.text]}>{text}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 9 },
  text: { flexShrink: 1 },
});
