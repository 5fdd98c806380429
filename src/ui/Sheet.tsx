import { type ReactNode, useEffect, useRef } from 'react';
import { Animated, KeyboardAvoidingView, StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { ClosableModal } from './ClosableModal';
import { Icon } from './Icon';
import { PressScale } from './PressScale';
import { useReducedMotion } from './reducedMotion';
import { C, R, SPACE } from './tokens';
import { TYPE } from './type';

const SLIDE_MS = 240;
/** Of the screen's height. */
const MAX_HEIGHT = 0.86;

type SheetProps = {
  title: string;
  closeLabel: string;
  /** Null while the sheet has to stay. */
  onClose: (() => void) | null;
  children: ReactNode;
};

/** Slides up over the darkened screen. What it holds scrolls by itself. */
export function Sheet({ title, closeLabel, onClose, children }: SheetProps) {
  const insets = useSafeAreaInsets();
  const { height } = useWindowDimensions();
  const reduced = useReducedMotion();
  const below = useRef(new Animated.Value(1)).current;

  useEffect(() => {
    const slide = Animated.timing(below, { toValue: 0, duration: reduced ? 0 : SLIDE_MS, useNativeDriver: true });
    slide.start();
    return () => slide.stop();
  }, [below, reduced]);

  const translateY = below.interpolate({ inputRange: [0, 1], outputRange: [0, height] });
  return (
    <ClosableModal name={title} transparent statusBarTranslucent navigationBarTranslucent animationType="fade" onClose={() => onClose?.()}>
      {/* The keyboard covers the navigation bar, too: the room that the sheet leaves it is not taken twice. */}
      <KeyboardAvoidingView behavior="padding" keyboardVerticalOffset={-insets.bottom} style={[styles.shade, { paddingTop: insets.top }]}>
        <Animated.View
          style={[styles.sheet, { maxHeight: height * MAX_HEIGHT, paddingBottom: insets.bottom, transform: [{ translateY }] }]}
        >
          <View style={styles.handle} />
          <View style={styles.head}>
            <Text accessibilityRole="header" maxFontSizeMultiplier={1.3} style={[TYPE.title, styles.title]}>
              {title}
            </Text>
            {onClose ? (
              <PressScale onPress={onClose} accessibilityLabel={closeLabel} style={styles.close}>
                <Icon name="close" size={24} color={C.ink} />
              </PressScale>
            ) : (
              <View style={styles.close} />
            )}
          </View>
          {children}
        </Animated.View>
      </KeyboardAvoidingView>
    </ClosableModal>
  );
}

const styles = StyleSheet.create({
  shade: { flex: 1, justifyContent: 'flex-end', backgroundColor: 'rgba(4,8,14,.72)' },
  /** Above the keyboard it gives way to keep its title in sight. */
  sheet: { flexShrink: 1, borderTopLeftRadius: R.lg, borderTopRightRadius: R.lg, backgroundColor: C.surfaceSolid },
  handle: { alignSelf: 'center', width: 40, height: 4, marginTop: 10, borderRadius: 2, backgroundColor: C.edgeStrong },
  head: { flexDirection: 'row', alignItems: 'center', paddingLeft: SPACE.side, paddingRight: 6 },
  title: { flex: 1, minWidth: 0, paddingVertical: 10 },
  close: { flexShrink: 0, width: 56, height: 56, alignItems: 'center', justifyContent: 'center' },
});
