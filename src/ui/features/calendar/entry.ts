/** The user's calendar: what is in it, and what helps with a meeting. */

import type { ComponentType } from 'react';

// What comes next, followed once for the whole page

export { currentTimeAtom } from './days/current-time.ts';
export { addDays, toDateKey } from './days/dates.ts';
export { useDayEvents } from './days/use-day-events.ts';
export { calendarEventsAtom, refreshCalendarEvents } from './events/calendar-events.ts';
export { formatGuestSummary, formatMeetingTimeRange } from './events/event-texts.ts';
export {
  type CalendarSyncState,
  calendarApps,
  useCalendarEvents,
} from './events/use-calendar-events.ts';

// To be shown

/** The user's day, beside the start page. */
export async function loadCalendarModule(): Promise<ComponentType> {
  return (await import('./module/calendar-module.tsx')).CalendarModule;
}

/** One event as the calendar shows it, for other lists: it unfolds, joins and prepares. */
export { CalendarEventItem, type CalendarEventItemProps } from './event/calendar-event-item.tsx';
