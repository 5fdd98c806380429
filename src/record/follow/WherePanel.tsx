import { StyleSheet, Text, View } from 'react-native';
import { OSM_COLORS } from '@/baseMap/facilityOverlay';
import { compass8 } from '@/conditions/wind';
import { relativeBearing, type WhereRow } from '@/core/areas/places';
import { roundHalfUp } from '@/core/numbers';
import type { LocalizedText } from '@/core/text/text';
import { UI } from '@/core/text/ui';
import { useText } from '@/ui/hooks';
import { Icon } from '@/ui/Icon';
import { C, R } from '@/ui/tokens';
import type { CompassHeading } from './useHeading';

const KINDS: Record<WhereRow['kind'], { label: LocalizedText; colour: string }> = {
  piste: { label: UI.nearRun, colour: OSM_COLORS.PISTE },
  lift: { label: UI.nearLift, colour: OSM_COLORS.LIFT },
  hut: { label: UI.nearHut, colour: OSM_COLORS.HUT },
  parking: { label: UI.nearPark, colour: OSM_COLORS.PARK },
};

/** The nearest run and lift, or hut and car park, each with its direction. */
export function WherePanel({ rows, heading }: { rows: readonly WhereRow[]; heading: CompassHeading }) {
  const say = useText();
  const warning = heading.deg === null ? null : !heading.calibrated ? UI.headUncal : heading.trueNorth ? null : UI.headMag;
  return (
    <View style={styles.panel} testID="follow-where">
      {rows.map(({ kind, near }) => {
        const { label, colour } = KINDS[kind];
        const name = near.name ?? say(kind === 'piste' ? UI.unnamedRun : label);
        const way = `${compass8(near.bearingDeg)} ${wayOf(near.distM)}`;
        const turn = relativeBearing(near.bearingDeg, heading.deg);
        return (
          <View key={kind} accessible accessibilityLabel={`${say(label)} ${name} ${way}`} style={styles.row}>
            <View style={[styles.bar, { backgroundColor: colour }]} />
            <View style={styles.names}>
              <Text maxFontSizeMultiplier={1.2} style={styles.kind}>
                {say(label)}
              </Text>
              <Text maxFontSizeMultiplier={1.2} numberOfLines={1} style={styles.name}>
                {name}
              </Text>
            </View>
            {turn !== null && (
              <View style={{ transform: [{ rotate: `${turn}deg` }] }}>
                <Icon name="arrow-up" size={15} color={C.accent} />
              </View>
            )}
            <Text maxFontSizeMultiplier={1.2} style={styles.distance}>
              {turn === null ? way : wayOf(near.distM)}
            </Text>
          </View>
        );
      })}
      {warning && (
        <Text maxFontSizeMultiplier={1.2} style={styles.warning}>
          {say(warning)}
        </Text>
      )}
    </View>
  );
}

export const wayOf = (distM: number): string =>
  distM < 1000 ? `${roundHalfUp(distM / 5) * 5} m` : `${roundHalfUp(distM / 1000, 1).toFixed(1)} km`;

const styles = StyleSheet.create({
  panel: { gap: 6, paddingHorizontal: 10, paddingVertical: 8, borderRadius: R.md, backgroundColor: 'rgba(11,17,24,.78)' },
  row: { flexDirection: 'row', alignItems: 'center', gap: 7 },
  bar: { width: 3, alignSelf: 'stretch', borderRadius: 2 },
  names: { flexShrink: 1 },
  kind: { fontSize: 11, lineHeight: 14, color: C.mut },
  name: { fontSize: 13, lineHeight: 17, fontWeight: '700', color: C.ink },
  distance: { fontSize: 13, lineHeight: 17, fontWeight: '600', fontVariant: ['tabular-nums'], color: C.body },
  warning: { fontSize: 11.5, lineHeight: 15, color: '#ffd24a' },
});
