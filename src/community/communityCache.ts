import { accountDataWritesAllowed } from '@/core/account/accountData';
import { keyValue } from '@/platform/keyValue';

// What the service has told, for days without signal. Losing it costs a list, so no failure of the store is one here.

/** To be called right after the reply, before any other wait: the account is known to be the same until then. */
export function keepCopy(key: string, value: unknown): void {
  if (accountDataWritesAllowed()) keyValue.set(key, JSON.stringify(value)).catch(() => {});
}

export async function readCopy(key: string): Promise<unknown> {
  try {
    return JSON.parse((await keyValue.get(key)) ?? 'null');
  } catch {
    return null;
  }
}
