import { AccessibilityInfo } from 'react-native';
import type { Contrast } from './contract';

export const contrast: Contrast = {
  isHigh: () => AccessibilityInfo.isHighTextContrastEnabled(),
  onChange(listener) {
    const subscription = AccessibilityInfo.addEventListener('highTextContrastChanged', listener);
    return () => subscription.remove();
  },
};
