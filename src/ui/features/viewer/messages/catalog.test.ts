/*
 * Checks the catalogs against the English texts in the viewer's own sources, and the loader
 * against a few locale tags. The sources are read as plain text and searched for messages, so no
 * list of ids has to be kept by hand.
 */
import { createIntl } from 'react-intl';
import { expect, test } from 'vitest';
import { loadViewerIntl } from './load-viewer-intl.ts';

const sources = import.meta.glob<string>('../**/*.{ts,tsx}', {
  query: '?raw',
  import: 'default',
  eager: true,
});
/**
 * Finds only messages with the id right before the default text, both in single quotes. An id that
 * occurs twice keeps the last text.
 */
const english = new Map(
  Object.entries(sources)
    .filter(([path]) => !path.includes('.test.'))
    .flatMap(([, code]) => [...code.matchAll(/\bid: '([^']+)',\s*defaultMessage:\s*'([^']+)'/g)])
    .map(([, id = '', text = '']) => [id, text] as const),
);
const catalogs = import.meta.glob<Record<string, string>>('./catalog/*.json', {
  import: 'default',
  eager: true,
});
/**
 * Collects placeholders with their opening brace, and tags: "{duration} sec" gives "{duration".
 * Without a match the set is empty.
 */
const valuesOf = (text: string) => new Set(text.match(/\{\w+|<\/?\w+>/g));

test.each(Object.entries(catalogs))('%s has every text of the viewer', (path, messages) => {
  // The British texts are the English ones, but for some.
  const wanted = path.endsWith('/en-GB.json') ? Object.keys(messages) : [...english.keys()];
  // An empty translation counts as missing too.
  expect(wanted.filter((id) => !messages[id])).toEqual([]);
  const intl = createIntl({
    locale: 'en',
    messages,
    onError: (error) => expect.unreachable(error.message),
  });
  for (const [id, text] of english) {
    const translated = messages[id];
    if (translated === undefined) continue;
    // Plurals name their forms in braces too.
    if (!text.includes('plural')) expect(valuesOf(translated), id).toEqual(valuesOf(text));
    const parts = Object.fromEntries([...valuesOf(text)].map((name) => [name.slice(1), 1]));
    // Texts with tags are left out, since a tag needs a function as its value, not 1.
    if (!text.includes('<')) intl.formatMessage({ id }, parts);
  }
});

test.each([
  ['en', 'en', 'Download'],
  ['fr_CA', 'fr-CA', 'Télécharger'],
  ['ja', 'ja', 'ダウンロード'],
  ['es', 'es-419', 'Descargar'],
  ['es_ES', 'es', 'Descargar'],
  ['zh_TW', 'zh-Hant-TW', '下載'],
  ['zh-CN', 'zh-Hans-CN', '下载'],
])('%s gives the texts of %s', async (tag, locale, text) => {
  const intl = await loadViewerIntl(tag);
  expect(intl.locale).toBe(locale);
  expect(intl.formatMessage({ id: 'Mran8D', defaultMessage: 'Download' })).toBe(text);
});

// Plain objects inherit "constructor", so it is refused only because the loader looks for own
// keys.
test.each(['en-US', 'constructor', ''])('"%s" is refused', async (tag) => {
  await expect(loadViewerIntl(tag)).rejects.toThrow(
    `Unsupported locale provided to File Viewer: ${tag}`,
  );
});
