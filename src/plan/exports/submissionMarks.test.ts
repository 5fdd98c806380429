import { beforeEach, expect, it } from 'vitest';
import { beginAccountDeletionBarrier, cancelAccountDeletionBarrier } from '@/core/account/accountData';
import { failOnce } from '@/platform/faults';
import { keyValue } from '@/platform/keyValue';
import { loadTodokeSubmitted, saveTodokeSubmitted, TODOKE_SUBMITTED_KEY } from './submissionMarks';

const stored = async () => JSON.parse((await keyValue.get(TODOKE_SUBMITTED_KEY)) ?? 'null');

beforeEach(() => keyValue.remove(TODOKE_SUBMITTED_KEY));

it('marks one revision of a plan, until another one is marked or the mark is taken back', async () => {
  await saveTodokeSubmitted('a', '1', true);
  await saveTodokeSubmitted('b', '1', true);
  expect([await loadTodokeSubmitted('a', '1'), await loadTodokeSubmitted('a', '2')]).toEqual([true, false]);
  await saveTodokeSubmitted('a', '2', true);
  expect(await stored()).toEqual([
    { planId: 'a', revision: '2' },
    { planId: 'b', revision: '1' },
  ]);
  // Pressed twice in a row; whoever asks then hears the last word.
  const saves = [saveTodokeSubmitted('b', '1', false), saveTodokeSubmitted('a', '2', false)];
  expect([await loadTodokeSubmitted('a', '2'), ...(await Promise.all(saves)), await stored()]).toEqual([false, true, true, []]);
});

it('reads what is left of a damaged list', async () => {
  const mark = { planId: 'a', revision: '1' };
  await keyValue.set(TODOKE_SUBMITTED_KEY, JSON.stringify([null, { planId: 7, revision: '1' }, mark]));
  expect(await loadTodokeSubmitted('a', '1')).toBe(true);
  for (const damaged of ['{', '{"planId":"a"}']) {
    await keyValue.set(TODOKE_SUBMITTED_KEY, damaged);
    expect([await loadTodokeSubmitted('a', '1'), await saveTodokeSubmitted('a', '1', true), await stored()]).toEqual([false, true, [mark]]);
  }
});

it('says when it cannot tell or could not store', async () => {
  failOnce('keyValue.get');
  expect(await loadTodokeSubmitted('a', '1')).toBeNull();
  failOnce('keyValue.set');
  expect(await saveTodokeSubmitted('a', '1', true)).toBe(false);

  const late = saveTodokeSubmitted('a', '1', true);
  beginAccountDeletionBarrier();
  expect([await late, await loadTodokeSubmitted('a', '1')]).toEqual([false, null]);
  cancelAccountDeletionBarrier();
  expect(await stored()).toBeNull();
});
