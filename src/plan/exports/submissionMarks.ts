import { is, object, string } from 'valibot';
import { type AccountDataToken, beginAccountDataOperation, canCommitAccountDataOperation } from '@/core/account/accountData';
import { readStoredList, writeStored } from '@/core/storedData';
import { keyValue } from '@/platform/keyValue';
import { serialQueue } from '@/platform/queue';

export const TODOKE_SUBMITTED_KEY = 'kelvaron.todokeSubmitted.v1';

/** The user's own note that they filed one revision of a plan's draft. The app cannot know whether it arrived. */
const mark = object({ planId: string(), revision: string() });

const inTurn = serialQueue();

/** Null when it cannot be told. */
export async function loadTodokeSubmitted(planId: string, revision: string): Promise<boolean | null> {
  const token = beginAccountDataOperation();
  return inTurn(async () => {
    const marks = await readMarks(token);
    return marks.some((known) => known.planId === planId && known.revision === revision);
  }).catch(() => null);
}

/** A plan has at most one mark; the last one set comes first. Answers whether the change was stored. */
export async function saveTodokeSubmitted(planId: string, revision: string, submitted: boolean): Promise<boolean> {
  const token = beginAccountDataOperation();
  return inTurn(async () => {
    const others = (await readMarks(token)).filter((known) => known.planId !== planId);
    assertValid(token);
    await writeStored(TODOKE_SUBMITTED_KEY, JSON.stringify(submitted ? [{ planId, revision }, ...others] : others));
    return true;
  }).catch(() => false);
}

async function readMarks(token: AccountDataToken) {
  assertValid(token);
  const text = await keyValue.get(TODOKE_SUBMITTED_KEY);
  return readStoredList(TODOKE_SUBMITTED_KEY, text, (stored) => (is(mark, stored) ? stored : null));
}

function assertValid(token: AccountDataToken): void {
  if (!canCommitAccountDataOperation(token)) throw new Error('account changed');
}
