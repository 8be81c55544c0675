import type { SearchHit } from '#api/records/search-hit.ts';

const dayMs = 24 * 60 * 60_000;

/**
 * The events in the order of their times. Days begin and end where the user is. What lasts for a day or
 * longer has no time of day that would say anything, so it counts as one of whole days, too.
 */
export function normalizeApiCalendarEvents(events: readonly SearchHit[]): SearchHit[] {
  return events
    .map((event) => {
      const { is_all_day, start_time = 0, end_time = 0 } = event;
      const toOwn = is_all_day ? toLocalTime : (time: number) => time;
      const [start, end] = [toOwn(start_time), toOwn(end_time)];
      return {
        ...event,
        start_time: start,
        end_time: end,
        is_all_day: Boolean(is_all_day) || end - start >= dayMs,
      };
    })
    .sort((a, b) => a.start_time - b.start_time || a.end_time - b.end_time);
}

/** When the clock here shows what UTC shows at the time. */
function toLocalTime(time: number): number {
  if (!time) return 0;
  const utc = new Date(time);
  return new Date(
    utc.getUTCFullYear(),
    utc.getUTCMonth(),
    utc.getUTCDate(),
    utc.getUTCHours(),
    utc.getUTCMinutes(),
  ).getTime();
}
