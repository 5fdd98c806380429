import { AccessibilityInfo } from 'react-native';
import type { ScreenReader } from './contract';

export const screenReader: ScreenReader = {
  isOn: () => AccessibilityInfo.isScreenReaderEnabled(),
  onChange(listener) {
    const subscription = AccessibilityInfo.addEventListener('screenReaderChanged', listener);
    return () => subscription.remove();
  },
  // The reader goes where a finger would feel its way to. Events of the keyboard's focus do not always move it.
  moveTo: (place) => AccessibilityInfo.sendAccessibilityEvent(place, 'viewHoverEnter'),
};
