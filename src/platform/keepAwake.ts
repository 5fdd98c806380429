import type { Undo } from './undo';

export function keepAwake(_tag: string): Undo {
  throw new Error('keepAwake is being written');
}
