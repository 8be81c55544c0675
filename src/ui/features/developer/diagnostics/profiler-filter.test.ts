/*
 * Checks the profiler filter against one sample call, from parsing to matching.
 */
import { expect, test } from 'vitest';
import { matchesProfilerFilter, parseProfilerFilter } from './profiler-filter.ts';

const call = {
  serviceId: 'typeahead-search',
  method: 'getResults',
  sourceNode: 'renderer-1',
  targetNode: 'typeahead-worker',
};

// In the third row `chat` doesn't match but `search` does: texts for one column are alternatives,
// and capitals don't matter.
test.each([
  ['', true],
  ['service:search method:get', true],
  ['service:chat service:Search', true],
  ['service:search from:main', false],
  ['renderer worker', true],
  // No column: it has to stand somewhere as it is.
  ['foo:bar', false],
  [':search', false],
  ['search:', false],
])('the filter "%s" keeps the call: %s', (text, isKept) => {
  expect(matchesProfilerFilter(call, parseProfilerFilter(text))).toBe(isKept);
});
