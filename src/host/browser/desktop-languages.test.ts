/*
 * Checks which language tags the locale variables of a desktop yield, in order and without
 * repeats, and which values yield none at all.
 */
import { expect, it } from 'vitest';
import { desktopLanguages } from './desktop-languages.ts';

it.each([
  [{ LANG: 'ja_JP.UTF-8' }, 'ja-JP,ja'],
  [{ LANG: 'de_DE@euro', LC_ALL: 'fr_CA.UTF-8' }, 'fr-CA,fr'],
  [{ LANG: 'en_US.UTF-8', LANGUAGE: 'ja:en' }, 'ja,en,en-US'],
  [{ LANG: 'C.UTF-8', LANGUAGE: 'ja' }, ''],
  [{ LANG: 'ja,--no-sandbox' }, ''],
  [{}, ''],
])('a desktop with %j speaks %j', (env, languages) => {
  expect(desktopLanguages(env).join()).toBe(languages);
});
