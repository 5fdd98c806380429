import type { Lang } from '@/core/text/text';

// The middle dot of katakana is left out: Chinese texts write foreign names with it.
const KANA = /[\u3041-\u309f\u30a0-\u30fa\u30fc-\u30ff\u31f0-\u31ff\uff66-\uff9d]/g;
const HAN = /[\u3400-\u4dbf\u4e00-\u9fff\uf900-\ufaff]/g;
const LATIN = /[a-z]/gi;

export type ScriptCount = { kana: number; han: number; latin: number };

export function scriptCount(text: string): ScriptCount {
  const count = (script: RegExp) => text.match(script)?.length ?? 0;
  return { kana: count(KANA), han: count(HAN), latin: count(LATIN) };
}

/** Whether a reply is written in the language asked for. Names of places may stay Japanese in any of them. */
export function replyLangOk(text: string, lang: Lang): boolean {
  const { kana, han, latin } = scriptCount(text);
  const cjk = kana + han;
  if (lang === 'ja') return cjk >= 8 && kana / cjk >= 0.15;
  if (lang === 'en') return latin >= 20 && cjk / (cjk + latin) <= 0.15;
  return han >= 8 && kana / cjk <= 0.08;
}
