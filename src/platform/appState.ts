import { AppState as NativeAppState } from 'react-native';
import type { AppState } from './contract';

export const appState: AppState = {
  inForeground: () => NativeAppState.currentState === 'active',
  onChange(listener) {
    const subscription = NativeAppState.addEventListener('change', (state) => listener(state === 'active'));
    return () => subscription.remove();
  },
};
