/**
 * The account-data barrier: deleting the account must leave nothing of it on the phone, though storage reads, replies and
 * background batches may still be under way when the deletion starts.
 *
 * Take a token before the first wait, test it after every wait, and drop the result when it no longer counts. Writes that
 * nobody waits for ask `accountDataWritesAllowed` right before they write. What is read, changed and written back goes through an
 * `accountQueue`, which does all this.
 */

/** The barrier's generation when the operation began; null when it began behind a raised barrier. */
export type AccountDataToken = number | null;

let generation = 0;
let raised = false;

export const beginAccountDataOperation = (): AccountDataToken => (raised ? null : generation);

export const canCommitAccountDataOperation = (token: AccountDataToken): boolean => token !== null && !raised && token === generation;

export const accountDataWritesAllowed = (): boolean => !raised;

/** Voids every token handed out so far, for good. */
export function beginAccountDeletionBarrier(): void {
  generation += 1;
  raised = true;
}

/** After a deletion that was abandoned or refused. */
export function cancelAccountDeletionBarrier(): void {
  raised = false;
}

/** After a completed wipe. */
export function finishAccountDeletionBarrier(): void {
  raised = false;
}
