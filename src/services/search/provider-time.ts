import type { SearchResult } from '#api/search-result.ts';

/** Milliseconds. Later times need a second look: some apps count in smaller units. */
const latestPlainTime = 9_999_999_999_999;

/** Brings the time of the last change into the range that dates have; 0 when that can't be. */
export function withProviderTime<Result extends Pick<SearchResult, 'providerUpdateAtMs'>>(
  result: Result,
): Result {
  const { providerUpdateAtMs: time } = result;
  if (time === null || time <= latestPlainTime || isDate(time)) return result;
  const scaled = Math.trunc(time / 1000);
  return { ...result, providerUpdateAtMs: isDate(scaled) ? scaled : 0 };
}

function isDate(time: number): boolean {
  return !Number.isNaN(new Date(time).getTime());
}
