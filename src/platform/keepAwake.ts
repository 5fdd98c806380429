import { activateKeepAwakeAsync, deactivateKeepAwake } from 'expo-keep-awake';
import type { Undo } from './undo';

let holders = 0;

/** Whose hold could not be taken back, since their window was gone already. The next window stays dark while they are known. */
const leftOver = new Set<string>();

/** Keeps the screen on until undone. Each call holds for itself, also under a tag in use. */
export function keepAwake(tag: string): Undo {
  const holder = `${tag}-${++holders}`;
  for (const old of leftOver) letGo(old);
  activateKeepAwakeAsync(holder).catch((error) => console.log(`[screen] ${error.message}`));
  return () => letGo(holder);
}

function letGo(holder: string): void {
  leftOver.delete(holder);
  deactivateKeepAwake(holder).catch(() => leftOver.add(holder));
}
