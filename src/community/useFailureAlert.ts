import { type NavigationProp, useNavigation } from '@react-navigation/native';
import { dialogs } from '@/platform/dialogs';
import type { RouteParams } from '@/ui/appNavigation';
import { useText } from '@/ui/hooks';
import { asksForSignIn } from './communityService';
import { COMMUNITY_COPY as COPY } from './copy';

/**
 * Tells the user what went wrong, and leads whoever is not signed in there. `leave` makes the screen ready for that; it answers
 * false when something would be lost, and the user stays.
 */
export function useFailureAlert(from: string, leave: () => Promise<boolean> = async () => true): (error: unknown) => Promise<void> {
  const say = useText();
  const navigation = useNavigation<NavigationProp<RouteParams>>();
  return async (error) => {
    if (!asksForSignIn(error)) return dialogs.tell(say(COPY.error));
    const answer = await dialogs.ask({
      title: say(COPY.signIn),
      buttons: [
        { id: 'cancel', label: say(COPY.cancel), style: 'cancel' },
        { id: 'signIn', label: say(COPY.signInButton) },
      ],
    });
    if (answer === 'cancel') return;
    if (await leave()) navigation.navigate('Settings', { from, contextId: Date.now() });
    else await dialogs.tell(say(COPY.error));
  };
}
