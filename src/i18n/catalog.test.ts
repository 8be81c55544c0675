/*
 * Holds the catalog files, and the types generated from the English one, against what the code
 * would make of them now. The catalogs are read once, as the module loads.
 */
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import {
  catalogFile,
  formatCatalog,
  type Language,
  languages,
  readCatalogs,
} from './catalog-files.ts';
import { checkTexts, missingTexts } from './check-texts.ts';
import { formatMessageTypes, generatedMessages } from './generate-messages.ts';

/** Languages that are written to the end: a text that is missing there would show in English. */
const complete: Language[] = ['en', 'en-GB', 'fr-CA', 'ja'];

const catalogs = readCatalogs();

test('the texts of all languages fit together', () => {
  expect(checkTexts(catalogs)).toEqual([]);
});

// `JSON.parse` keeps the last of two equal keys, so a file with a duplicate differs from its
// catalog formatted again.
test.each(languages)('%s is sorted and names each key once', (language) => {
  expect(readFileSync(catalogFile(language), 'utf8')).toBe(formatCatalog(catalogs[language]));
});

test.each(complete)('%s lacks no text', (language) => {
  expect(missingTexts(catalogs[language])).toEqual([]);
});

test('the types of the messages are up to date', () => {
  expect(readFileSync(generatedMessages, 'utf8')).toBe(formatMessageTypes(catalogs.en));
});
