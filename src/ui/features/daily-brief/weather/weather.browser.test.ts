/*
 * Checks the weather feature's logic without asking the assistant: reading answers, recognizing
 * conditions, finding cities, reusing a stored answer, and following the time zone. Most cases are
 * tables of input and expected result for plain functions. The last test runs the location hook in
 * the browser, with a faked time zone and a place left in local storage.
 */
import { NEVER } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import { startTestProcess } from '#runtime/test-process.ts';
import { provideAccounts } from '#ui/page/sign-in/testing/provide-accounts.ts';
import { findWeatherCity, searchWeatherCities } from './cities.ts';
import { recognizeCondition } from './conditions.ts';
import { cityOfTimeZone } from './device-position.ts';
import { useWeatherLocation } from './use-weather-location.ts';
import { parseWeatherAnswer } from './weather-answer.ts';
import { readWeatherSessionCache } from './weather-query.ts';

/**
 * Has no high or low on purpose: a parsed answer must then show 68 as its high.
 */
const weather = { currentTemp: 68, condition: 'Sunny', location: 'Paris, FR' };

test.each([
  [`Here it is:\n\`\`\`json\n${JSON.stringify(weather)}\n\`\`\``, 68],
  [JSON.stringify({ ...weather, currentTemp: '68' }), undefined],
  [`${JSON.stringify(weather)} or ${JSON.stringify(weather)}`, undefined],
  ['I can’t look outside.', undefined],
])('the weather in %s', (text, high) => {
  // A refused answer is null, which `?.` turns into the undefined of the table.
  expect(parseWeatherAnswer(text)?.tempHigh).toBe(high);
});

// Several of these texts fit more than one pattern, so they pin the order of the patterns: "Sunny
// and windy" is sunny because that one is tried before wind.
test.each([
  ['Mostly sunny', 'daily_summary_weather_partly_cloudy'],
  ['Snow and rain showers', 'daily_summary_weather_snowy'],
  ['Sunny and windy', 'daily_summary_weather_sunny'],
  ['Breezy', 'daily_summary_weather_windy'],
  ['Hot', undefined],
])('"%s" is known as %s', (text, key) => {
  expect(recognizeCondition(text)?.labelKey).toBe(key);
});

test('places are found as people type them, and by the time zone', () => {
  expect(findWeatherCity('sao paulo')?.displayName).toBe('São Paulo, BR');
  expect(searchWeatherCities('new')[0]?.displayName).toBe('New York, NY');
  expect(cityOfTimeZone('America/New_York')).toBe('New York, NY');
  // Vienna isn't among the proposed cities, so the name from the zone is used as it is, without a
  // country.
  expect(cityOfTimeZone('Europe/Vienna')).toBe('Vienna');
  expect(cityOfTimeZone('Etc/UTC')).toBe('London, GB');
});

const minutesAgo = (minutes: number) => Date.now() - minutes * 60_000;
beforeEach(() => sessionStorage.clear());

// "paris" fits because the stored place begins with "paris,"; "Par" fails as "par," doesn't occur
// there. The coordinates fit the place that was asked for. At 31 minutes the entry is past its
// half hour.
test.each([
  ['paris', 5, true],
  ['Par', 5, false],
  ['coords:48.86,2.35', 5, true],
  ['paris', 31, false],
])('for "%s" the weather of %i minutes ago will do: %s', (location, age, isFound) => {
  const entry = { ...weather, queryLocation: 'coords:48.86,2.35', cachedAt: minutesAgo(age) };
  sessionStorage.setItem('dailySummaryWeather', JSON.stringify(entry));
  expect(readWeatherSessionCache(location) !== null).toBe(isFound);
});

test('whoever travels reads of the weather there, also when the window stays open', async () => {
  provideAccounts(startTestProcess(), NEVER);
  // An automatic place without coordinates is dropped on reading, so Berlin must give way to the
  // city of the time zone.
  const home = { location: 'Berlin, Germany', displayName: 'Berlin, Germany', source: 'auto' };
  // The key ends at the dot because no account is known in this test.
  localStorage.setItem('dailySummaryWeatherLocation.', JSON.stringify(home));
  const zone = vi.spyOn(Intl.DateTimeFormat.prototype, 'resolvedOptions');
  const travelTo = (timeZone: string) => zone.mockReturnValue({ timeZone } as never);
  travelTo('America/New_York');
  const { result, rerender } = await renderHook(() => useWeatherLocation().location);
  // Polled, since the hook asks for the device's position first and falls back to the zone only
  // afterwards.
  await expect.poll(() => result.current).toBe('New York, NY');
  travelTo('Asia/Tokyo');
  // The hook reads the zone at each render. The new city restarts its effect, which then replaces
  // New York.
  await rerender();
  await expect.poll(() => result.current).toBe('Tokyo, JP');
  // The spy sits on the shared prototype and would otherwise go on answering for other date
  // formats.
  zone.mockRestore();
});
