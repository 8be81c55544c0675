/** The user's calendar: what is in it, and what helps with a meeting. */

import type { ComponentType } from 'react';

// What comes next, followed once for the whole page

export { calendarEventsAtom, refreshCalendarEvents } from './events/calendar-events.ts';
export { formatGuestSummary, formatMeetingTimeRange } from './events/event-texts.ts';
export { type CalendarSyncState, useCalendarEvents } from './events/use-calendar-events.ts';

/** The user's day beside the start page. The page has one column while there is none. */
export const loadCalendarModule: (() => Promise<ComponentType>) | undefined = undefined;
