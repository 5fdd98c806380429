import { startActivityAsync } from 'expo-intent-launcher';
import { Linking } from 'react-native';
import type { Links } from './contract';
import { webAddress } from './webAddress';

export const links: Links = {
  launchUrl: () => Linking.getInitialURL(),
  onUrl(listener) {
    const subscription = Linking.addEventListener('url', ({ url }) => listener(url));
    return () => subscription.remove();
  },
  openWeb: async (url) => void (await Linking.openURL(webAddress(url))),
  dial: async (number) => void (await Linking.openURL(`tel:${number.replace(/[^\d+]/g, '')}`)),
  openAppSettings: () => Linking.openSettings(),
  openBatterySettings: async () => void (await startActivityAsync('android.settings.IGNORE_BATTERY_OPTIMIZATION_SETTINGS')),
};
