import { inUserLanguage } from '@/core/text/userLanguage';
import { WORDS } from '@/core/text/words';
import { dialogs } from '@/platform/dialogs';

type Doubt = {
  title: string;
  message?: string;
  confirm: string;
  cancel?: string;
};

/** Asks before something that cannot be taken back. */
export async function isSure({ title, message, confirm, cancel = inUserLanguage(WORDS.cancel) }: Doubt): Promise<boolean> {
  const answer = await dialogs.ask({
    title,
    message,
    buttons: [
      { id: 'cancel', label: cancel, style: 'cancel' },
      { id: 'confirm', label: confirm, style: 'destructive' },
    ],
  });
  return answer === 'confirm';
}
