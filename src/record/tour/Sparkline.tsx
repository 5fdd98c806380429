import { useId, useMemo } from 'react';
import { View } from 'react-native';
import Svg, { LinearGradient, Path, Stop } from 'react-native-svg';
import { C } from '@/ui/tokens';
import { type Series, sparklineGeometry } from './sparklineGeometry';

type SparklineProps = { series: Series; width: number; height?: number; color?: string };

/** A small filled line. Without anything to draw it still takes up its height. */
export function Sparkline({ series, width, height = 44, color = C.accent }: SparklineProps) {
  const paths = useMemo(() => sparklineGeometry(series, width, height), [series, width, height]);
  const gradient = useId();
  if (paths.length === 0) return <View style={{ height }} />;
  return (
    <Svg aria-hidden width={width} height={height}>
      <LinearGradient id={gradient} x1="0" y1="0" x2="0" y2="1">
        <Stop offset="0" stopColor={color} stopOpacity={0.28} />
        <Stop offset="1" stopColor={color} stopOpacity={0.02} />
      </LinearGradient>
      {paths.map(({ area }) => (
        <Path key={area} d={area} fill={`url(#${gradient})`} />
      ))}
      {paths.map(({ line }) => (
        <Path key={line} d={line} fill="none" stroke={color} strokeWidth={1.6} strokeLinejoin="round" strokeLinecap="round" />
      ))}
    </Svg>
  );
}
