import { type LangChoice, langStore } from '@/core/stores';
import { type Lang, type LocalizedText, pickStr } from '@/core/text/text';
import { type DeviceLocale, device } from '@/platform/device';

const SIMPLIFIED_REGIONS = ['CN', 'SG', 'MY'];

/** The interface language for a device's locale. For Chinese a stated script decides before the region. */
export function localeFromDeviceLocale(locale: DeviceLocale | null | undefined): Lang {
  const clean = (text: string | null | undefined) => text?.trim().toLowerCase() ?? '';
  const subtags = clean(locale?.languageTag).replaceAll('_', '-').split('-');
  const language = clean(locale?.languageCode).split('-')[0] || subtags[0];
  if (language === 'ja') return 'ja';
  if (language !== 'zh') return 'en';

  const script = clean(locale?.languageScriptCode);
  if (script === 'hans' || subtags.includes('hans')) return 'zh-Hans';
  if (script === 'hant' || subtags.includes('hant')) return 'zh-Hant';

  const region = clean(locale?.regionCode) || subtags.filter((subtag) => /^[a-z]{2}$/.test(subtag)).at(-1) || '';
  return SIMPLIFIED_REGIONS.includes(region.toUpperCase()) ? 'zh-Hans' : 'zh-Hant';
}

export function detectLocale(): Lang {
  try {
    return localeFromDeviceLocale(device.locales()[0]);
  } catch {
    return 'en';
  }
}

/** A device locale is given only to resolve "auto" for it in place of the device's own. */
export function resolveLocaleChoice(choice: LangChoice, locale?: DeviceLocale): Lang {
  if (choice !== 'auto') return choice;
  return locale ? localeFromDeviceLocale(locale) : detectLocale();
}

/** For what no component draws, such as dialogs. */
export const userLang = (): Lang => resolveLocaleChoice(langStore.get());
export const inUserLanguage = (text: LocalizedText): string => pickStr(text, userLang());
