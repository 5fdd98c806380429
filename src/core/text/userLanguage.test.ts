import { expect, it } from 'vitest';
import { localeFromDeviceLocale, resolveLocaleChoice } from './userLanguage';

it.each([
  [null, 'en'],
  [{ languageCode: 'ko' }, 'en'],
  [{ languageCode: '', languageTag: 'ja-JP' }, 'ja'],
  [{ languageCode: 'zh', regionCode: 'TW' }, 'zh-Hant'],
  [{ languageCode: 'zh', regionCode: 'SG' }, 'zh-Hans'],
  [{ languageCode: 'zh', regionCode: 'US' }, 'zh-Hant'],
  [{ languageTag: 'zh' }, 'zh-Hant'],
  [{ languageTag: 'zh-CN' }, 'zh-Hans'],
  [{ languageTag: 'zh_Hans_SG' }, 'zh-Hans'],
  [{ languageTag: 'zh-CN', regionCode: ' hk ' }, 'zh-Hant'],
  // A script decides before the region, "Hans" before "Hant".
  [{ languageCode: 'zh', languageScriptCode: 'Hant', regionCode: 'CN' }, 'zh-Hant'],
  [{ languageTag: 'zh-Hans-CN', languageScriptCode: 'Hant' }, 'zh-Hans'],
])('speaks to a device set to %o in %s', (locale, lang) => {
  expect(localeFromDeviceLocale(locale)).toBe(lang);
  expect(resolveLocaleChoice('auto', locale ?? {})).toBe(lang);
  expect(resolveLocaleChoice('ja', locale ?? {})).toBe('ja');
});
