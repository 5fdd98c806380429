import { beforeEach, expect, it } from 'vitest';
import { failOnce } from '@/platform/faults';
import { keyValue } from '@/platform/keyValue';
import { beginAccountDataOperation, beginAccountDeletionBarrier, finishAccountDeletionBarrier } from './accountData';
import { accountQueue } from './accountQueue';

const KEY = 'kelvaron.letters.v1';
const inTurn = accountQueue();
const append = (letter: string) => inTurn(async ({ read, write }) => write(KEY, `${await read(KEY)}${letter}`));

function wipe(): void {
  beginAccountDeletionBarrier();
  finishAccountDeletionBarrier();
}

beforeEach(() => keyValue.set(KEY, '-'));

it('lets no step begin before the last one has ended, and goes on after a failed one', async () => {
  failOnce('keyValue.set');
  const outcomes = await Promise.allSettled(['a', 'b', 'c'].map(append));
  expect(outcomes.map(({ status }) => status)).toEqual(['rejected', 'fulfilled', 'fulfilled']);
  expect(await keyValue.get(KEY)).toBe('-bc');
});

it.each<[string, () => Promise<unknown>]>([
  [
    'before its turn',
    () => {
      const step = append('a');
      wipe();
      return step;
    },
  ],
  [
    'while it reads',
    () =>
      inTurn(({ read }) => {
        const text = read(KEY);
        wipe();
        return text;
      }),
  ],
  [
    'before it writes',
    () =>
      inTurn(async ({ read, write }) => {
        const text = await read(KEY);
        wipe();
        await write(KEY, `${text}a`);
      }),
  ],
  [
    'while it was still a request to a service',
    () => {
      const token = beginAccountDataOperation();
      wipe();
      return inTurn(({ write }) => write(KEY, 'a'), token);
    },
  ],
])('brings nothing of a wiped account to the next one: a step is wiped %s', async (_, step) => {
  await expect(step()).rejects.toThrow('account_unavailable');
  await append('b');
  expect(await keyValue.get(KEY)).toBe('-b');
});
