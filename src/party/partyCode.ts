/** Capital letters and digits that cannot be mistaken for each other: no I, O, 0 or 1. */
export const CODE_ALPHABET = 'ABCDEFGHJKLMNPQRSTUVWXYZ23456789';

const CODE = new RegExp(`^(?:[${CODE_ALPHABET}]{6}|[${CODE_ALPHABET}]{12})$`);

/** The party code as the service knows it, or null when the text is none. */
export function validateCode(text: string): string | null {
  const code = text.trim().toUpperCase();
  return CODE.test(code) ? code : null;
}
