import type { Device } from './contract';

export type { DeviceLocale } from './contract';

/** A phone of the better sort, whatever computer the browser runs on. */
export const device: Device = {
  totalMemoryBytes: 8 * 1024 ** 3,
  yearClass: 2023,
  maker: 'Kelvaron',
  model: 'Simulated phone',
  osVersion: '15',
  locales: () =>
    navigator.languages.map((languageTag) => {
      const { language, script, region } = new Intl.Locale(languageTag);
      return { languageTag, languageCode: language, languageScriptCode: script ?? null, regionCode: region ?? null };
    }),
};
