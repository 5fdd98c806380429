import type { ForwardedRef, ReactNode } from 'react';
import { Text, type TextProps } from 'react-native';

const SCALE = '--text-scale';

/** The system's text size; 1 is the ordinary one. The browser obeys it where it plays a mobile device. */
export function scaleText(scale: number): void {
  const { style } = document.documentElement;
  style.setProperty(SCALE, `${scale * 100}%`);
  style.setProperty('text-size-adjust', `var(${SCALE})`);
}

// react-native-web ignores how far a text may grow with the system's text size, and its Text cannot be replaced from outside.
const component = Text as unknown as { render: (props: TextProps, ref: ForwardedRef<unknown>) => ReactNode };
const { render } = component;
component.render = ({ maxFontSizeMultiplier, allowFontScaling = true, ...props }, ref) => {
  const most = allowFontScaling ? maxFontSizeMultiplier : 1;
  if (!most) return render(props, ref);
  const limit = { textSizeAdjust: `min(var(${SCALE}, 100%), ${most * 100}%)` };
  return render({ ...props, style: [props.style, limit as object] }, ref);
};
