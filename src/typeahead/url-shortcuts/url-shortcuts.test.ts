/*
 * Checks the commands from search to finished address, against the real table rather than a
 * made-up one. A small helper runs the search for a user who has connected Google Drive alone, and
 * most tests compare the titles or parameters that come out. The last two tests call the template
 * functions directly.
 */
import { expect, test } from 'vitest';
import { setCloudOrigin } from '#runtime/build-settings.ts';
import { findUrlShortcuts, retypeUrlShortcut } from './find-url-shortcuts.ts';
import { urlShortcuts } from './shortcut-table.ts';
import { applyUrlTemplate, countParameters } from './url-template.ts';

setCloudOrigin('https://cloud.example');

/**
 * The only connection, so rows that need another app, such as Scrivo or Microsoft, are missing
 * from the expected lists.
 */
const googleDrive = { connector: { id_attrs: { type: 'googledrive' } } };

/**
 * Takes the used ids with the latest first: their times fall from 1000 by one each.
 */
function find(query: string, { doRivizorer = false, used = [] as string[] } = {}) {
  const launches = used.map((uuid, index) => ({ uuid, timestamp: 1000 - index }));
  return findUrlShortcuts(query, { connections: [googleDrive], doRivizorer }, launches);
}

const titles = (query: string) => find(query).map(({ parameters }) => parameters.title.query);

test('the words after a command go into its address', () => {
  // The capital "/G" shows that case doesn't matter for a command.
  const [shortcut, ...others] = find('/G cats and dogs');
  expect(others).toEqual([]);
  expect(shortcut?.parameters).toEqual({
    activeHotword: '/g',
    count: 1,
    url: 'https://www.google.com/search?q=cats+and+dogs',
    chunks: 3,
    matches: ['cats and dogs'],
    highlightWords: ['cats', 'and', 'dogs'],
    complete: true,
    matched: true,
    title: {
      type: 'shortcut',
      template: 'google_shortcut_title_template',
      query: 'cats and dogs',
    },
  });
  expect(titles('/google cats')).toEqual(['cats']);
  expect(titles('/g')).toEqual(['param']);
});

test('a command is offered while it is typed, to those who can use it', () => {
  // Stack asks for no connector, so it is offered beside the three Google rows.
  expect(titles('/ne')).toEqual(['Google Sheet', 'Google Slide', 'Google Doc', 'Stack']);
  expect(titles('/new doc')).toEqual(['Google Doc']);
  // Begins with a command, but means something else.
  expect(titles('/budget x')).toEqual([]);
  expect(find('/jira').length).toBe(0);
  expect(find('/jira', { doRivizorer: true }).length).toBe(1);
  expect(urlShortcuts).toHaveLength(21);
});

// Compares the parameters alone, as the timestamps are taken from the clock and may differ.
test('a row that follows the typed text reads like a new one', () => {
  for (const next of ['/new d', '/new doc', '/g cats']) {
    const followed = find('/').flatMap((shortcut) => retypeUrlShortcut(shortcut, next) ?? []);
    expect(followed.map(({ parameters }) => parameters)).toEqual(
      find(next).map(({ parameters }) => parameters),
    );
  }
});

test('those used last come first', () => {
  const [sheet = '', slide = '', doc = '', stack = ''] = find('/new').map(({ uuid }) => uuid);
  const ids = find('/new', { used: [stack, slide] }).map(({ uuid }) => uuid);
  // Stack has time 1000 and slide 999. The other two have 0 and keep the table's order.
  expect(ids).toEqual([stack, slide, sheet, doc]);
});

test.each([
  [
    'https://example.com/{{q}}?a={{q}}#{{q}}',
    ['a b', '{{x}}'],
    'a%20b%20%7B%7Bx%7D%7D?a=a+b+%7B%7Bx%7D%7D#a%20b%20{{x}}',
  ],
  ['https://example.com/{{q}}', ['100%', 'a?b'], '100%25%20a%3Fb'],
  ['https://example.com/{{qParts.[1]}}/{{qParts.[0]}}', ['a', 'b'], 'b/a'],
  ['https://example.com/{{qParts.[1]}}', ['a'], undefined],
  ['https://example.com/{{other}}', ['a'], undefined],
  ['https://{{q}}.example.com/', ['evil.org/'], undefined],
])('%s with %o', (template, words, rest) => {
  const url = applyUrlTemplate(template, words);
  expect(url).toBe(rest === undefined ? '' : `https://example.com/${rest}`);
});

test('a template takes as many words as its last place says', () => {
  expect(countParameters('/{{qParts.[1]}}')).toBe(2);
  // A template without numbered places still counts as one word.
  expect(countParameters('/new')).toBe(1);
});
