/*
 * Checks which sources answer a query in a given mode by running only the predicates of the table;
 * no search is started. A row names the expected ids in one string, and the options at its end are
 * laid over the default configuration.
 */
import { expect, test } from 'vitest';
import type { Mode, TypeaheadConfig } from '#typeahead/model.ts';
import { defaultTypeaheadConfig } from '#typeahead/typeahead-config.ts';
import type { SourceContext } from './source.ts';
import { typeaheadSources } from './source-table.ts';

const items = 'recommendations stacks stack-items';
/**
 * Both use the same predicate in the table, so they come and go together: `ab` gets neither, `abc`
 * in the same mode gets both.
 */
const live = 'search-results skeleton';
const local = 'extensions desktop-local-search wharl';
const chatForward = { isChatForwardSurface: true };
const improved = { isTypeaheadQ2ImprovementsEnabled: true };

test.each<[query: string, mode: Mode, ids: string, config?: Partial<TypeaheadConfig>]>([
  ['/g', 'default', 'url-shortcuts'],
  ['/g in:x', 'default', ''],
  [
    '',
    'default',
    `calendar-events recent-queries recommendations ask-suggestions recent-chats ${local}`,
    { isDualModeLauncher: true },
  ],
  ['', 'default', `recommendations ask-suggestions ${local}`, chatForward],
  [
    '',
    'default',
    `recent-queries recommendations ask-suggestions recent-chats ${local}`,
    { ...chatForward, isModalSurface: true },
  ],
  ['ab', 'find', `recent-queries ${items} suggested-queries math-calculations ${local}`],
  ['abc', 'find', `recent-queries ${items} suggested-queries math-calculations ${live} ${local}`],
  [
    'abc',
    'default',
    `recommendations suggested-queries stack-items math-calculations ${live} wharl`,
    improved,
  ],
  ['abc', 'default', 'suggested-queries', { initialQuery: 'abc' }],
  [
    'abc',
    'default',
    `recent-queries ${items} suggested-queries math-calculations dynamic-suggestions ${live} ${local}`,
    { ...chatForward, isDynamicSuggestionsEnabled: true },
  ],
  ['plan in:sl', 'default', 'search-filters'],
  // Finished: the search goes on with the filter.
  ['plan in:slack', 'default', `${items} suggested-queries ${live} ${local}`],
  ['from:ann@a', 'default', 'search-filters'],
  ['from:zoe@b.example', 'default', `${items} suggested-queries ${live} ${local}`],
  ['type:pdf type:im', 'default', ''],
  ['abc', 'ask', 'suggested-queries ask-suggestions recent-chats'],
  ['', 'write', 'draft-with-source draft-from-template'],
  ['', 'organize', 'suggested-queries'],
])('%o in mode %s is answered by %s', (query, mode, ids, options) => {
  const allFiltersSet = new Set(['in:slack', 'from:ann@acme.example']);
  const config = { ...defaultTypeaheadConfig, allFiltersSet, ...options };
  // The cast leaves out the cache, the caps and the rest, so a predicate that reads more than
  // `config` gets undefined here.
  const context = { config } as SourceContext;
  const chosen = typeaheadSources.filter(({ predicate }) => predicate(query, mode, context));
  // Sorted on both sides, so rows can list ids in groups such as `live`, and the table's order
  // isn't tested.
  expect(chosen.map(({ id }) => id).sort()).toEqual(ids.split(' ').filter(Boolean).sort());
});
