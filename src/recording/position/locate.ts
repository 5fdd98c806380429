import type { Say } from '@/core/text/text';
import { UI } from '@/core/text/ui';
import { WORDS } from '@/core/text/words';
import { dialogs } from '@/platform/dialogs';
import { location, type PhoneLocation } from '@/platform/location';
import { POSITION } from './copy';
import { openSettings } from './mapPosition';

/** In a deep gully the phone may look for satellites without end. */
const LIMIT_MS = 60_000;

/**
 * Asks the phone once where it is. A position that comes after the time is up is still handed over. Unless it may ask, the user
 * is not asked for what is missing.
 */
export async function locate(onLocation: (at: PhoneLocation) => void, { mayAsk = true } = {}): Promise<'located' | 'denied' | 'failed'> {
  let limit: ReturnType<typeof setTimeout> | undefined;
  try {
    const { granted } = await (mayAsk ? location.askPermission() : location.permission());
    if (!granted) return 'denied';
    const timeIsUp = new Promise<'failed'>((resolve) => {
      limit = setTimeout(() => resolve('failed'), LIMIT_MS);
    });
    const located = location.current({ accuracy: 'high', mayAsk }).then((at) => {
      onLocation(at);
      return 'located' as const;
    });
    return await Promise.race([located, timeIsUp]);
  } catch {
    return 'failed';
  } finally {
    clearTimeout(limit);
  }
}

/** Says why there is no position; a missing permission is given in the settings. "rough": only an approximate one is allowed. */
export async function explainNoPosition(outcome: 'denied' | 'rough' | 'failed', say: Say): Promise<void> {
  if (outcome === 'failed') return dialogs.tell(say(UI.locFailed));
  const answer = await dialogs.ask({
    title: say(outcome === 'rough' ? POSITION.preciseNeeded : UI.locPermNeeded),
    buttons: [
      { id: 'cancel', label: say(WORDS.cancel), style: 'cancel' },
      { id: 'settings', label: say(WORDS.openSettings) },
    ],
  });
  if (answer === 'settings') openSettings();
}
