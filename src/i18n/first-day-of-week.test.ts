/*
 * Compares the first day of the week for the same tags twice: with the runtime's week data, then
 * with a locale class that hides it, so that the tag and the region table must give equal answers.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { getFirstDayOfWeek } from './first-day-of-week.ts';

afterEach(() => {
  vi.unstubAllGlobals();
});

it('weeks begin as the locale says, with and without the help of the runtime', () => {
  const tags = ['en-US', 'fr-FR', 'ar-EG', 'dv-MV', 'en-GB-u-ca-gregory-fw-sun', 'en', 'not a tag'];
  // "en" gives 0 because its likely region is US, "fw-sun" outweighs the Monday of GB, and the
  // malformed tag falls back to 1.
  const days = [0, 1, 6, 5, 0, 0, 1];
  expect(tags.map((tag) => getFirstDayOfWeek(tag))).toEqual(days);
  class LocaleWithoutWeeks extends Intl.Locale {
    constructor(tag: string) {
      super(tag);
      // Own undefined properties shadow the inherited ones, both the method and the older
      // property.
      const missing = { value: undefined };
      Object.defineProperties(this, { getWeekInfo: missing, weekInfo: missing });
    }
  }
  vi.stubGlobal('Intl', { ...Intl, Locale: LocaleWithoutWeeks });
  expect(tags.map((tag) => getFirstDayOfWeek(tag))).toEqual(days);
});
