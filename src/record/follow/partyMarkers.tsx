import { Animated, Easing, StyleSheet, Text, View } from 'react-native';
import { MEET_COLOUR } from '@/party/presence';
import { useInSight } from '@/ui/hooks';
import { Icon } from '@/ui/Icon';
import { PressScale } from '@/ui/PressScale';
import { useReducedMotion } from '@/ui/reducedMotion';
import { R } from '@/ui/tokens';
import { useBreath } from '@/ui/useBreath';

const DARK = '#17232f';
const HALF_BOB_MS = 1150;
const EASING = Easing.inOut(Easing.sin);

type BuddyMoteProps = {
  name: string;
  color: string;
  /** The position is some minutes old. */
  stale: boolean;
  focused: boolean;
  lively: boolean;
  /** Keeps the members from bobbing in step, in ms. */
  phase: number;
  onPress: () => void;
};

/** A member of the party. The dot stands on the place, in the middle of the whole. */
export function BuddyMote({ name, color, stale, focused, lively, phase, onPress }: BuddyMoteProps) {
  const inSight = useInSight();
  const reducedMotion = useReducedMotion();
  const bob = useBreath(lively && inSight && !reducedMotion, [0, 1], HALF_BOB_MS, EASING, phase);
  const glow = (stale ? 0.5 : 1) * (focused ? 0.4 : 0.26);
  return (
    <PressScale onPress={onPress} accessibilityLabel={name} style={styles.mote}>
      <View style={[styles.name, stale && styles.dimmed]}>
        <Text maxFontSizeMultiplier={1.2} numberOfLines={1} style={styles.nameText}>
          {name}
        </Text>
      </View>
      <View style={styles.dotBox}>
        <Animated.View
          style={[
            styles.glow,
            {
              backgroundColor: color,
              opacity: glow,
              transform: [{ scale: bob.interpolate({ inputRange: [0, 1], outputRange: [1, 1.16] }) }],
            },
          ]}
        />
        <Animated.View
          style={[
            styles.dot,
            focused && styles.dotFocused,
            {
              backgroundColor: color,
              opacity: stale ? 0.55 : 1,
              transform: [{ translateY: bob.interpolate({ inputRange: [0, 1], outputRange: [0, -3.5] }) }, { scale: stale ? 0.82 : 1 }],
            },
          ]}
        />
      </View>
      <View style={styles.counterweight} />
    </PressScale>
  );
}

/** Its foot stands on the place. */
export const MeetPin = ({ label }: { label: string }) => (
  <View style={styles.pin}>
    <View style={styles.pill}>
      <Icon name="flag" size={12} color={DARK} />
      <Text maxFontSizeMultiplier={1.2} style={styles.pillText}>
        {label}
      </Text>
    </View>
    <View style={styles.stem} />
    <View style={styles.foot} />
  </View>
);

const NAME_DP = 20;

const styles = StyleSheet.create({
  mote: { alignItems: 'center', maxWidth: 128 },
  name: { height: NAME_DP, maxWidth: 128, paddingHorizontal: 7, borderRadius: R.pill, backgroundColor: 'rgba(11,17,24,.82)' },
  dimmed: { opacity: 0.5 },
  nameText: { fontSize: 12, lineHeight: NAME_DP, fontWeight: '700', color: '#fff' },
  dotBox: { width: 32, height: 32, alignItems: 'center', justifyContent: 'center' },
  glow: { position: 'absolute', width: 26, height: 26, borderRadius: 13 },
  dot: { width: 13, height: 13, borderRadius: 7, borderWidth: 2, borderColor: 'rgba(255,255,255,.85)' },
  dotFocused: { borderWidth: 2.5, borderColor: '#fff' },
  counterweight: { height: NAME_DP },
  pin: { alignItems: 'center', pointerEvents: 'none' },
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingHorizontal: 8,
    borderRadius: R.pill,
    backgroundColor: MEET_COLOUR,
  },
  pillText: { fontSize: 11, lineHeight: 20, fontWeight: '800', color: DARK },
  stem: { width: 2, height: 16, backgroundColor: MEET_COLOUR },
  foot: { width: 6, height: 6, borderRadius: 3, backgroundColor: MEET_COLOUR },
});
