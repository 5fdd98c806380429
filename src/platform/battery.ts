import { addLowPowerModeListener, getBatteryLevelAsync, isLowPowerModeEnabledAsync } from 'expo-battery';
import { appState } from './appState';
import type { Battery } from './contract';

export const battery: Battery = {
  async level() {
    const level = await getBatteryLevelAsync();
    return level < 0 ? null : level;
  },
  lowPower: isLowPowerModeEnabledAsync,
  onLowPower(listener) {
    const subscription = addLowPowerModeListener(({ lowPowerMode }) => listener(lowPowerMode));
    // The module does not hear of changes while the app is behind.
    const stop = appState.onChange((inForeground) => {
      if (inForeground) isLowPowerModeEnabledAsync().then(listener, () => {});
    });
    return () => {
      subscription.remove();
      stop();
    };
  },
};
