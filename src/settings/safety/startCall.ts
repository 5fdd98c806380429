import type { Say } from '@/core/text/text';
import { UI } from '@/core/text/ui';
import { dialogs } from '@/platform/dialogs';
import { links } from '@/platform/links';

/** Opens the dialler with a number. Many a tablet has none. */
export const startCall = (number: string, say: Say): void => void links.dial(number).catch(() => dialogs.tell(say(UI.sosNoCall, number)));
