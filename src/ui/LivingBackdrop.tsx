import { useEffect, useState } from 'react';
import { Animated, Easing, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import { Bg } from './Bg';
import { useReducedMotion } from './reducedMotion';
import { C } from './tokens';
import { type BoxSize, useBoxSize } from './useBoxSize';
import { useBreath } from './useBreath';

/** Ridges under the night sky, behind loading and empty views. When lively they breathe and snow falls. */
export function LivingBackdrop({ lively = false, style }: { lively?: boolean; style?: StyleProp<ViewStyle> }) {
  const [size, onLayout] = useBoxSize();
  const moving = !useReducedMotion() && lively;
  return (
    <View aria-hidden pointerEvents="none" style={[StyleSheet.absoluteFill, styles.sky, style]} onLayout={onLayout}>
      <Bg />
      {size && <Ridges {...size} lively={moving} />}
      {size && moving && <Snowfall {...size} />}
    </View>
  );
}

type Ridge = { outline: readonly (readonly [x: number, y: number])[]; color: string; opacity: number };

/** Back to front; x a fraction of the width, y one of the height from the bottom up. */
const RIDGES: readonly Ridge[] = [
  {
    outline: [
      [0, 0.3],
      [0.15, 0.44],
      [0.32, 0.33],
      [0.5, 0.53],
      [0.68, 0.38],
      [0.85, 0.55],
      [1, 0.42],
    ],
    color: '#2a4a68',
    opacity: 0.42,
  },
  {
    outline: [
      [0, 0.17],
      [0.2, 0.31],
      [0.4, 0.21],
      [0.58, 0.37],
      [0.76, 0.24],
      [0.9, 0.35],
      [1, 0.27],
    ],
    color: '#1a3346',
    opacity: 0.68,
  },
  {
    outline: [
      [0, 0.09],
      [0.26, 0.19],
      [0.52, 0.11],
      [0.74, 0.23],
      [1, 0.13],
    ],
    color: '#0f1d2b',
    opacity: 0.92,
  },
];

const BREATH_MS = 9000;
const BREATH = Easing.inOut(Easing.sin);

function Ridges({ width, height, lively }: BoxSize & { lively: boolean }) {
  const rise = useBreath(lively, [0, -4], BREATH_MS, BREATH);
  const path = ({ outline }: Ridge) =>
    `M${outline.map(([x, y]) => `${(x * width).toFixed(1)} ${(height - y * height).toFixed(1)}`).join('L')}L${width} ${height}L0 ${height}Z`;
  return (
    <Animated.View style={[StyleSheet.absoluteFill, { transform: [{ translateY: rise }] }]}>
      <Svg width={width} height={height}>
        {RIDGES.map((ridge) => (
          <Path key={ridge.color} d={path(ridge)} fill={ridge.color} fillOpacity={ridge.opacity} />
        ))}
      </Svg>
    </Animated.View>
  );
}

const FLAKES = 6;

function Snowfall({ width, height }: BoxSize) {
  const [flakes] = useState(() =>
    Array.from({ length: FLAKES }, (_, i) => ({
      left: (((i * 137.5) % 100) / 100) * width,
      size: 2 + (i % 3),
      loopMs: 8200 + (i % 4) * 1700,
      delayMs: i * 1350,
      fall: new Animated.Value(0),
    })),
  );

  useEffect(() => {
    const loops = flakes.map(({ fall, loopMs }) =>
      Animated.loop(Animated.timing(fall, { toValue: 1, duration: loopMs, easing: Easing.linear, useNativeDriver: true })),
    );
    const starts = loops.map((loop, i) => setTimeout(() => loop.start(), flakes[i]!.delayMs));
    return () => {
      starts.forEach(clearTimeout);
      for (const loop of loops) loop.stop();
    };
  }, [flakes]);

  return flakes.map(({ left, size, fall }) => (
    <Animated.View
      key={left}
      style={[
        styles.flake,
        {
          left,
          width: size,
          height: size,
          opacity: fall.interpolate({ inputRange: [0, 0.12, 0.85, 1], outputRange: [0, 0.5, 0.5, 0] }),
          transform: [
            { translateY: fall.interpolate({ inputRange: [0, 1], outputRange: [-10, height + 10] }) },
            { translateX: fall.interpolate({ inputRange: [0, 0.5, 1], outputRange: [0, 8, 0] }) },
          ],
        },
      ]}
    />
  ));
}

const styles = StyleSheet.create({
  sky: { overflow: 'hidden', backgroundColor: C.bg },
  flake: { position: 'absolute', top: 0, borderRadius: 2, backgroundColor: '#dceaf6' },
});
