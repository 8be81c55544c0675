/*
 * Recasts a French or Japanese rule for an agent as a short English sentence by matching its plain
 * text against one table of patterns per language. A length is tried first, then a restriction to
 * one topic, then an addition of subjects, and the first that fits gives the answer. A negated
 * rule that sets no length gives none. The subject patterns also serve on their own.
 */
import { topicInEnglish } from '../../assistant/languages/everyday-words.ts';
import { languageOf, type OtherLanguage } from '../../assistant/languages/language.ts';
import { plainText } from '../../assistant/languages/plain-text.ts';

interface Words {
  /** With the amount and its unit. */
  length: RegExp;
  /** With what alone is left. */
  only: RegExp;
  also: RegExp;
  /** What can be told of projects. */
  subjects: readonly (readonly [pattern: RegExp, english: string])[];
}

/**
 * The position gives the value, so the order must stay: "trois" at index 2 counts as 3.
 */
const frenchNumbers = 'une deux trois quatre cinq six sept huit neuf dix'.split(' ');
const frenchNumber = `(\\d+|${frenchNumbers.join('|')})`;
/**
 * The plural s stays outside the group, so "lignes" is captured as "ligne".
 */
const frenchUnit = '(phrase|ligne|mot)s?';
const japaneseNumbers = '一二三四五六七八九十';
const frenchOnly = '(?:seulement|uniquement|exclusivement)';

/**
 * The French patterns are spelled without accents and are run on the result of plainText. None has
 * the g flag, with which these shared objects would remember a position between calls and miss
 * matches.
 */
const words: Readonly<Record<OtherLanguage, Words>> = {
  fr: {
    length: new RegExp(
      `(?:pas plus de|au plus|au maximum|maximum|moins de|jusqu'a|^(?:repon\\S*|tiens-toi|limite-toi)? ?(?:toujours )?(?:en|a)) ${frenchNumber} ${frenchUnit}|${frenchNumber} ${frenchUnit} (?:au plus|tout au plus|au maximum|maximum|max)`,
      'i',
    ),
    only: new RegExp(
      `^(?:\\S+ )?${frenchOnly} (?:(?:pour|sur|avec|de|du|des|les projets) )*(.+)|^(?:concentre|limite|tien)\\S* (?:sur|a) (.+)|^(?:(?:pour|sur) )?(.+) ${frenchOnly}$`,
      'i',
    ),
    also: /^(?:ajout|mentionn|inclu|indiqu|list|montr|dis)|\b(?:aussi|egalement|en plus)\b/i,
    subjects: [
      [/\b(?:risques?|problemes?|retards?|blocages?)\b/i, 'risks'],
      [/\b(?:taches?|prochaines etapes|echeances?)\b/i, 'tasks'],
      [/\bdecisions?\b/i, 'decisions'],
      [/\b(?:qui fait quoi|responsables?)\b/i, 'who does what'],
      [/\b(?:couts?|depenses?)\b/i, 'costs'],
      [/\b(?:objectifs?|buts?)\b/i, 'goals'],
      [/\bclients?\b/i, 'customers'],
      [/\b(?:nouvelles|nouveautes|changements?|s'est passe|a change|avancement)\b/i, 'news'],
    ],
  },
  ja: {
    length: new RegExp(
      `(\\d+|[${japaneseNumbers}]) ?(文字|字|文|行|語)(?:以内|以下|まで|で(?:答|まとめ|書|返|お願い))`,
    ),
    only: /^(?:.*?は)?(.+?)(?:だけ|のみ)/,
    also: /も|追加|加えて|含めて/,
    subjects: [
      [/リスク|問題点?|懸念/, 'risks'],
      [/タスク|次のステップ|期限|締め?切り?/, 'tasks'],
      [/決定|決まった/, 'decisions'],
      [/担当|責任者/, 'who does what'],
      [/費用|コスト|経費|支出/, 'costs'],
      [/目的|目標/, 'goals'],
      [/お客様|顧客/, 'customers'],
      [/ニュース|最新|進捗|変更点|出来事|動き/, 'news'],
    ],
  },
};

const notWished = /\b(?:sans|jamais|ne|n'\w+|pas)\b|ない(?:で|こと)|不要|除/;

/**
 * What a rule changes about the answers of an agent, in the words by which English rules are read. Undefined for
 * what changes nothing that could be told here.
 */
export function ruleInEnglish(rule: string): string | undefined {
  const language = languageOf(rule, 'en') ?? 'fr';
  const said = plainText(rule);
  const { length, only, also } = words[language];
  // Only the alternative that matched fills its groups, so dropping the empty ones leaves amount
  // and unit: "3 phrases max" gives "3" and "phrase".
  const [amount = '', unit = ''] = length.exec(said)?.slice(1).filter(Boolean) ?? [];
  if (amount) return `Answer in at most ${toEnglishLength(amount, unit)}`;
  // Has to come after the length, since "pas plus de 5 lignes" contains "pas" and would be lost
  // here.
  if (notWished.test(said)) return undefined;
  const alone = only.exec(said)?.slice(1).find(Boolean);
  // Without a known topic, the first run that starts with a capital is taken as a name. If there
  // is none either, the rule may still count as an addition below.
  const topic = alone && (topicInEnglish(alone, language) ?? /[A-Z][\w ]*/.exec(alone)?.[0]);
  if (topic) return `Only ${topic.trim()}`;
  const named = subjectsIn(said, language);
  return also.test(said) && named.length > 0 ? `Also ${named.join(' and ')}` : undefined;
}

/** What of projects is named in a text, such as their risks. */
export function subjectsIn(said: string, language: OtherLanguage): string[] {
  // The result follows the order of the table, not of the text: "clients et risques" gives risks,
  // then customers.
  return words[language].subjects.flatMap(([pattern, english]) =>
    pattern.test(said) ? english : [],
  );
}

function toEnglishLength(amount: string, unit: string): string {
  // Digits are found in neither list, so both sums are 0 and Number reads them.
  const spoken =
    frenchNumbers.indexOf(amount.toLowerCase()) + 1 || japaneseNumbers.indexOf(amount) + 1;
  const number = spoken || Number(amount);
  // A word has about two signs.
  if (/字/.test(unit)) return `${Math.ceil(number / 2)} words`;
  // What is neither words nor lines, "phrase" or 文, counts as sentences.
  return `${number} ${/mot|語/.test(unit) ? 'words' : /ligne|行/.test(unit) ? 'lines' : 'sentences'}`;
}
