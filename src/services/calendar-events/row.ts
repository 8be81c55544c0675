import type { ServiceRow } from '../start-row.ts';
import { startCalendarEventsService } from './start-calendar-events-service.ts';

export const calendarEventsRow: ServiceRow = {
  service: 'calendar-events',
  level: 'nonFatal',
  start: ({ database, host }) =>
    startCalendarEventsService(database('calendar-events'), host.power.resume$),
};
