import type { ReactNode } from 'react';
import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { WORDS } from '@/core/text/words';
import { useText } from '@/ui/hooks';
import { Icon, type IconName } from '@/ui/Icon';
import { PressScale } from '@/ui/PressScale';
import { readerFocus } from '@/ui/screenReader';
import { C, R } from '@/ui/tokens';

type PanelProps = {
  /** Begins the names that tests know it by. */
  name: string;
  icon?: IconName;
  /** A text, or the control that stands in its place and takes `readerFocus`. */
  title: ReactNode;
  /** Between the title and the close button. */
  aside?: ReactNode;
  onClose: () => void;
  /** Hears, in the log's words, each size that the panel takes. */
  onSize?: (size: string) => void;
  children: ReactNode;
};

/** Stands at the bottom of the map in the dock's place. */
export function Panel({ name, icon, title, aside, onClose, onSize, children }: PanelProps) {
  const say = useText();
  const { fontScale } = useWindowDimensions();
  return (
    <View
      testID={`map-${name}-panel`}
      onLayout={({ nativeEvent: { layout } }) => onSize?.(`h=${Math.round(layout.height)} w=${Math.round(layout.width)} font=${fontScale}`)}
      style={styles.panel}
    >
      <View style={styles.head}>
        {icon && <Icon name={icon} size={17} color={C.ink} />}
        {typeof title === 'string' ? (
          <Text ref={readerFocus} accessibilityRole="header" maxFontSizeMultiplier={1.2} style={styles.title}>
            {title}
          </Text>
        ) : (
          title
        )}
        {aside}
        <PressScale testID={`map-${name}-close`} accessibilityLabel={say(WORDS.close)} onPress={onClose} style={styles.close}>
          <Icon name="close" size={21} color={C.ink} />
        </PressScale>
      </View>
      {children}
    </View>
  );
}

/** A colour and what it stands for. */
export const ColourKey = ({ color, text, faded = false }: { color: string; text: string; faded?: boolean }) => (
  <View style={styles.key}>
    <View style={[styles.swatch, { backgroundColor: color }, faded && styles.faded]} />
    <Text maxFontSizeMultiplier={1.4} style={styles.keyText}>
      {text}
    </Text>
  </View>
);

const styles = StyleSheet.create({
  panel: {
    alignSelf: 'center',
    width: '100%',
    maxWidth: 480,
    gap: 6,
    paddingHorizontal: 12,
    paddingBottom: 6,
    borderWidth: 1,
    borderColor: C.edgeStrong,
    borderRadius: R.md,
    backgroundColor: 'rgba(14,22,32,.94)',
  },
  head: { flexDirection: 'row', alignItems: 'center', gap: 8, minHeight: 48 },
  title: { flex: 1, fontSize: 15, lineHeight: 20, fontWeight: '700', color: C.ink },
  close: { alignItems: 'center', justifyContent: 'center', width: 44, height: 44, marginRight: -8 },
  key: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 6 },
  swatch: { width: 13, height: 13, borderRadius: 3 },
  faded: { opacity: 0.3 },
  keyText: { flexShrink: 1, fontSize: 12, lineHeight: 17, color: C.body },
});
