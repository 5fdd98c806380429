import { StyleSheet } from 'react-native';
import { Icon, type IconName } from './Icon';
import { PressScale, type PressScaleProps } from './PressScale';
import { C, R } from './tokens';

type GlyphButtonProps = Pick<
  PressScaleProps,
  'onPress' | 'disabled' | 'hitSlop' | 'style' | 'testID' | 'of' | 'selected' | 'accessibilityRole' | 'accessibilityState'
> & {
  icon: IconName;
  /** For screen readers. */
  label: string;
  size?: number;
  glyphSize?: number;
};

/** A round button without words, for what everybody knows by its glyph. */
export function GlyphButton({ icon, label, size = 48, glyphSize = 22, style, ...press }: GlyphButtonProps) {
  return (
    <PressScale {...press} accessibilityLabel={label} style={[styles.button, { minWidth: size, minHeight: size }, style]}>
      <Icon name={icon} size={glyphSize} color={C.ink} />
    </PressScale>
  );
}

const styles = StyleSheet.create({
  button: { alignItems: 'center', justifyContent: 'center', borderWidth: 1, borderColor: C.edgeStrong, borderRadius: R.pill },
});
