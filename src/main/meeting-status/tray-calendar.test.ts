/*
 * Checks that following the calendar also asks for a refresh, and that the records which arrive
 * can be read as meetings.
 */
import { Subject } from 'rxjs';
import { expect, test } from 'vitest';
import type { SearchHit } from '#api/records/search-hit.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { trayCalendar } from './tray-calendar.ts';

test('whoever follows the calendar gets it fresh', async () => {
  // A Subject keeps nothing for later subscribers, so the promise below settles only if the
  // refresh comes after the updates are listened to.
  const updates = new Subject<SearchHit[]>();
  const hour = 60 * 60_000;
  const critique = { title: 'Critique', start_time: hour, end_time: 2 * hour };
  startTestProcess().provide('calendar-events', {
    calendarEventsUpdates: () => updates,
    refreshCalendarEvents: async () => updates.next([critique as SearchHit]),
  });
  const records = await new Promise<readonly SearchHit[] | undefined>((resolve) =>
    trayCalendar.calendarEventsUpdates().subscribe(resolve),
  );
  expect(trayCalendar.toTrayCalendarEvents(records)).toMatchObject([
    { title: 'Critique', startTime: hour, allDay: false },
  ]);
});
