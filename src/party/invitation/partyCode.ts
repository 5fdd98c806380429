/** Capital letters and digits that cannot be mistaken for each other: no I, O, 0 or 1. */
export const CODE_ALPHABET = 'ABCDEFGHJKLMNPQRSTUVWXYZ23456789';
export const CODE_LENGTH = 12;
/** Of parties that older versions have made. */
export const LEGACY_CODE_LENGTH = 6;

const CODE = new RegExp(`^(?:[${CODE_ALPHABET}]{${LEGACY_CODE_LENGTH}}|[${CODE_ALPHABET}]{${CODE_LENGTH}})$`);

/** The party code as the service knows it, or null when the text is none. */
export function validateCode(text: string): string | null {
  const code = text.trim().toUpperCase();
  return CODE.test(code) ? code : null;
}

/** The same for what somebody has typed: in groups, since it was read out, or in the wide letters of a Japanese keyboard. */
export const typedCode = (text: string): string | null => validateCode(text.normalize('NFKC').replace(/[^A-Z\d]/gi, ''));
