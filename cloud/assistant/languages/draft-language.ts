import { expand } from '../drafts/rewrite-in-tone.ts';
import { draftPhrases } from './draft-phrases.ts';
import type { OtherLanguage } from './language.ts';
import { createTranslation } from './translate.ts';

const { fromEnglish, toEnglish } = createTranslation(draftPhrases);
const languages: readonly OtherLanguage[] = ['fr', 'ja'];

export interface EnglishDraft {
  english: string;
  /** Says in the language of the draft what has been made of it. */
  restore(draft: string): string;
}

/**
 * The draft as if it had been begun in English, so that it can be changed by the same rules in each language.
 * What users and their teams have written stays as it is.
 *
 * @param wanted the language of a draft that has yet to be written.
 */
export function readDraft(draft: string, wanted: OtherLanguage | undefined): EnglishDraft {
  const own = draft.trim()
    ? languages.find((one) => eachLine(draft, toEnglish[one]) !== draft)
    : wanted;
  if (!own) return { english: draft, restore: (changed) => changed };
  return {
    english: eachLine(draft, toEnglish[own]),
    // An informal tone has made "Here's where we stand" of it.
    restore: (changed) =>
      eachLine(changed, (text) => fromEnglish[own](text) ?? fromEnglish[own](expand(text))),
  };
}

/** Says each line of a document for which there are words, whatever sign stands before it. */
export function eachLine(draft: string, say: (text: string) => string | undefined): string {
  return draft
    .split('\n')
    .map((line) => {
      const [, sign = '', text = ''] = /^((?:#+ |- |\d+\. )?)(.*)$/.exec(line) ?? [];
      const whole = say(text);
      if (whole !== undefined) return sign + whole;
      // A place to fill in, or the title of a letter.
      const [, start = '', inner = '', end = ''] =
        /^(\*\*)(.+)(\*\*)$/.exec(text) ?? /^(\[)([^[\]]+)(\])$/.exec(text) ?? [];
      const said = inner && say(inner);
      return said ? sign + start + said + end : line;
    })
    .join('\n');
}
