import { StyleSheet, Text } from 'react-native';
import { WORLD } from '@/core/geo';
import { MAP_FIX_LIVE_MAX_AGE_MS, mapPositionDecision } from '@/recording/position/mapFix';
import { isRough, type MapPosition, wayToPosition } from '@/recording/position/mapPosition';
import { useText } from '@/ui/hooks';
import { Icon } from '@/ui/Icon';
import { PressScale } from '@/ui/PressScale';
import { C } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { RECORD_COPY } from './copy';
import { SettingsNotice } from './SettingsNotice';

/** What the phone still lacks to know where it is before a tour. */
export function LocationLine({ position }: { position: MapPosition }) {
  const say = useText();
  if (isRough(position)) return <SettingsNotice text={say(RECORD_COPY.roughOnly)} />;
  if (position.permission === 'checking' || position.permission === 'granted') {
    const note = gpsNoteOf(position);
    return note && <Text style={TYPE.label}>{say(RECORD_COPY[note])}</Text>;
  }
  return (
    <PressScale onPress={wayToPosition(position)} style={styles.row}>
      <Icon name="locate" size={20} />
      <Text style={styles.text}>{say(RECORD_COPY.locHint)}</Text>
      <Icon name="chevron-forward" size={18} />
    </PressScale>
  );
}

/** What the user has to allow in the phone's settings before a tour can be recorded. */
export function locationFault(position: MapPosition): 'denied' | 'roughOnly' | null {
  if (position.permission === 'denied') return 'denied';
  return isRough(position) ? 'roughOnly' : null;
}

/** Null while there is a current position. */
function gpsNoteOf({ fix, nowMs }: MapPosition): 'gpsWait' | 'gpsSilent' | null {
  const decision = mapPositionDecision(fix, WORLD, nowMs);
  if (decision.state === 'visible' && decision.ageMs < MAP_FIX_LIVE_MAX_AGE_MS) return null;
  return fix ? 'gpsSilent' : 'gpsWait';
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 10, minHeight: 48 },
  text: { flex: 1, fontSize: 16, lineHeight: 22, fontWeight: '600', color: C.ink },
});
