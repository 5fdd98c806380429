import { keyValue } from '@/platform/keyValue';
import { serialQueue } from '@/platform/queue';
import { writeStored } from '../storedData';
import { type AccountDataToken, beginAccountDataOperation, canCommitAccountDataOperation } from './accountData';

/** Both fail once the data of the account that the step was asked for is being wiped, and for good. */
export type AccountStorage = {
  read(key: string): Promise<string | null>;
  write(key: string, text: string): Promise<void>;
};

/**
 * For account data that is read, changed and written back: one step at a time, in the order in which they were asked for. A failed
 * step holds up none. Whatever began before its step, such as a request whose answer is to be kept, hands over the token it took.
 */
export function accountQueue() {
  const inTurn = serialQueue();
  return <Result>(step: (storage: AccountStorage) => Promise<Result>, token = beginAccountDataOperation()): Promise<Result> =>
    inTurn(() => step(storageFor(token)));
}

function storageFor(token: AccountDataToken): AccountStorage {
  async function guarded<Result>(access: () => Promise<Result>): Promise<Result> {
    assertValid(token);
    const result = await access();
    assertValid(token);
    return result;
  }
  return {
    read: (key) => guarded(() => keyValue.get(key)),
    write: (key, text) => guarded(() => writeStored(key, text)),
  };
}

function assertValid(token: AccountDataToken): void {
  if (!canCommitAccountDataOperation(token)) throw new Error('account_unavailable');
}
