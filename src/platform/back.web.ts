import type { Undo } from './undo';

export function onBack(_listener: () => boolean): Undo {
  throw new Error('back is being written');
}
