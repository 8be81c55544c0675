/*
 * Checks the scores that rows get for a query, by exact numbers worked out from the formulas. Rows
 * are built with makeTypeaheadResult, scored through the public functions and compared by total
 * score or by single components in their notes. The weights are state of the module that every
 * test shares, and the scores depend on the clock, so both are set back after each test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { makeTypeaheadResult, type RowExtras, type UnscoredResult } from '../model.ts';
import { rescoreTypeaheadResult, scoreTypeaheadResult } from './score-result.ts';
import { getWeightSets, setWeightSets, zeroWeights } from './scoring-weights.ts';

const now = Date.parse('2026-03-02T10:00:00Z');
/**
 * A copy, since getWeightSets hands out the very object that setWeightSets writes into. It holds
 * the key `optimized` as undefined too, so restoring it also clears buckets that a test has set.
 */
const initialWeights = { ...getWeightSets() };

beforeEach(() => {
  // Scoring reads Date.now() once per query; a fixed clock makes the ages of clicks and visits
  // exact.
  vi.useFakeTimers({ now });
});
afterEach(() => {
  vi.useRealTimers();
  setWeightSets(initialWeights);
});

const document = (title: string, extras?: RowExtras) =>
  makeTypeaheadResult('search-result')('1', { uuid: '1', title }, extras);
const application = (title: string) =>
  makeTypeaheadResult('desktop-application')('1', { uuid: '1', title });
const scoreOf = (query: string, row: UnscoredResult) => scoreTypeaheadResult(query)(row).score;

// With the initial weights only the title counts, so the score is the title match itself. "plan"
// in the 15 characters of "project plan q3" gives 0.5 + 0.2 + 0.2 × 4/15 + 0.1 × 7/15 = 0.8.
test.each([
  ['project plan', document('Project Plan Q3'), 0.946667],
  ['plan', document('Project Plan Q3'), 0.8],
  ['proj', document('Project Plan Q3'), 0.353333],
  ['q3 budget', document('Project Plan Q3'), 0.39],
  ['PROJECT plan q3', document('Project Plan Q3'), 1],
  ['…', document('Project Plan Q3'), 0],
  ['cal', application('Calendar'), 1],
  ['dar', application('Calendar'), 0.1125],
])('%s: %o', (query, row, score) => {
  expect(scoreOf(query, row)).toBeCloseTo(score, 6);
});

// The title "Ann" shares nothing with the query; the 1 comes from the highlighted text, equal to
// the query once its markup is gone.
test('messages are known by what they say', () => {
  const message = makeTypeaheadResult('recommendation')('1', {
    uuid: '1',
    title: 'Ann',
    logicalType: 'message',
    highlights: { body: { text: ['<em>Lunch</em> at noon'] } },
  });
  expect(scoreOf('lunch at noon', message)).toBe(1);
});

test('rows of some kinds always stand on top, whatever is typed', () => {
  const event = { uuid: '1', title: 'Standup', startTime: 0, endTime: 0, allDay: false };
  const row = scoreTypeaheadResult('xyz')(makeTypeaheadResult('calendar-event')('1', event));
  expect(row.score).toBe(Number.POSITIVE_INFINITY);
  expect(row.scoringNotes.pinned).toBe(true);
  // Such a row has no name to match, so this 1 can only be its fixed score.
  const query = makeTypeaheadResult('suggested-query')('1', { uuid: '1', query: 'xyz' });
  expect(scoreOf('xyz', query)).toBe(1);
});

test('weights decide what counts; what says nothing about a row does not', () => {
  const titleAndServer = { ...zeroWeights, titleMatchScore: 50, serverScore: 50 };
  setWeightSets({ universal: titleAndServer });
  const found = document('Project Plan Q3');
  const withScore = { ...found, result: { ...found.result, score: 0.4 } } as UnscoredResult;
  // (0.8 × 50 + 0.4 × 50) / 100. Without a server score that weight drops out of the total too,
  // which leaves 0.8 rather than 0.4.
  expect(scoreOf('plan', withScore)).toBeCloseTo(0.6);
  expect(scoreOf('plan', found)).toBeCloseTo(0.8);

  // Merged into the sets, so the universal weights from above stay. "pl" falls into the short
  // bucket; "plan", with four characters, is medium and falls back to the universal ones.
  setWeightSets({ optimized: { short: { ...zeroWeights, serverScore: 1 } } });
  expect(scoreOf('pl', withScore)).toBeCloseTo(0.4);
  expect(scoreOf('plan', withScore)).toBeCloseTo(0.6);

  // A total weight of zero must give 0 and null, not NaN from a division.
  setWeightSets({ universal: zeroWeights });
  const unweighted = scoreTypeaheadResult('plan')(withScore);
  expect(unweighted.score).toBe(0);
  expect(unweighted.scoringNotes.scoringComponents.titleMatchScore.weightedScore).toBeNull();
});

test('a row that is scored for another query keeps the weights of the process that found it', () => {
  const clicked = document('Project Plan Q3', { hits: { mostRecentMs: now } });
  setWeightSets({ universal: { ...zeroWeights, titleMatchScore: 1, lastClickedScore: 3 } });
  const found = scoreTypeaheadResult('proj')(clicked);
  const expected = scoreTypeaheadResult('plan')(clicked);
  // Other weights from here on, so the rescored row can only match if it takes them from its
  // notes: (0.8 × 1 + 1 × 3) / 4 = 0.95.
  setWeightSets(initialWeights);
  expect(rescoreTypeaheadResult('plan')(found)).toEqual(expected);
});

test('launches and visits count for less as time passes', () => {
  const minute = 60_000;
  const day = 24 * 60 * minute;
  const once = { last1h: 1, last4h: 1, last8h: 1, last1d: 1, last3d: 1, last7d: 1 };
  const often = { last1h: 20, last4h: 20, last8h: 20, last1d: 20, last3d: 20, last7d: 20 };
  const components = (row: UnscoredResult) =>
    scoreTypeaheadResult('')(row).scoringNotes.scoringComponents;
  const clicks = (mostRecentMs: number, history = once) => {
    const scores = components(document('Plan', { hits: { history, mostRecentMs } }));
    return [scores.lastClickedScore.unweightedScore, scores.frequentlyClickedScore.unweightedScore];
  };
  // Clicks of the last hour count fully. One click fills the one-hour window, but only a third of
  // the next and an eleventh of the widest.
  expect(clicks(now - 10 * minute)).toEqual([1, expect.closeTo(0.363778, 6)]);
  // A day costs 0.995 × e^-0.15 + 0.0001. Twenty clicks are more than any window asks for, and the
  // surplus is cut off.
  expect(clicks(now - day, often)).toEqual([expect.closeTo(0.856504, 6), 1]);

  const visited = makeTypeaheadResult('recommendation')('1', {
    uuid: '1',
    title: 'Plan',
    lastBrowserViewMs: now,
    browserViewsHistory: { ...often, last30d: 20 },
    fileTypeInfo: { id: 'email' },
  });
  const scores = components(visited);
  // Page views have no full first hour as clicks do, so even a view right now stays at 0.995 +
  // 0.0001.
  expect(scores.lastBrowserViewedScore.unweightedScore).toBeCloseTo(0.9951, 6);
  expect(scores.frequentlyBrowserViewedScore.unweightedScore).toBe(1);
  expect(scores.fileTypeScore.unweightedScore).toBe(0);
  expect(scores.titleMatchScore.unweightedScore).toBeNull();
});
