import { is, object, string } from 'valibot';
import { accountQueue } from '@/core/account/accountQueue';
import { readStoredList } from '@/core/storedData';

export const TODOKE_SUBMITTED_KEY = 'kelvaron.todokeSubmitted.v1';

/** The user's own note that they filed one revision of a plan's draft. The app cannot know whether it arrived. */
const mark = object({ planId: string(), revision: string() });

const inTurn = accountQueue();

/** Null when it cannot be told. */
export const loadTodokeSubmitted = (planId: string, revision: string): Promise<boolean | null> =>
  inTurn(async ({ read }) => {
    const marks = marksIn(await read(TODOKE_SUBMITTED_KEY));
    return marks.some((known) => known.planId === planId && known.revision === revision);
  }).catch(() => null);

/** A plan has at most one mark; the last one set comes first. Answers whether the change was stored. */
export const saveTodokeSubmitted = (planId: string, revision: string, submitted: boolean): Promise<boolean> =>
  inTurn(async ({ read, write }) => {
    const others = marksIn(await read(TODOKE_SUBMITTED_KEY)).filter((known) => known.planId !== planId);
    await write(TODOKE_SUBMITTED_KEY, JSON.stringify(submitted ? [{ planId, revision }, ...others] : others));
    return true;
  }).catch(() => false);

const marksIn = (text: string | null) => readStoredList(TODOKE_SUBMITTED_KEY, text, (stored) => (is(mark, stored) ? stored : null));
