import { useNavigation } from '@react-navigation/native';
import { StyleSheet, Text, View } from 'react-native';
import type { CloudFrame } from '@/conditions/cloudFrame';
import type { Area } from '@/core/areas/areas';
import { UI } from '@/core/text/ui';
import type { PositionLine } from '@/recording/position/positionLine';
import { type OfflineReadiness, offlineTone } from '@/terrain/packs/offlineReadiness';
import { useText } from '@/ui/hooks';
import { Icon, type IconName } from '@/ui/Icon';
import { PressScale } from '@/ui/PressScale';
import { C, R } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { MAP_SURFACE } from './chromeLayout';
import { OFFLINE, TOP_BAR } from './copy';
import { OFFLINE_TONES, readinessText } from './TopBar';

type MapDetailsProps = {
  area: Area;
  readiness: OfflineReadiness;
  position: PositionLine | null;
  onLocate: () => void;
  /** The terrain is drawn without its finest shading. */
  lacksShading: boolean;
  clouds: CloudFrame | null;
};

/** From here on the summit counts as in cloud. */
const SHROUDED = 0.5;

/** What the map can show now, and what is missing for more. */
export function MapDetails({ area, readiness, position, onLocate, lacksShading, clouds }: MapDetailsProps) {
  const say = useText();
  const navigation = useNavigation();
  const tone = offlineTone(readiness);
  const isAdded = area.source === 'global';
  const openOfflineSettings = () => navigation.navigate('Settings', { section: 'offline', contextId: Date.now(), from: 'Map' });
  const cloudBase = clouds?.lowBaseM ? [say(TOP_BAR.cloudBase, clouds.lowBaseM)] : [];
  return (
    <View style={styles.panel}>
      <Line
        testID="map-offline-detail"
        icon={OFFLINE_TONES[tone].icon}
        text={isAdded ? say(OFFLINE.addedPeak) : `${say(OFFLINE.noSignal)} · ${readinessText(readiness, say)}`}
        warns={tone === 'warn'}
        leadsOn={!isAdded}
        onPress={isAdded ? undefined : openOfflineSettings}
      />
      {position && (
        <Line
          testID="map-position-detail"
          icon={position.warns ? 'location-outline' : 'locate-outline'}
          text={position.label}
          warns={position.warns}
          onPress={position.action && onLocate}
        />
      )}
      {isAdded && <Line mark="◌" text={say(UI.uncuratedNote)} />}
      {lacksShading && <Line icon="warning-outline" text={say(TOP_BAR.lacksShading)} warns />}
      {clouds !== null && (clouds.shroud ?? 0) >= SHROUDED && (
        <Line icon="cloud-outline" text={[say(TOP_BAR.summitInCloud), ...cloudBase].join(' · ')} />
      )}
    </View>
  );
}

type LineProps = {
  icon?: IconName;
  /** Stands in place of an icon. */
  mark?: string;
  text: string;
  warns?: boolean;
  leadsOn?: boolean;
  onPress?: () => void;
  testID?: string;
};

function Line({ icon, mark, text, warns = false, leadsOn = false, onPress, testID }: LineProps) {
  const color = warns ? C.warn : undefined;
  return (
    <PressScale testID={testID} onPress={onPress} style={styles.line}>
      {icon ? <Icon name={icon} size={16} color={color} /> : <Text style={styles.mark}>{mark}</Text>}
      <Text style={[TYPE.note, styles.text, color ? { color } : null]}>{text}</Text>
      {leadsOn && <Icon name="chevron-forward" size={14} color={C.mut} />}
    </PressScale>
  );
}

const styles = StyleSheet.create({
  panel: { paddingHorizontal: 14, paddingVertical: 4, borderRadius: R.md, ...MAP_SURFACE },
  line: { flexDirection: 'row', alignItems: 'center', gap: 10, minHeight: 44, paddingVertical: 6 },
  mark: { width: 16, textAlign: 'center', color: C.body },
  text: { flex: 1, color: C.body },
});
