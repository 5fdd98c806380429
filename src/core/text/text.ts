/** The codes of the interface languages. */
export const LANGS = ['ja', 'en', 'zh-Hant', 'zh-Hans'] as const;
export type Lang = (typeof LANGS)[number];

/** One text in the interface languages, indexed by `Lang`. */
export type LocalizedText = {
  readonly ja: string;
  readonly en: string;
  readonly 'zh-Hant': string;
  readonly 'zh-Hans'?: string;
};

export const T4 = (ja: string, en: string, zhHant: string, zhHans: string): Required<LocalizedText> => ({
  ja,
  en,
  'zh-Hant': zhHant,
  'zh-Hans': zhHans,
});

export function pickStr(text: LocalizedText, lang: Lang): string {
  if (lang === 'zh-Hans') return text['zh-Hans'] ?? text['zh-Hant'] ?? text.en ?? text.ja;
  return text[lang] ?? text.en ?? text.ja;
}

/** Says a text. Each {} in it takes the next of the figures; {seat|seats} is the word for one or for several of the last. */
export type Say = (text: LocalizedText, ...figures: (string | number)[]) => string;

/** `const say = sayIn(lang)`, then `say(COPY.pause)`. */
export const sayIn =
  (lang: Lang): Say =>
  (text, ...figures) => {
    let next = 0;
    return pickStr(text, lang).replace(/\{(?:(\w+)\|(\w+))?\}/g, (_, one, several) =>
      one ? (figures[next - 1] === 1 ? one : several) : String(figures[next++] ?? ''),
    );
  };
