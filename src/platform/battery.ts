import { getBatteryLevelAsync, isLowPowerModeEnabledAsync } from 'expo-battery';
import type { Battery } from './contract';

export const battery: Battery = {
  async level() {
    const level = await getBatteryLevelAsync();
    return level < 0 ? null : level;
  },
  lowPower: isLowPowerModeEnabledAsync,
};
