/*
 * Runs `checkTexts` on small catalogs that are sound but for one fault, so that each expected list
 * has a single entry.
 */
import { expect, test } from 'vitest';
import { checkTexts } from './check-texts.ts';

const english = {
  made_by: 'Made by <b>{{name}}</b>',
  n_one: '{{count}} day',
  n_other: '{{count}} days',
  found_one: '1 match',
  found_other: '{{count}} matches',
};
const french = {
  made_by: 'Par <b>{{name}}</b>',
  n_one: '{{count}}\u00a0jour',
  n_other: '{{count}}\u00a0jours',
  found_one: '1 résultat',
  found_other: '{{count}}\u00a0résultats',
};
/**
 * Both singulars repeat the plural, as Japanese has to: `found_one` is “{{count}} matches” here,
 * not “1 match”.
 */
const japanese = { ...english, n_one: english.n_other, found_one: english.found_other };

// Crossed tags are the same set as in English, so only the check of their nesting reports them.
// With `n_other` empty, the problem is reported at `n_one`.
test.each<[string, Record<string, string>, RegExp]>([
  ['a renamed placeholder', { ...french, made_by: 'Par <b>{{nom}}</b>' }, /placeholders \[nom\]/],
  ['a lost tag', { ...french, made_by: 'Par {{name}}' }, /has the tags/],
  ['crossed tags', { ...french, made_by: 'Par </b>{{name}}<b>' }, /closes <\/b>/],
  ['half a plural family', { ...french, n_other: '' }, /no text for n_other/],
  ['an unknown key', { ...french, more: 'Plus' }, /no message of the English catalog/],
  [
    'a colon that can fall into the next line',
    { ...french, made_by: 'Par : <b>{{name}}</b>' },
    /colon/,
  ],
])('%s is found', (_, texts, problem) => {
  // The empty map keeps the real list of settled texts out of the test.
  const found = checkTexts(
    { en: english, 'en-GB': english, 'fr-CA': texts, ja: japanese },
    new Map(),
  );
  expect(found.map((one) => `${one.language} ${one.problem}`)).toEqual([
    expect.stringMatching(problem),
  ]);
});

test('a settled text may not change by a single character', () => {
  // The text's hash doesn't begin with these digits, so it counts as changed. The same text in
  // en-GB isn't settled and passes.
  const settled = new Map([['en made_by', '0123456789ab']]);
  const all = { en: english, 'en-GB': english, 'fr-CA': french, ja: japanese };
  expect(checkTexts(all, settled)).toEqual([
    { language: 'en', key: 'made_by', problem: expect.stringContaining('settled') },
  ]);
});
