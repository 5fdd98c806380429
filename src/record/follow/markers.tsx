import { StyleSheet, Text, View } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import { OSM_COLORS } from '@/baseMap/facilityOverlay';

/** The square that the cone turns in, around the position. */
const FACING_DP = 46;

/** Where the phone faces; faint while the compass is not to be trusted. */
export const FacingCone = ({ deg, sure }: { deg: number; sure: boolean }) => (
  <View style={[styles.facing, { transform: [{ rotate: `${deg}deg` }] }]}>
    <Svg width={14} height={15}>
      <Path d="M7 0 L14 15 L0 15 Z" fill={sure ? 'rgba(91,155,209,.92)' : 'rgba(91,155,209,.35)'} />
    </Svg>
  </View>
);

const LIFTS: readonly unknown[] = ['chair_lift', 'gondola', 'mixed_lift', 'magic_carpet'];

/** The name of a run or lift; `kind` is its class on the map. */
export const FacilityLabel = ({ name, kind }: { name: string; kind: string | null }) => (
  <View style={styles.labelBox}>
    <Text
      maxFontSizeMultiplier={1.2}
      numberOfLines={1}
      style={[styles.label, { color: LIFTS.includes(kind) ? OSM_COLORS.LIFT : OSM_COLORS.PISTE }]}
    >
      {name}
    </Text>
  </View>
);

const styles = StyleSheet.create({
  facing: { width: FACING_DP, height: FACING_DP, alignItems: 'center', pointerEvents: 'none' },
  labelBox: { maxWidth: 150, pointerEvents: 'none' },
  label: {
    fontSize: 10.5,
    fontWeight: '700',
    textShadowColor: 'rgba(6,11,19,.95)',
    textShadowRadius: 3,
    textShadowOffset: { width: 0, height: 1 },
  },
});
