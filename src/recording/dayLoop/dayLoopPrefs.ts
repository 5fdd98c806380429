import { useSyncExternalStore } from 'react';
import { accountDataWritesAllowed, beginAccountDataOperation, canCommitAccountDataOperation } from '@/core/account/accountData';
import { valueStore } from '@/core/store';
import { keyValue } from '@/platform/keyValue';

const KEY = 'kelvaron.dayLoop.auto.v1';

/** Whether the day loop may pause, resume and end recordings by itself. */
const enabled = valueStore(true);

export const isDayLoopEnabled = enabled.get;
export const subscribeDayLoop = enabled.subscribe;
export const useDayLoopEnabled = (): boolean => useSyncExternalStore(subscribeDayLoop, isDayLoopEnabled);

export function setDayLoopEnabled(on: boolean): void {
  if (!accountDataWritesAllowed() || on === enabled.get()) return;
  enabled.set(on);
  // A failed write costs the choice at the next start, not now.
  keyValue.set(KEY, on ? '1' : '0').catch(() => {});
}

export async function hydrateDayLoopPrefs(): Promise<void> {
  const token = beginAccountDataOperation();
  if (token === null) return;
  const stored = await keyValue.get(KEY).catch(() => null);
  if (canCommitAccountDataOperation(token) && (stored === '0' || stored === '1')) enabled.set(stored === '1');
}

export function resetDayLoopPrefsForAccountDeletion(): void {
  enabled.set(true);
}
