import { t } from '#i18n/i18n.ts';
import type { CalendarEvent } from './calendar-event.ts';

/** What users read: calendars of others tell of private events only when they are. */
export function eventTitle({ title }: Pick<CalendarEvent, 'title'>): string {
  return title || t('flair_search_result_untitled');
}
