import { beginAccountDeletionBarrier, finishAccountDeletionBarrier } from '@/core/account/accountData';
import { type RemoteDeletionResult, readAccountDeletionCheckpoint } from '@/core/account/accountDeletion';
import { inUserLanguage } from '@/core/text/userLanguage';
import { dialogs } from '@/platform/dialogs';
import { runningSession } from '@/recording/runningRecording';
import { ACCOUNT_COPY } from './copy';
import type { VerifiedAccount } from './useVerifiedAccount';

/** Handed down by the app: only it knows every feature that keeps something of the account. */
export type AccountWipe = {
  deleteRemoteAccount(userId: string): Promise<RemoteDeletionResult>;
  wipeAccountDataLocally(): Promise<void>;
  /** The last stage of the wipe alone. */
  finishAnonymousResetAfterAccountDeletion(): Promise<void>;
};

export type DeletionEntryProps = {
  account: VerifiedAccount;
  /** Somebody is signing in or out. */
  busy: boolean;
  wipe: AccountWipe;
  onAccountDeleted: () => void;
};

/** Goes on where an earlier attempt failed. After a failure nothing of the account can be written until a later attempt succeeds. */
export async function wipeThisPhone(wipe: AccountWipe): Promise<void> {
  beginAccountDeletionBarrier();
  const checkpoint = await readAccountDeletionCheckpoint();
  if (checkpoint?.stage === 'anon-pending') await wipe.finishAnonymousResetAfterAccountDeletion();
  else await wipe.wipeAccountDataLocally();
  finishAccountDeletionBarrier();
}

/** Tells the user, who would lose the tour, also one that has ended by itself and can still go on. */
export function blockWhileRecording(): boolean {
  const blocked = runningSession() !== null;
  if (blocked) void dialogs.tell(inUserLanguage(ACCOUNT_COPY.recordingTitle), inUserLanguage(ACCOUNT_COPY.recordingMessage));
  return blocked;
}
