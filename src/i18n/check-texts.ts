/*
 * Compares the catalogs key by key and returns the problems as data, leaving it to the caller to
 * print them or fail. `checkTexts` walks the languages and hands each key to `problemsOf`, which
 * first decides whether the text is to be examined at all and then gathers the findings on
 * placeholders, tags, plural forms and typography. English is the reference for keys, placeholders
 * and tags, but its own texts go through the same checks. Nothing is kept between calls; the
 * settled texts are read again unless the caller passes them.
 */
import { createHash } from 'node:crypto';
import { readFileSync } from 'node:fs';
import { type Language, languages, type Texts } from './catalog-files.ts';

export interface TextProblem {
  language: Language;
  key: string;
  problem: string;
}

/**
 * What is wrong in the catalogs: keys that differ from the English ones, placeholders, tags,
 * plural forms, typography, and settled texts that changed. Texts still to be written are no
 * problem here; `missingTexts` counts them.
 */
export function checkTexts(
  catalogs: Record<Language, Texts>,
  settled: SettledTexts = readSettledTexts(),
): TextProblem[] {
  const english = catalogs.en;
  return languages.flatMap((language) => {
    const texts = catalogs[language];
    // Keys of both sides are needed: those only in English are missing here, those only here are
    // unknown.
    const keys = new Set([...Object.keys(english), ...Object.keys(texts)]);
    return [...keys].flatMap((key) =>
      problemsOf(language, key, texts, english, settled).map((problem) => ({
        language,
        key,
        problem,
      })),
    );
  });
}

/**
 * Counts empty texts only. A key that is absent altogether is a problem of `checkTexts`.
 */
export function missingTexts(texts: Texts): string[] {
  return Object.keys(texts).filter((key) => texts[key] === '');
}

/** The stem of a counted message and its form, as in `num_items` + `other`. */
export function pluralForm(key: string): { stem: string; form: string } | undefined {
  // Any key with such an ending counts as a plural form, so a new key `only_one` would demand an
  // `only_other`.
  const match = /^(.+)_(zero|one|few|many|other)$/.exec(key);
  return match?.[1] && match[2] ? { stem: match[1], form: match[2] } : undefined;
}

/** Every `{{name}}` of a text, repeated ones too, sorted. */
export function placeholdersOf(text: string): string[] {
  // Sorted, because a translation may change the order of the words; repeated, because a
  // placeholder used twice has to stand there twice.
  return [...text.matchAll(/\{\{(.*?)\}\}/g)].map((match) => match[1] ?? '').sort();
}

/** Texts that reviewers settled, as language and key to the beginning of their SHA-256. */
export type SettledTexts = ReadonlyMap<string, string>;

export function readSettledTexts(): SettledTexts {
  const lines = readFileSync(new URL('./catalog/settled-texts.txt', import.meta.url), 'utf8');
  return new Map(
    lines
      .split('\n')
      .filter(Boolean)
      .map((line) => {
        // A line holds hash, language and key with single spaces between them. The map's key has
        // to be built just as `problemsOf` looks it up.
        const [hash = '', language, key] = line.split(' ');
        return [`${language} ${key}`, hash];
      }),
  );
}

function problemsOf(
  language: Language,
  key: string,
  texts: Texts,
  english: Texts,
  settled: SettledTexts,
): string[] {
  const text = texts[key];
  const reference = english[key];
  if (text === undefined) return ['is missing: a key stands in all languages'];
  if (reference === undefined) return ['is no message of the English catalog'];
  const hash = settled.get(`${language} ${key}`);
  // This stands before the test for an empty text, so emptying a settled text is reported too. A
  // text that still matches skips all checks below.
  if (hash !== undefined) {
    if (createHash('sha256').update(text).digest('hex').startsWith(hash)) return [];
    return ['is a settled text: keep it letter by letter (or strike it from settled-texts.txt)'];
  }
  if (text === '') return [];
  // An English text still to be written gives nothing to compare with, but the other checks need
  // only this language's texts.
  return [
    ...(reference === '' ? [] : differences(text, comparedWith(language, key, english))),
    ...tagProblems(text),
    ...pluralProblems(language, key, texts),
    ...typography[language]
      .filter(([pattern]) => pattern.test(text))
      .map(([pattern, advice]) => `${advice} (at “${excerpt(text, pattern)}”)`),
  ];
}

/**
 * The English text whose placeholders and tags count. A Japanese singular repeats the plural, so
 * it has a number where English may say “1 item”.
 */
