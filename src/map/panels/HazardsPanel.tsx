import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import type { AreaHazard } from '@/core/areas/hazards';
import { freshness } from '@/core/freshness';
import { jmaVolcanoUrl } from '@/core/sites';
import { UI } from '@/core/text/ui';
import FreshnessNote from '@/ui/FreshnessNote';
import { useLang, useText } from '@/ui/hooks';
import { Icon } from '@/ui/Icon';
import { openPage } from '@/ui/openPage';
import { PressScale } from '@/ui/PressScale';
import { ScrolledRows } from '@/ui/ScrolledRows';
import { C } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { MAP_LARGE_TEXT } from '../chrome/chromeLayout';
import { japanClock } from '../layers/daySky';
import { Panel } from './Panel';

type HazardsPanelProps = {
  hazards: readonly AreaHazard[];
  /** The name of the one that is unfolded. */
  unfolded: string | null;
  onUnfold: (name: string | null) => void;
  nowMs: number;
  onClose: () => void;
};

/** The peak's standing volcanic hazards. */
export function HazardsPanel({ hazards, unfolded, onUnfold, nowMs, onClose }: HazardsPanelProps) {
  const say = useText();
  const lang = useLang();
  const { height, fontScale } = useWindowDimensions();
  const isLarge = fontScale > MAP_LARGE_TEXT;
  const volcano = hazards.find(({ jmaVolcano }) => jmaVolcano)?.jmaVolcano;
  const caution = <Text style={TYPE.foot}>{say(UI.hazardsDisc)}</Text>;
  return (
    <Panel name="hazards" icon="warning-outline" title={say(UI.hazardsTitle)} onClose={onClose}>
      <ScrolledRows maxHeight={unfolded === null ? NAMES_FRAC * height : Math.max(180, NOTE_FRAC * height)} halfRow={ROW_DP / 2}>
        {hazards.map(({ name, note, asOf }) => {
          const expanded = unfolded === name;
          return (
            <View key={name}>
              <PressScale accessibilityState={{ expanded }} onPress={() => onUnfold(expanded ? null : name)} style={styles.row}>
                <Icon name="warning-outline" size={15} color={C.danger} />
                <Text style={[TYPE.note, styles.name]}>{name}</Text>
                <Icon name={expanded ? 'chevron-up' : 'chevron-down'} size={14} color={C.mut} />
              </PressScale>
              {expanded && (
                <View style={styles.note}>
                  <Text style={[TYPE.note, styles.text]}>{note}</Text>
                  <FreshnessNote
                    f={freshness('alert', asOf, japanClock(nowMs).date)}
                    lang={lang}
                    action={say(UI.volcVerify)}
                    onAction={volcano ? () => openPage(jmaVolcanoUrl(volcano)) : undefined}
                  />
                </View>
              )}
            </View>
          );
        })}
        {isLarge && caution}
      </ScrolledRows>
      {!isLarge && caution}
    </Panel>
  );
}

const ROW_DP = 44;
/** Of the screen's height: for the names alone, which leave an alert of the peak in sight, and for one with its note. */
const NAMES_FRAC = 0.2;
const NOTE_FRAC = 0.25;

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 9, minHeight: ROW_DP },
  name: { flex: 1, fontWeight: '700', color: C.ink },
  note: { paddingBottom: 8 },
  text: { color: C.body },
});
