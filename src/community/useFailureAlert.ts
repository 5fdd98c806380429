import { WORDS } from '@/core/text/words';
import { dialogs } from '@/platform/dialogs';
import { useText } from '@/ui/hooks';
import { useOpenAccount } from '@/ui/navigation';
import { asksForSignIn, errorCode } from './communityService';
import { COMMUNITY_COPY as COPY } from './copy';

type Ways = {
  /** Makes the screen ready to be left; answers false when something would be lost, and the user stays. */
  leave?: () => Promise<boolean>;
  /** Shows what the user has published: for something on its way there. */
  showPosts?: () => void;
};

/** Tells the user what went wrong, and leads to where it can be mended or looked up. */
export function useFailureAlert({ leave = async () => true, showPosts }: Ways = {}): (error: unknown) => Promise<void> {
  const say = useText();
  const openAccount = useOpenAccount();

  async function goOn(go: () => void) {
    if (await leave()) go();
    else await dialogs.tell(say(COPY.error));
  }

  return async (error) => {
    if (asksForSignIn(error)) {
      const answer = await dialogs.ask({
        title: say(COPY.signIn),
        buttons: [
          { id: 'cancel', label: say(COPY.cancel), style: 'cancel' },
          { id: 'signIn', label: say(COPY.signInButton) },
        ],
      });
      if (answer === 'signIn') await goOn(openAccount);
    } else if (errorCode(error) !== 'unconfirmed') {
      await dialogs.tell(say(COPY.error));
    } else if (!showPosts) {
      await dialogs.tell(say(COPY.unconfirmed), say(COPY.mayBeDone));
    } else {
      const answer = await dialogs.ask({
        title: say(COPY.unconfirmed),
        message: say(COPY.mayBePublic),
        buttons: [
          { id: 'close', label: say(WORDS.close), style: 'cancel' },
          { id: 'posts', label: say(COPY.mine) },
        ],
      });
      if (answer === 'posts') await goOn(showPosts);
    }
  };
}
