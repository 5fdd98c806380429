import { inUserLanguage } from '@/core/text/userLanguage';
import { WORDS } from '@/core/text/words';
import { dialogs } from '@/platform/dialogs';

/** Asks before something that cannot be taken back. */
export async function isSure(title: string, message: string, confirm: string): Promise<boolean> {
  const answer = await dialogs.ask({
    title,
    message,
    buttons: [
      { id: 'cancel', label: inUserLanguage(WORDS.cancel), style: 'cancel' },
      { id: 'confirm', label: confirm, style: 'destructive' },
    ],
  });
  return answer === 'confirm';
}
