import { app } from './handset.web';
import type { Undo } from './undo';

let holders = 0;

/** Keeps the simulated phone's screen on until undone. */
export function keepAwake(tag: string): Undo {
  const holder = `${tag}-${++holders}`;
  app.screenHolders.add(holder);
  return () => void app.screenHolders.delete(holder);
}
