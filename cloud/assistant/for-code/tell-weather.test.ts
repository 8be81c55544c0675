/*
 * Checks that temperatures suit the season, in both hemispheres and for places without a climate
 * of their own.
 */
import { expect, test } from 'vitest';
import { weatherOf } from './tell-weather.ts';

const january = new Date(2027, 0, 14);
const july = new Date(2027, 6, 14);

test.each([
  ['London, GB', january, 30, 52],
  ['London, GB', july, 60, 82],
  ['Sydney, AU', january, 70, 90],
  ['Somewhere small', january, 20, 45],
])('the weather fits %s on %s', (place, day, coldest, warmest) => {
  // London's usual 43 in January shifts by at most 4, so the low stays above 30 and the high below
  // 52.
  const { tempLow, tempHigh } = weatherOf(place, day);
  expect(tempLow).toBeGreaterThanOrEqual(coldest);
  expect(tempHigh).toBeLessThanOrEqual(warmest);
});
