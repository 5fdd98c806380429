import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import Svg, { Circle } from 'react-native-svg';
import { clamp } from '@/core/numbers';
import { C } from './tokens';

type RingProps = { progress?: number | null; size?: number; stroke?: number; color?: string; children?: ReactNode };

/** Progress from 0 to 1, clockwise from 12 o'clock, around whatever stands inside. */
export function Ring({ progress, size = 66, stroke = 5, color = C.accent, children }: RingProps) {
  const radius = (size - stroke) / 2;
  const circumference = 2 * Math.PI * radius;
  const drawn = circumference * clamp(progress ?? 0, 0, 1);
  const circle = { cx: size / 2, cy: size / 2, r: radius, strokeWidth: stroke, fill: 'none' };
  return (
    <View style={{ width: size, height: size }}>
      <Svg width={size} height={size}>
        <Circle {...circle} stroke="rgba(255,255,255,.08)" />
        {/* A round cap would show as a dot on an arc without length. */}
        {drawn > 0 && (
          <Circle
            {...circle}
            stroke={color}
            strokeLinecap="round"
            strokeDasharray={`${drawn} ${circumference}`}
            transform={`rotate(-90 ${size / 2} ${size / 2})`}
          />
        )}
      </Svg>
      <View style={[StyleSheet.absoluteFill, styles.inside]}>{children}</View>
    </View>
  );
}

const styles = StyleSheet.create({ inside: { alignItems: 'center', justifyContent: 'center' } });
