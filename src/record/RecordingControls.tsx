import { useIsFocused } from '@react-navigation/native';
import { memo } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { Btn } from '@/ui/Btn';
import { HoldButton } from '@/ui/HoldButton';
import { useText } from '@/ui/hooks';
import { C } from '@/ui/tokens';
import { RECORD_COPY } from './copy';
import type { RecordAction, RecordFlow } from './recordFlow';

type RecordingControlsProps = {
  flow: RecordFlow;
  paused: boolean;
  /** The tour has ended by itself and can be taken back: that comes first. */
  ending: boolean;
  running: RecordAction | null;
  showsDetails: boolean;
  onToggleDetails: (shown: boolean) => void;
};

/** They stay as they are while the figures above them change. */
export const RecordingControls = memo(function RecordingControls(props: RecordingControlsProps) {
  const { flow, paused, ending, running, showsDetails, onToggleDetails } = props;
  const say = useText();
  const busy = running !== null;
  const focused = useIsFocused();
  return (
    <>
      <View style={styles.row}>
        <Btn
          label={say(paused ? RECORD_COPY.resume : RECORD_COPY.pause)}
          icon={paused ? 'play' : 'pause'}
          kind={paused && !ending ? 'primary' : 'ghost'}
          onPress={paused ? flow.resume : flow.pause}
          disabled={busy}
          testID={paused ? 'record-resume' : 'record-pause'}
          style={styles.button}
        />
        <Btn
          label={say(RECORD_COPY.more)}
          icon={showsDetails ? 'chevron-down' : 'chevron-up'}
          kind="ghost"
          expanded={showsDetails}
          onPress={() => onToggleDetails(!showsDetails)}
          testID="record-details"
          style={styles.button}
        />
      </View>
      <HoldButton
        label={say(running === 'finish' ? RECORD_COPY.saving : RECORD_COPY.finish)}
        hint={say(RECORD_COPY.holdHint)}
        tint={C.accent}
        disabled={busy || !focused}
        onComplete={() => flow.finish()}
        testID="record-finish"
      >
        {running === 'finish' ? <ActivityIndicator size="small" color="#fff" /> : <View style={styles.square} />}
      </HoldButton>
    </>
  );
});

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 12 },
  button: { flex: 1, minHeight: 60, paddingHorizontal: 10 },
  square: { width: 24, height: 24, borderRadius: 6, backgroundColor: '#fff' },
});
