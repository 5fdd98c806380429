/// <reference types="vite/types/importMeta.d.ts" />
import { describe, expect, it } from 'vitest';
import { LANGS, type LocalizedText } from './text';

// Every table of texts in the app: the shared one, and the `copy.ts` of each feature.
const tables = import.meta.glob<Record<string, unknown>>(['./ui.ts', '/src/**/copy.ts', '/src/**/*Copy.ts'], { eager: true });

/** English phrases that need no word where the other languages have one. */
const EMPTY_IN_ENGLISH = ['altDay', 'fetchedSuffix', 'parkingNear', 'weatherToday'];

const isText = (value: object): value is LocalizedText => 'ja' in value && typeof value.ja === 'string';

function textsIn(value: unknown, path: string): [string, LocalizedText][] {
  if (typeof value !== 'object' || value === null) return [];
  if (isText(value)) return [[path, value]];
  return Object.entries(value).flatMap(([key, entry]) => textsIn(entry, `${path}.${key}`));
}

const placeholders = (text: string) => (text.match(/\{\}|%[sd]/g) ?? []).sort();

describe.each(Object.entries(tables))('%s', (_, table) => {
  const texts = textsIn(table, '').filter(([path]) => !EMPTY_IN_ENGLISH.some((key) => path.endsWith(`.${key}`)));

  it('has every text in the four languages', () => {
    expect(texts.flatMap(([path, text]) => LANGS.filter((lang) => !text[lang]?.trim()).map((lang) => `${path} ${lang}`))).toEqual([]);
  });

  it('keeps the placeholders of the English text', () => {
    const changed = texts.filter(([, text]) => LANGS.some((lang) => `${placeholders(text[lang] ?? '')}` !== `${placeholders(text.en)}`));
    expect(changed.map(([path]) => path)).toEqual([]);
  });
});
