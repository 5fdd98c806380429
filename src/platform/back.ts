import { BackHandler } from 'react-native';
import type { Undo } from './undo';

/** The newest listener is asked first; the one that answers true has consumed the press. */
export function onBack(listener: () => boolean): Undo {
  const subscription = BackHandler.addEventListener('hardwareBackPress', listener);
  return () => subscription.remove();
}
