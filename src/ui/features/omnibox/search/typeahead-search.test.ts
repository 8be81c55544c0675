/*
 * Drives a `TypeaheadSearch` by hand, with the real `narrowRows` but a service whose answers each
 * test sends itself. The clock is fake, so every delay passes only when a test advances it, and
 * the checks count on the exact sum of these steps. `type` moves the clock, `answer` doesn't. What
 * was asked for is read from `runs`, and what would be shown from the state.
 */
import { type Observable, Subject } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { TypeaheadSearchEmission } from '#typeahead/model.ts';
import { defaultTypeaheadConfig } from '#typeahead/typeahead-config.ts';
import { documentRow, emissionOf, searchRow } from '../testing/sample-rows.ts';
import { narrowRows } from './narrow-rows.ts';
import { TypeaheadSearch } from './typeahead-search.ts';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

function start() {
  const runs: { text: string; rows$: Subject<TypeaheadSearchEmission> }[] = [];
  const search = new TypeaheadSearch(
    {
      search({ text }): Observable<TypeaheadSearchEmission> {
        const rows$ = new Subject<TypeaheadSearchEmission>();
        runs.push({ text, rows$ });
        return rows$;
      },
      narrow: (rows, query) => narrowRows(rows, query, defaultTypeaheadConfig),
    },
    { text: '', mode: 'default', filters: [], isOpen: true },
  );
  const type = (...texts: string[]) => {
    for (const text of texts) {
      search.change({ text });
      // 60 ms is more than the 40 ms of grace and less than the 300 ms between searches: a key
      // after the first one narrows but doesn't search yet.
      vi.advanceTimersByTime(60);
    }
  };
  const answer = (text: string, ...titles: string[]) => {
    const rows = [searchRow(text), ...titles.map((title) => documentRow(title))];
    // Takes the oldest run with this text. Without such a run nothing happens, and a run that was
    // cancelled has no subscriber left to hear it.
    runs.find((run) => run.text === text)?.rows$.next(emissionOf(text, rows));
  };
  const titles = () =>
    search.getState().rows.map(({ result }) => ('title' in result ? result.title : '-'));
  return { search, runs, type, answer, titles };
}

test('fast typing asks twice, and late answers change nothing', () => {
  const { search, runs, type, answer, titles } = start();
  type('a', 'ab', 'abc');
  expect(runs.map(({ text }) => text)).toEqual(['a']);
  // The clock stands at 180. The timer that "ab" set goes off at 300 and reads the text only then,
  // so it asks for "abc", and "ab" is skipped.
  vi.advanceTimersByTime(300);
  expect(runs.map(({ text }) => text)).toEqual(['a', 'abc']);
  answer('abc', 'abc plan');
  const shown = search.getState();
  answer('a', 'apples');
  // Each change of the state makes a new object, so the same object means that nothing was put at
  // all.
  expect(search.getState()).toBe(shown);
  expect(titles()).toEqual(['-', 'abc plan']);
});

test('between two searches each key narrows what is there', () => {
  const { search, type, answer, titles } = start();
  type('b');
  answer('b', 'Budget 2027', 'Buoys', 'Bridge budget');
  type('bu');
  // The dash is the row for the typed text, which has no title. No second answer has come: these
  // rows are what is left of those for "b", ranked anew.
  expect(titles()).toEqual(['-', 'Buoys', 'Budget 2027', 'Bridge budget']);
  type('bud');
  expect(titles()).toEqual(['-', 'Budget 2027', 'Bridge budget']);
  const [typed] = search.getState().rows;
  expect(typed).toMatchObject({ type: 'suggested-query', result: { query: 'bud' } });
  expect(search.getState().isAnswered).toBe(false);
});

test('the first rows for the whole text are waited for, whatever is typed meanwhile', async () => {
  const { search, runs, type, answer } = start();
  type('b', 'bu');
  const first = search.firstRows();
  // Enter doesn't wait for the rest of the 300 ms: "bu" is asked for at once.
  expect(runs.at(-1)?.text).toBe('bu');
  type('bud');
  expect(runs.at(-1)?.text).toBe('bu');
  answer('bu', 'Buoys');
  // The state already holds "bud", so this answer only settles the promise. After that the search
  // for "bud" is scheduled.
  expect((await first)?.at(1)).toMatchObject({ result: { title: 'Buoys' } });
  vi.advanceTimersByTime(300);
  expect(runs.at(-1)?.text).toBe('bud');

  // A service that is gone is no reason to do nothing.
  const none = search.firstRows();
  // The clock stands still here, so undefined comes from the error and not from the limit of 2000
  // ms.
  runs.at(-1)?.rows$.error(new Error('gone'));
  expect(await none).toBeUndefined();
});

test('a closed list neither searches nor keeps its rows', () => {
  const { search, runs, type, answer } = start();
  type('b');
  answer('b', 'Buoys');
  search.setIsOpen(false);
  expect(search.getState().rows).toEqual([]);
  // Closing has to unsubscribe too, or the service would go on working for a list that nobody
  // sees.
  expect(runs[0]?.rows$.observed).toBe(false);
  type('bu');
  vi.advanceTimersByTime(1000);
  expect(runs).toHaveLength(1);
  search.setIsOpen(true);
  // The text typed while the list was closed was kept. The last search began more than 300 ms ago,
  // so opening searches at once.
  expect(runs.at(-1)?.text).toBe('bu');
});
