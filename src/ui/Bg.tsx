import { Fragment, useId } from 'react';
import { StyleSheet, View } from 'react-native';
import Svg, { RadialGradient, Rect, Stop } from 'react-native-svg';
import { useBoxSize } from './useBoxSize';

/** Back to front. Places and radii are fractions of the box, so each light stretches with it. */
const LIGHTS = [
  { name: 'moon', x: '18%', y: '6%', radius: '72%', color: '#4a7fb8', opacity: 0.26 },
  { name: 'ice', x: '88%', y: '16%', radius: '60%', color: '#6fd0d8', opacity: 0.13 },
  { name: 'ember', x: '50%', y: '102%', radius: '58%', color: '#c63a2b', opacity: 0.085 },
];

/** The still backdrop of every screen. */
export function Bg() {
  const [size, onLayout] = useBoxSize();
  // In a browser the ids of all drawings share one page.
  const id = useId();
  return (
    <View aria-hidden pointerEvents="none" style={StyleSheet.absoluteFill} onLayout={onLayout}>
      {size && (
        <Svg width={size.width} height={size.height}>
          {LIGHTS.map(({ name, x, y, radius, color, opacity }) => (
            <Fragment key={name}>
              <RadialGradient id={`${name}${id}`} cx={x} cy={y} r={radius}>
                <Stop offset="0" stopColor={color} stopOpacity={opacity} />
                <Stop offset="1" stopColor={color} stopOpacity={0} />
              </RadialGradient>
              <Rect width={size.width} height={size.height} fill={`url(#${name}${id})`} />
            </Fragment>
          ))}
        </Svg>
      )}
    </View>
  );
}
