import { type ReactNode, useEffect, useRef } from 'react';
import { Animated, Easing, Pressable, StyleSheet, Text, View } from 'react-native';
import Svg, { Circle } from 'react-native-svg';
import { haptics } from '@/platform/haptics';
import { C, R } from '@/ui/tokens';

const HOLD_MS = 600;
const DRAIN_MS = 160;

const RING = 64;
const RADIUS = 30.5;
const CIRCUMFERENCE = 2 * Math.PI * RADIUS;

const AnimatedCircle = Animated.createAnimatedComponent(Circle);

type HoldButtonProps = {
  label: string;
  hint: string;
  /** Of the ring that fills while the finger stays. */
  tint: string;
  onComplete: () => void;
  disabled?: boolean;
  holdMs?: number;
  /** The glyph inside the ring. */
  children?: ReactNode;
  testID?: string;
};

/** Acts only after the finger has stayed for the whole time: a touch in the pocket or by a glove does nothing. */
export function HoldButton({ label, hint, tint, onComplete, disabled = false, holdMs = HOLD_MS, children, testID }: HoldButtonProps) {
  const progress = useRef(new Animated.Value(0)).current;
  const scale = useRef(new Animated.Value(1)).current;
  const timer = useRef<ReturnType<typeof setTimeout> | null>(null);

  function press() {
    if (disabled || timer.current !== null) return;
    Animated.spring(scale, { toValue: 0.94, speed: 40, bounciness: 0, useNativeDriver: true }).start();
    progress.setValue(0);
    Animated.timing(progress, { toValue: 1, duration: holdMs, easing: Easing.linear, useNativeDriver: false }).start();
    timer.current = setTimeout(() => {
      release();
      haptics.firm();
      onComplete();
    }, holdMs);
  }

  /** Nothing is left to do when the finger goes after the hold was complete. */
  function release() {
    if (timer.current === null) return;
    clearTimeout(timer.current);
    timer.current = null;
    Animated.spring(scale, { toValue: 1, speed: 22, bounciness: 6, useNativeDriver: true }).start();
    Animated.timing(progress, { toValue: 0, duration: DRAIN_MS, useNativeDriver: false }).start();
  }

  // biome-ignore lint/correctness/useExhaustiveDependencies: a hold ends with the button, or when it may no longer act
  useEffect(() => release, [disabled]);

  return (
    <Pressable
      onPressIn={press}
      onPressOut={release}
      // Without it a browser answers a long touch with its own menu.
      onLongPress={() => {}}
      disabled={disabled}
      testID={testID}
      accessibilityRole="button"
      accessibilityActions={[{ name: 'activate', label }]}
      onAccessibilityAction={() => !disabled && onComplete()}
      accessibilityHint={hint}
      aria-label={label}
      aria-disabled={disabled}
    >
      <Animated.View style={[styles.pill, disabled && styles.disabled, { transform: [{ scale }] }]}>
        <View style={styles.texts}>
          <Text maxFontSizeMultiplier={1.2} style={styles.label}>
            {label}
          </Text>
          <Text maxFontSizeMultiplier={1.2} style={styles.hint}>
            {hint}
          </Text>
        </View>
        <View style={styles.ring}>
          <View style={StyleSheet.absoluteFill}>
            <Svg width={RING} height={RING}>
              <AnimatedCircle
                cx={RING / 2}
                cy={RING / 2}
                r={RADIUS}
                fill="none"
                stroke={tint}
                strokeWidth={3}
                strokeLinecap="round"
                strokeDasharray={[CIRCUMFERENCE, CIRCUMFERENCE]}
                strokeDashoffset={progress.interpolate({ inputRange: [0, 1], outputRange: [CIRCUMFERENCE, 0] })}
                transform={`rotate(-90 ${RING / 2} ${RING / 2})`}
              />
            </Svg>
          </View>
          {children}
        </View>
      </Animated.View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    minHeight: 88,
    paddingVertical: 10,
    paddingLeft: 22,
    paddingRight: 12,
    borderWidth: 1,
    borderColor: C.edgeStrong,
    borderRadius: R.pill,
    backgroundColor: C.accentDeep,
    userSelect: 'none',
  },
  disabled: { opacity: 0.45 },
  texts: { flex: 1, gap: 1 },
  label: { fontSize: 18, lineHeight: 24, fontWeight: '800', color: '#fff' },
  hint: { fontSize: 15, lineHeight: 20, color: '#fff' },
  ring: { width: RING, height: RING, alignItems: 'center', justifyContent: 'center', borderRadius: RING / 2, backgroundColor: C.bg },
});
