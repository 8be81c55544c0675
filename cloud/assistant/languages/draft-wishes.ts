/*
 * Turns a French or Japanese wish about a draft, a folder or a meeting into one English command.
 * The patterns of the language are tried in order on the trimmed text, and what they capture is
 * put into the command untranslated.
 */
import { nameInLatin } from './everyday-words.ts';
import type { OtherLanguage } from './language.ts';

/**
 * Quotation marks are optional on either side and stay outside the captured words, as does one
 * space within them: « Atlas » gives Atlas. The caller brings the capturing group.
 */
const quoted = (words: string) => `[«“"「]?\\s?${words}\\s?[»”"」]?`;
const frenchPlace = '(?:(?:la|les) (?:phrases?|parties?)|les? paragraphes?|les? passages?)';

/** With what is to be in a draft, or isn't, titles of meetings and names of folders: they stay in the user's own words. */
const wishes: Readonly<
  Record<
    OtherLanguage,
    readonly (readonly [pattern: RegExp, say: (...words: string[]) => string])[]
  >
> = {
  fr: [
    [
      new RegExp(
        `^crée[rz]? un (?:nouveau )?dossier (?:(?:appelé|nommé|intitulé) )?${quoted('(.+?)')}[.!]?$`,
        'i',
      ),
      (name) => `Create a folder called "${name}"`,
    ],
    [
      /^(?:ajoute|mentionne|précise)[rz]?(?: aussi)? (?:que |qu[’']|: ?)(.+)$/is,
      (words) => `Add that ${words}`,
    ],
    [
      new RegExp(
        `^(?:enlève|retire|supprime|efface)[rz]? (?:${frenchPlace} (?:sur|avec|à propos de|qui parlent? de) )${quoted('(.+?)')}[.!]?$`,
        'i',
      ),
      (words) => `Remove ${words.replace(/^(?:les? |la |l[’'])/i, '')}`,
    ],
    [
      new RegExp(`^remplace[rz]? ${quoted('(.+?)')} par ${quoted('(.+?)')}[.!]?$`, 'i'),
      (old, next) => `Replace ${old} with ${next}`,
    ],
    [
      /^(?:planifie|organise|programme|crée|prévois|prévoyez)[rz]? une (?:réunion|rencontre) (?:sur|à propos d(?:es?|u)|au sujet d(?:es?|u)|pour parler d(?:es?|u)) (?:les? |la |l[’'])?(.+?)[.!?]*$/i,
      (title) => `Schedule a meeting about ${title}`,
    ],
  ],
  ja: [
    [
      /^「?(.+?)」?という(?:名前の)?(?:新しい)?フォルダーを作[^。]*。?$/,
      (name) => `Create a folder called "${name}"`,
    ],
    [
      /^(.+?)(?:について|に関する|の件)の?(?:会議|ミーティング|打ち合わせ)を(?:設定|予約|入れ|作|セット)[^。]*。?$/,
      (title) => `Schedule a meeting about ${title}`,
    ],
    [
      /^「?(.+?)」?(?:と(?:いう文を)?|という文章を)(?:追加|付け加え|書き加え|書き足)(?:して|て)(?:ください|下さい)?。?$/s,
      (words) => `Add that ${words}`,
    ],
    [
      /^「?(.+?)」?(?:について|に関する|に触れた)の?(?:文|文章|部分|段落|箇所)を(?:削除して|消して|省いて|取って)(?:ください|下さい)?。?$/,
      (words) => `Remove ${words}`,
    ],
    [
      /^(?!トーン|文体|文章|下書き|言語|これ|それ|全体)「?([^をに、。]+?)」?を「?([^、。]+?)」?に(?:変えて|変更して|置き換えて|直して)(?:ください|下さい)?。?$/,
      (old = '', next = '') => `Replace ${nameInLatin(old)} with ${nameInLatin(next)}`,
    ],
  ],
};

/** What is to be added to a draft, taken out or replaced, as the assistant reads it. Undefined for all else. */
export function draftWishInEnglish(text: string, language: OtherLanguage): string | undefined {
  for (const [pattern, say] of wishes[language]) {
    // Without a match the list of words is empty, and the next pattern gets its turn. "Supprime la
    // partie sur les risques" captures "les risques"; its article is cut off then, which gives
    // "Remove risques".
    const [, ...words] = pattern.exec(text.trim()) ?? [];
    if (words[0]) return say(...words.map((word) => word.trim()));
  }
  return undefined;
}
