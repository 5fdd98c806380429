import { activateKeepAwakeAsync, deactivateKeepAwake } from 'expo-keep-awake';
import type { Undo } from './undo';

let holders = 0;

/** Keeps the screen on until undone. Each call holds for itself, also under a tag in use. */
export function keepAwake(tag: string): Undo {
  const holder = `${tag}-${++holders}`;
  const quietly = (change: Promise<void>) => void change.catch((error) => console.log(`[screen] ${error.message}`));
  quietly(activateKeepAwakeAsync(holder));
  return () => quietly(deactivateKeepAwake(holder));
}
