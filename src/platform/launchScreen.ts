import * as SplashScreen from 'expo-splash-screen';

/** The system's launch image, which covers the app until it has something to show. */
export const launchScreen = {
  keep(): void {
    SplashScreen.preventAutoHideAsync().catch(() => {});
  },
  hide(): void {
    SplashScreen.hideAsync().catch(() => {});
  },
};
