import { storedValue } from '@/core/storedValue';

/** The name under which the user was last in a party, as they typed it. */
export const nickname = storedValue('kelvaron.buddy.name', '', (text) => (text.trim() ? text : null));
