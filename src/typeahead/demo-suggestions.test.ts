/*
 * Checks which demo rows a user still gets and where they go among the other rows. Texts are
 * compared by type and section, so translations don't matter.
 */
import { expect, test } from 'vitest';
import { createDemoSuggestions, mergeDemoSuggestions } from './demo-suggestions.ts';
import type { TypeaheadResult } from './model.ts';
import { defaultTypeaheadConfig } from './typeahead-config.ts';

const typesOf = (rows: readonly TypeaheadResult[]) => rows.map(({ type }) => type);

test('new users are offered what they have not tried', () => {
  const rows = createDemoSuggestions({ prompt: 'What is new?' });
  expect(typesOf(rows)).toEqual([
    'answer-suggestion',
    'draft-from-template',
    'organize-user-query',
  ]);
  expect(rows[0]?.sectionId).toBe('get-started');
  expect(typesOf(createDemoSuggestions({}))[0]).toBe('add-apps');

  // The first row goes because its question was asked, the second because its id was seen; one
  // seen id is enough to change the section.
  const later = createDemoSuggestions({
    prompt: 'What is new?',
    seenOmniboxDemoSuggestions: ['demo-suggestion-2'],
    usedDemoSuggestionTitles: ['What is new?'],
  });
  expect(typesOf(later)).toEqual(['organize-user-query']);
  expect(later[0]?.sectionId).toBe('keep-exploring');
});

test('they stand before the others until something is typed', () => {
  const demo = createDemoSuggestions({});
  const rows = createDemoSuggestions({ prompt: 'Why?' }).slice(0, 1);
  const merge = (query: string, isCapped: boolean) =>
    mergeDemoSuggestions(query, demo, rows, 'default', {
      ...defaultTypeaheadConfig,
      isZeroStateSuggestionCapEnabled: isCapped,
    });
  expect(merge('a', false)).toBe(rows);
  expect(merge('', false)).toEqual([...demo, ...rows]);
  // Capped, the question leads and the total of three leaves room for two of the three demo rows.
  expect(merge('', true)).toEqual([...rows, ...demo.slice(0, 2)]);
});
