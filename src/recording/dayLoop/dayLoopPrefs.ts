import { storedValue } from '@/core/storedValue';

/** Whether the day loop may pause, resume and end recordings by itself. */
export const dayLoopEnabled = storedValue(
  'kelvaron.dayLoop.auto.v1',
  true,
  (text) => (text === '0' || text === '1' ? text === '1' : null),
  (on) => (on ? '1' : '0'),
);
