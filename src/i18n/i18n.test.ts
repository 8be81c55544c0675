/*
 * Checks how texts are looked up: the fallback to English, plural forms, the pseudo-locale, the
 * filling in of values and the types of the keys. The tests share one `i18n`, where added texts
 * stay, so their order matters and made-up keys begin with `test_`.
 */
import { afterEach, beforeAll, describe, expect, test, vi } from 'vitest';
import { getLanguageCode, getUiLocale, i18n, type MessageKey } from './i18n.ts';
import { localeBundles } from './message-catalog.ts';

afterEach(() => i18n.changeLanguage('en'));

// Has to run before the group below, whose `beforeAll` adds the French texts for good.
test('a language without texts answers in English, with English plural forms', async () => {
  await i18n.changeLanguage('fr-CA');
  expect(i18n.language).toBe('fr-CA');
  expect(i18n.t('num_items', { count: 2 })).toBe('2 items');
  expect(i18n.t('file_size_unit_kb', { size: 3 })).toBe('3 KB');
});

describe('with all languages', () => {
  beforeAll(async () => {
    for (const [code, load] of Object.entries(localeBundles()))
      i18n.addMessages(code, (await load()).default);
  });

  test('French counts: 0 and 1 are singular', async () => {
    await i18n.changeLanguage('fr-CA');
    expect([0, 1, 2].map((count) => i18n.t('add_stack_items_count', { count }))).toEqual([
      '0\u00a0élément',
      '1\u00a0élément',
      '2\u00a0éléments',
    ]);
  });

  test('each language picks its own plural form', async () => {
    const forms = ['zero', 'one', 'few', 'many', 'other'];
    // Leaves out `zero` at first, so that a count of 0 follows the plural rules of each language.
    const messages = Object.fromEntries(
      forms.slice(1).map((form) => [`test_things_${form}`, form]),
    );
    const pick = (...counts: number[]) =>
      counts.map((count) => i18n.unchecked('test_things', { count }));
    for (const code of ['en', 'fr-CA', 'ja']) i18n.addMessages(code, messages);
    expect(pick(0, 1, 2, 1_000_000)).toEqual(['other', 'one', 'other', 'other']);
    await i18n.changeLanguage('fr-CA');
    // French has a form of its own for whole millions: 999,999 is still `other`, 1,000,000 is
    // `many`.
    expect(pick(0, 1, 999_999, 1_000_000)).toEqual(['one', 'one', 'other', 'many']);
    await i18n.changeLanguage('ja');
    expect(pick(0, 1, 2)).toEqual(['other', 'other', 'other']);
    // Japanese rules know only `other`, yet a `_zero` text wins for a count of exactly 0.
    i18n.addMessages('ja', { test_things_zero: 'zero' });
    expect(pick(0, 1)).toEqual(['zero', 'other']);
  });

  test('a missing or empty text is English, not British', async () => {
    i18n.addMessages('en', { test_only: 'Summarize', test_empty: 'Color' });
    // A decoy: French must skip this spelling and go straight to "en".
    i18n.addMessages('en-GB', { test_only: 'Summarise' });
    i18n.addMessages('fr-CA', { test_empty: '' });
    await i18n.changeLanguage('fr-CA');
    expect([i18n.unchecked('test_only'), i18n.unchecked('test_empty')]).toEqual([
      'Summarize',
      'Color',
    ]);
  });
});

test('the pseudo-locale marks English texts and has no plural forms', async () => {
  await i18n.changeLanguage('debugMissingStrings');
  expect(i18n.t('account')).toBe('\u200bAccount');
  // The `_other` text stands under the bare key here, so even a count of 1 reads "items".
  expect(i18n.t('num_items', { count: 1 })).toBe('\u200b1 items');
  expect([getLanguageCode(), getUiLocale()]).toEqual(['debugMissingStrings', 'en']);
});

test('values go in as they are, whatever they look like', () => {
  // Holds a placeholder, a nested lookup, a replacement pattern and markup. Each would come out
  // changed if values were interpreted.
  const name = 'a.b: {{name}} $t(account) $& <i>';
  expect(i18n.t('agent_made_by', { name })).toBe(`Made by ${name}`);
  expect(i18n.exists('connector_description_nobody')).toBe(false);
  // The colon and the dot belong to the key and don't split it.
  expect(i18n.unchecked('http://a.b: c')).toBe('http://a.b: c');
});

test('end-to-end tests can keep the placeholders', async () => {
  vi.stubEnv('PLAYWRIGHT_DISABLE_INTERPOLATION', 'true');
  // The module imported at the top was set up without the variable. Only a fresh evaluation picks
  // it up, and it keeps the setting after the variable is gone.
  vi.resetModules();
  const fresh = await import('./i18n.ts');
  vi.unstubAllEnvs();
  expect(fresh.i18n.t('all_day', { day: 'Monday' })).toBe('All-day, {{day}}');
});

// The type check does half the work: an expected error that no longer occurs fails to compile.
test('the types know the keys and what each text needs', () => {
  // @ts-expect-error: a misspelt key
  expect(i18n.t('acount')).toBe('acount');
  // @ts-expect-error: the name is missing
  expect(i18n.t('agent_made_by')).toBe('Made by {{name}}');
  // A key known only as `MessageKey` compiles without values, since some messages need none.
  const label: { text: MessageKey } = { text: 'account' };
  expect(i18n.t(label.text)).toBe('Account');
});
