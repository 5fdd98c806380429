import { isRecord, rowsOf } from '@/core/json';
import { type LocalizedText, T4 } from '@/core/text/text';
import { webAddress } from '@/platform/webAddress';

// Readers for what the public guide service answers. What is missing or of the wrong kind reads as nothing.

export const textOf = (value: unknown): string => (typeof value === 'string' ? value : '');

export const textsOf = (value: unknown): string[] => rowsOf(value, (row) => (typeof row === 'string' ? row : null));

/** An address that the browser would open, as it was written; else empty. */
export function addressOf(value: unknown): string {
  try {
    webAddress(textOf(value));
    return textOf(value);
  } catch {
    return '';
  }
}

/** A text of the service, which has one field for both forms of Chinese. A language without a wording shows another one's. */
export function localizeFromContract(value: unknown, read: (value: unknown) => string = textOf): Required<LocalizedText> {
  const [ja, en, zh] = isRecord(value) ? [read(value.ja), read(value.en), read(value.zh)] : ['', '', ''];
  const any = zh || en || ja;
  return T4(ja || any, en || any, zh || any, zh || any);
}

/** For `localizeFromContract`: no more than so many characters. */
export const upTo = (length: number) => (value: unknown) => textOf(value).slice(0, length);