function comparedWith(language: Language, key: string, english: Texts): string {
  const plural = language === 'ja' ? pluralForm(key) : undefined;
  const repeated = plural?.form === 'one' ? english[`${plural.stem}_other`] : undefined;
  // An empty plural falls back to the key's own English text. For a Japanese `found_one`,
  // “{{count}} matches” counts instead of “1 match”.
  return repeated || english[key] || '';
}

function differences(text: string, english: string): string[] {
  const found: string[] = [];
  const [placeholders, expected] = [placeholdersOf(text).join(), placeholdersOf(english).join()];
  if (placeholders !== expected)
    found.push(`has the placeholders [${placeholders}], in English they are [${expected}]`);
  // Sorting ignores the order of the tags here; `tagProblems` looks at their nesting.
  const [tags, expectedTags] = [tagsOf(text).sort().join(), tagsOf(english).sort().join()];
  if (tags !== expectedTags)
    found.push(`has the tags ${tags}, in English they are ${expectedTags}`);
  return found;
}

function tagsOf(text: string): string[] {
  return text.match(/<\/?\w+>/g) ?? [];
}

function tagProblems(text: string): string[] {
  // A stack of open tags, each without its `<`: “b>” is pushed for `<b>` and has to be on top when
  // `</b>` comes. In `</b>x<b>` the stack is still empty at the first tag, so that one is
  // reported.
  const open: string[] = [];
  for (const tag of tagsOf(text)) {
    if (!tag.startsWith('</')) open.push(tag.slice(1));
    else if (open.pop() !== tag.slice(2)) return [`closes ${tag} where it is not open`];
  }
  return open.length > 0 ? [`leaves <${open.join(' <')} open`] : [];
}

function pluralProblems(language: Language, key: string, texts: Texts): string[] {
  const plural = pluralForm(key);
  if (!plural) return [];
  const { stem, form } = plural;
  const other = texts[`${stem}_other`];
  // An absent plural and an empty one count alike, so a singular can't be written before its
  // plural.
  if (!other) return [`has no text for ${stem}_other beside it`];
  // Forms that the language never chooses, or that it doesn't tell apart, repeat the plural.
  const repeats = language === 'ja' ? ['one', 'few', 'many'] : ['few', 'many'];
  return repeats.includes(form) && texts[key] !== other
    ? [`has to hold the same text as ${stem}_other`]
    : [];
}

/**
 * No pattern here or below may have the `g` flag: `test` would then remember its position and
 * could skip a match in the next text.
 */
const everywhere: [RegExp, string][] = [
  [/\$t\(/, '“$t(” would pull in another message'],
  [/(?<!\{)\{\{(?!\w+\}\})/, 'a placeholder is written {{name}}'],
];

/**
 * The French colon rule wants a space, `*` or the end of a line after the colon, so “10:30” passes
 * while “Par : ” with a plain space is found.
 */
const typography: Record<Language, [RegExp, string][]> = {
  en: [...everywhere, [/\u00a0/, 'English takes no no-break space']],
  'en-GB': [
    ...everywhere,
    [/\u00a0/, 'English takes no no-break space'],
    [/\p{L}['‘]\p{L}/u, 'the apostrophe is ’'],
    [/—/, 'a break is written – with a space on each side'],
  ],
  'fr-CA': [
    ...everywhere,
    [/\p{L}['‘]\p{L}/u, 'the apostrophe is ’'],
    [/\.\.\./, 'the ellipsis is …'],
    [/[^\u00a0]:(?=[\s*]|$)/m, 'a no-break space stands before a colon'],
    [/[^\u00a0]%/, 'a no-break space stands before %'],
    [/«[^\u00a0]|[^\u00a0]»/, 'no-break spaces stand inside « »'],
    [/\s[?!;]/, 'no space stands before ? ! ;'],
    [/[“”]|(?<=\s)"(?=\p{L})/u, 'quotation marks are « »'],
    [/\{\{count\}\} (?=\p{L})/u, 'a no-break space stands between a count and its noun'],
  ],
  ja: [
    ...everywhere,
    [/\.\.\./, 'the ellipsis is …'],
    [/[“”]/, 'quotation marks are 「」'],
    [
      /[\p{Script=Hiragana}\p{Script=Katakana}\p{Script=Han}][?!,.;:()]|[?!,;()][\p{Script=Hiragana}\p{Script=Katakana}\p{Script=Han}]/u,
      'Japanese punctuation is full-width: 。、？！：（）',
    ],
  ],
};

/**
 * Expects a pattern that matches. A match at 20 gives the characters 8 to 31; near the beginning,
 * the lower bound stays at 0, since a negative one would count from the end.
 */
function excerpt(text: string, pattern: RegExp): string {
  const at = text.search(pattern);
  return text.slice(Math.max(0, at - 12), at + 12).replaceAll('\n', ' ');
}
