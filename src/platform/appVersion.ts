import Constants from 'expo-constants';

/** As the app's manifest says. */
export const APP_VERSION = Constants.expoConfig?.version ?? '';
