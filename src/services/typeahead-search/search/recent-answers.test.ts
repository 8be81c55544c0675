/*
 * Checks what RecentAnswers recalls as its entries age, are forgotten or become too many. The
 * steps build on each other: the clock only moves forward, and one instance keeps its contents to
 * the end.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { RecentAnswers } from './recent-answers.ts';

const minute = 60_000;
beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

test('what was found is there again with the first letters, for a while', () => {
  const answers = new RecentAnswers();
  const recall = (query: string) =>
    answers
      .recall(query)
      .map(({ uuid }) => uuid)
      .join(' ');
  answers.remember('Budget', [{ uuid: 'a' }, { uuid: 'b' }]);
  vi.advanceTimersByTime(10 * minute);
  // Finding b again renews it: a lasts until minute 15, b and c until minute 25.
  answers.remember('bugs', [{ uuid: 'b' }, { uuid: 'c' }]);
  expect([recall('bu'), recall('BUDG'), recall('bug'), recall('bx')]).toEqual([
    'a b c',
    'a b',
    'b c',
    '',
  ]);
  // 'budget' was itself typed, so b comes back there without being asked whether it fits.
  const fitting = (query: string) => answers.recall(query, ({ uuid }) => uuid === 'a');
  expect([fitting('bu'), fitting('BUDGET')]).toEqual([
    [{ uuid: 'a' }],
    [{ uuid: 'a' }, { uuid: 'b' }],
  ]);
  vi.advanceTimersByTime(6 * minute);
  expect([recall('bu'), recall('budget')]).toEqual(['b c', 'b']);
  answers.forget([{ uuid: 'b' }]);
  expect([recall('bu'), recall('budget')]).toEqual(['c', '']);

  answers.remember(
    'many',
    Array.from({ length: 1000 }, (_, index) => ({ uuid: String(index) })),
  );
  // With c there are 1001 results, one too many, and c is the oldest.
  expect(recall('bu')).toBe('');
  answers.remember('x'.repeat(60_000), [{ uuid: 'pasted' }]);
  expect(recall('x')).toBe('');
  answers.flush();
  expect(recall('many')).toBe('');
});
