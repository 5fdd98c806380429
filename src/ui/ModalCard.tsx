import type { ReactNode } from 'react';
import { KeyboardAvoidingView, Pressable, ScrollView, StyleSheet, useWindowDimensions } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { ClosableModal } from '@/ui/ClosableModal';
import { C, R } from '@/ui/tokens';

/** Of the screen's height. */
const MAX_HEIGHT = 0.78;

type ModalCardProps = {
  /** What a screen reader calls the card. */
  name: string;
  visible: boolean;
  /** On the phone's back button, and on a press beside the card unless that is to be ignored. */
  onClose: () => void;
  ignoresOutside?: boolean;
  children: ReactNode;
};

/** A card over the darkened screen. It scrolls when it is too high. */
export function ModalCard({ name, visible, onClose, ignoresOutside = false, children }: ModalCardProps) {
  const insets = useSafeAreaInsets();
  const { height } = useWindowDimensions();
  return (
    <ClosableModal
      name={name}
      transparent
      statusBarTranslucent
      navigationBarTranslucent
      animationType="fade"
      visible={visible}
      onClose={onClose}
    >
      {/* The keyboard covers the navigation bar, too: the room that the card leaves it is not taken twice. */}
      <KeyboardAvoidingView behavior="padding" keyboardVerticalOffset={-insets.bottom} style={styles.screen}>
        <Pressable aria-hidden onPress={ignoresOutside ? undefined : onClose} style={[StyleSheet.absoluteFill, styles.shade]} />
        <ScrollView
          keyboardShouldPersistTaps="handled"
          style={[styles.card, { maxHeight: height * MAX_HEIGHT, marginTop: insets.top + 12, marginBottom: insets.bottom + 12 }]}
          contentContainerStyle={styles.content}
        >
          {children}
        </ScrollView>
      </KeyboardAvoidingView>
    </ClosableModal>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, justifyContent: 'center', paddingHorizontal: 16 },
  shade: { backgroundColor: 'rgba(4,8,14,.72)' },
  card: {
    flexGrow: 0,
    alignSelf: 'center',
    width: '100%',
    maxWidth: 480,
    borderWidth: 1,
    borderColor: C.edgeStrong,
    borderRadius: R.lg,
    backgroundColor: C.surfaceSolid,
  },
  content: { padding: 17 },
});
