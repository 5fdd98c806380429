import { describe, expect, it } from 'vitest';
import { type Lang, type LocalizedText, pickStr, T4 } from './text';

describe('pickStr', () => {
  const full = T4('峰', 'peak', '山峰', '山峰（简）');
  const partial = (fields: Partial<LocalizedText>) => fields as LocalizedText;

  it.each<[string, LocalizedText, string, string]>([
    ['its own language', full, 'zh-Hans', '山峰（简）'],
    ['traditional text for simplified readers', partial({ ja: '峰', en: 'peak', 'zh-Hant': '山峰' }), 'zh-Hans', '山峰'],
    ['English, never simplified text, for traditional readers', partial({ ja: '峰', en: 'peak', 'zh-Hans': '简' }), 'zh-Hant', 'peak'],
    ['English for an unknown code', full, 'fr', 'peak'],
    ['Japanese when there is no English', partial({ ja: '峰' }), 'fr', '峰'],
    ['an empty text as it stands', T4('峰', '', '山峰', '山峰'), 'en', ''],
  ])('gives %s', (_, text, lang, expected) => {
    expect(pickStr(text, lang as Lang)).toBe(expected);
  });
});
