import Svg, { Path } from 'react-native-svg';
import { clamp } from '@/core/numbers';
import { C } from './tokens';

const MARGIN = 4;

type CurveProps = { data: readonly number[]; width?: number; height?: number; color?: string; fill?: boolean };

/** A smooth line through a series, from its smallest value at the bottom to its largest at the top. */
export function Curve({ data, width = 240, height = 40, color = C.accent, fill = true }: CurveProps) {
  if (data.length < 2) return null;
  const line = curvePath(data, width, height);
  return (
    <Svg width={width} height={height}>
      {fill && <Path d={`${line}L${width} ${height}L0 ${height}Z`} fill={color} fillOpacity={0.12} />}
      <Path d={line} fill="none" stroke={color} strokeWidth={2.2} strokeLinecap="round" strokeLinejoin="round" />
    </Svg>
  );
}

/** A uniform Catmull–Rom curve through the values, as the cubic segments of an SVG path. */
export function curvePath(data: readonly number[], width: number, height: number): string {
  const lowest = Math.min(...data);
  const span = Math.max(...data) - lowest || 1;
  const last = data.length - 1;
  const x = (i: number) => (clamp(i, 0, last) * width) / last;
  const y = (i: number) => height - MARGIN - ((data[clamp(i, 0, last)]! - lowest) / span) * (height - 2 * MARGIN);
  const at = (px: number, py: number) => `${px.toFixed(1)} ${py.toFixed(1)}`;

  let path = `M${at(x(0), y(0))}`;
  for (let i = 0; i < last; i++) {
    const out = at(x(i) + (x(i + 1) - x(i - 1)) / 6, y(i) + (y(i + 1) - y(i - 1)) / 6);
    const into = at(x(i + 1) - (x(i + 2) - x(i)) / 6, y(i + 1) - (y(i + 2) - y(i)) / 6);
    path += `C${out} ${into} ${at(x(i + 1), y(i + 1))}`;
  }
  return path;
}
