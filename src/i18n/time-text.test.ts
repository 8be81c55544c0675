/*
 * Checks how moments are worded against a clock frozen at 3 PM on March 20, 2026. The table walks
 * along the thresholds that choose between seconds, minutes, hours, days and a date, and the later
 * tests cover the options. The language is state shared through `i18n`, so each test that changes
 * it sets English again for those that follow.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { i18n } from './i18n.ts';
import french from './languages/fr-CA.ts';
import { formatRelativeDate, formatTimeAgo } from './time-text.ts';

const now = new Date(2026, 2, 20, 15);
beforeEach(() => void vi.useFakeTimers({ now, toFake: ['Date'] }));
afterEach(() => void vi.useRealTimers());

// 0:30 is 14.5 hours back, past the limit of 12, but on the same calendar day, so it floors to 14
// hours. 23:00 on March 19 is only 16 hours back, yet a day earlier. March 10 is the last within
// ten days; March 9 makes 11.
test.each([
  [new Date(2026, 2, 20, 15, 1), 'seconds ago'],
  [new Date(2026, 2, 20, 14, 59, 1), 'seconds ago'],
  [new Date(2026, 2, 20, 14, 55), '5 minutes ago'],
  [new Date(2026, 2, 20, 0, 30), '14 hours ago'],
  [new Date(2026, 2, 19, 23), 'yesterday'],
  [new Date(2026, 2, 10, 23), '10 days ago'],
  [new Date(2026, 2, 9, 23), 'March 9, 2026'],
  [new Date('none'), ''],
])('%s reads "%s"', (date, text) => {
  expect(formatTimeAgo(date.getTime())).toBe(text);
});

test('texts may be short, and begin a sentence or follow a word', () => {
  const time = new Date(2026, 2, 20, 14, 55);
  expect(formatTimeAgo(time.getTime(), { abbreviateTime: true })).toBe('5 min. ago');
  const old = new Date(2026, 2, 1).getTime();
  expect(formatTimeAgo(old, { abbreviateDate: true })).toBe('Mar 1, 2026');
  expect(formatTimeAgo(now.getTime(), { capitalize: true })).toBe('Seconds ago');
  expect(formatRelativeDate(time, 'Modified')).toBe('Modified 5 minutes ago');
  expect(formatRelativeDate(undefined, 'Modified')).toBe('');
});

test('in French, a date behind a verb has its article, and other times have none', async () => {
  i18n.addMessages('fr-CA', french);
  await i18n.changeLanguage('fr-CA');
  const updated = (time: Date) =>
    i18n.t('updated_ago', { timeAgo: formatTimeAgo(time.getTime(), { afterVerb: true }) });
  expect(updated(new Date(2026, 2, 1))).toBe('Mis à jour le 1 mars 2026');
  expect(updated(new Date(2026, 2, 19, 23))).toBe('Mis à jour hier');
  await i18n.changeLanguage('en');
});

test('the pseudo-locale, by which nothing can be formatted, has English times', async () => {
  await i18n.changeLanguage('debugMissingStrings');
  const yesterday = new Date(2026, 2, 19, 23).getTime();
  expect(formatTimeAgo(yesterday, { capitalize: true })).toBe('Yesterday');
  await i18n.changeLanguage('en');
});
