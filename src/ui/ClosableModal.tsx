import { NavigationContext } from '@react-navigation/native';
import { createContext, useCallback, useContext, useEffect, useSyncExternalStore } from 'react';
import { Modal, type ModalProps, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useBackButton } from './backButton';
import { notePress, SecondPressShield, shieldLastPress } from './secondPress';

const InModal = createContext(false);

type ClosableModalProps = Omit<ModalProps, 'onRequestClose'> & {
  /** What a screen reader calls it. */
  name: string;
  onClose: () => void;
};

/**
 * A modal that the back button closes. On the phone a modal hears it by itself, in a browser it does not. It shows with its
 * screen alone: a link that arrives meanwhile opens another one, which must not stay behind it.
 */
export function ClosableModal({ name, onClose, visible = true, children, ...modal }: ClosableModalProps) {
  const shown = useIsScreenShown() && visible;
  useBackButton(onClose, shown);
  useEffect(() => (shown ? shieldLastPress : undefined), [shown]);
  return (
    <Modal {...modal} aria-label={name} visible={shown} onRequestClose={onClose}>
      <View onStartShouldSetResponderCapture={notePress} style={styles.whole}>
        <InModal value={true}>{children}</InModal>
        <SecondPressShield />
      </View>
    </Modal>
  );
}

/** How much the navigation bar covers at the end of a page, in dp: in a modal all of its height, on a screen nothing, as the tab bar is there. */
export function useCoveredBelow(): number {
  const { bottom } = useSafeAreaInsets();
  return useContext(InModal) ? bottom : 0;
}

/** Always true outside of the navigation. */
function useIsScreenShown(): boolean {
  const screen = useContext(NavigationContext);
  const subscribe = useCallback(
    (onChange: () => void) => {
      const stops = [screen?.addListener('focus', onChange), screen?.addListener('blur', onChange)];
      return () => {
        for (const stop of stops) stop?.();
      };
    },
    [screen],
  );
  return useSyncExternalStore(subscribe, () => screen?.isFocused() ?? true);
}

const styles = StyleSheet.create({ whole: { flex: 1 } });
