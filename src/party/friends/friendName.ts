export const FRIEND_NAME_MAX_LENGTH = 60;

/** Control characters, and invisible ones that could make a name look like another. */
// biome-ignore lint/suspicious/noControlCharactersInRegex: they are what must not be in it
const INVISIBLE = /[\u0000-\u001f\u007f-\u009f\u200b-\u200f\u202a-\u202e\u2060-\u206f]/;

/** The public name as friends will see it, or null when it cannot be one. */
export function friendName(text: string): string | null {
  const name = text.normalize('NFC').trim();
  return name && name.length <= FRIEND_NAME_MAX_LENGTH && !INVISIBLE.test(name) ? name : null;
}
