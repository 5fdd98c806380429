import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import type { Say } from '@/core/text/text';
import { DAY_LOOP_COPY } from '@/recording/dayLoop/copy';
import type { CaptureState } from '@/recording/onScreen/tourCapture';
import { Notice } from '@/ui/Notice';
import { C } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { RECORD_COPY } from './copy';

const SILENT_FROM_S = 60;

type Status = { text: string; kind: 'note' | 'waiting' | 'warning'; announced?: boolean };

/** The one thing that the user should know about the running recording; null when all is well. */
export function statusOf(capture: CaptureState, say: Say): Status | null {
  if (!capture.recording) return null;
  if (capture.writeFailed) return { text: say(RECORD_COPY.writeFailed), kind: 'warning', announced: true };
  if (capture.autoEndPending) return null;
  if (capture.paused) return { text: capture.autoPaused ? autoPauseText(say) : say(RECORD_COPY.pausedHint), kind: 'note' };
  if (capture.serviceDown) return { text: say(RECORD_COPY.serviceDown), kind: 'warning', announced: true };
  if (capture.acc.n === 0 && capture.lacksPlayServices) return { text: say(RECORD_COPY.noPlayServices), kind: 'warning', announced: true };
  if (capture.acc.n === 0 || capture.silentS === null) return { text: say(RECORD_COPY.gpsWait), kind: 'waiting' };
  if (capture.silentS < SILENT_FROM_S) return null;
  return { text: `${say(RECORD_COPY.gpsSilent)} · ${Math.floor(capture.silentS / 60)} min`, kind: 'warning' };
}

const autoPauseText = (say: Say): string => `${say(DAY_LOOP_COPY.autoPaused)} · ${say(DAY_LOOP_COPY.autoPausedHint)}`;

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
