/*
 * Checks in two tables under which heading a row stands and how many rows are shown, depending on
 * the mode, the typed text and the page's settings. Each case lays its few options over the
 * defaults, so what it doesn't name has its default value.
 */
import { expect, test } from 'vitest';
import type { Mode, ResultType, TypeaheadConfig } from './model.ts';
import { getTypeaheadResultCaps } from './result-caps.ts';
import { getTypeaheadSection } from './sections.ts';
import { defaultTypeaheadConfig } from './typeahead-config.ts';

const config = (options: Partial<TypeaheadConfig> = {}) => ({
  ...defaultTypeaheadConfig,
  ...options,
});
const chat = { isChatForwardSurface: true };

// A chat surface takes the heading from search results only while something is typed; recent chats
// keep theirs. In the modes "find" and "ask" headings vanish as soon as there is text.
test.each<[ResultType, Mode, string, string | undefined, Partial<TypeaheadConfig>?]>([
  ['search-result', 'default', 'a', 'find'],
  ['search-result', 'default', 'a', undefined, chat],
  ['search-result', 'default', '', 'find', chat],
  ['search-result', 'find', '', 'recommended'],
  ['search-result', 'find', 'a', undefined],
  ['suggested-query', 'default', '', undefined],
  ['recent-chat', 'default', 'a', 'ask', chat],
  ['recent-chat', 'ask', '', 'recent'],
  ['recent-chat', 'ask', 'a', undefined],
  ['draft-from-template', 'write', '', 'draft-from-template'],
  ['ask-user-query', 'default', 'a', undefined],
])('%s in mode %s for %o stands under %s', (type, mode, query, section, options) => {
  expect(getTypeaheadSection(type, mode, query, config(options))).toBe(section);
});

const launcher = { isDualModeLauncher: true };
const fewRows = { isZeroStateSuggestionCapEnabled: true };
const improved = { isTypeaheadQ2ImprovementsEnabled: true };

// In the launcher the cap for few rows has no effect: 24 and 16 remain instead of 3 and 3. For "/"
// the limit of a section, 21, lies above the total of 9, so the total decides.
test.each<[string, Mode, number, number | undefined, Partial<TypeaheadConfig>?]>([
  ['/', 'default', 9, 21],
  ['', 'default', 24, 16, { ...launcher, ...fewRows }],
  ['', 'default', 3, 3, { ...fewRows, ...improved }],
  ['', 'default', 9, undefined, improved],
  ['', 'default', 9, 5],
  ['a', 'default', 24, 16, launcher],
  ['a', 'default', 9, undefined, chat],
  ['a', 'default', 9, 7],
  ['', 'find', 8, 4],
  ['', 'find', 9, undefined, improved],
  ['a', 'find', 9, undefined],
  ['a', 'ask', 9, undefined],
  ['a', 'write', 9, 5],
  ['a', 'organize', 1, 1],
])('%o in mode %s gets %o rows, %o in a section', (query, mode, total, perSection, options) => {
  expect(getTypeaheadResultCaps(query, mode, config(options))).toEqual([total, perSection]);
});
