/*
 * Renders the two lines of a row: the title, and the time with a hint of how near the meeting is.
 * The current time comes from a shared atom, so the hint follows the clock without a timer here.
 */
import { useAtomValue } from 'jotai';
import { useTranslation } from '#i18n/use-translation.ts';
import type { CalendarEvent } from '#meeting-model/calendar-event.ts';
import { eventTitle } from '#meeting-model/event-title.ts';
import { getMeetingStatus, minutesUntil } from '#meeting-model/meeting-status.ts';
import { currentTimeAtom } from '../days/current-time.ts';
import { formatMeetingTimeRange } from '../events/event-texts.ts';
import * as styles from './calendar-event-item.css.ts';

export interface EventSummaryProps {
  event: CalendarEvent;
  /** Shows a long title as a whole. */
  expanded: boolean;
}

export function EventSummary({ event, expanded }: EventSummaryProps) {
  const { t } = useTranslation();
  const now = useAtomValue(currentTimeAtom);
  const { startTime, endTime, allDay } = event;
  // Whole-day events get no status, so neither of the hints below is added to them.
  const status = allDay ? undefined : getMeetingStatus(event, now);
  const minutes = minutesUntil(startTime, now);
  // Used only while the status is Soon. At 5 minutes it counts them; at 0 or less it says that the
  // meeting is starting now.
  const startsIn =
    minutes > 0
      ? t('daily_summary_calendar_starts_in_min', { count: minutes })
      : t('daily_summary_calendar_starting_now');
  // At most one hint follows the range, since the status has a single value.
  const timing = [
    formatMeetingTimeRange(startTime, endTime, allDay),
    ...(status === 'Soon' ? [startsIn] : []),
    ...(status === 'InProgress' ? [t('time_to_event_now')] : []),
  ];
  return (
    <>
      <span className={expanded ? styles.wholeTitle : styles.title}>{eventTitle(event)}</span>
      <span className={styles.time}>{timing.join(' · ')}</span>
    </>
  );
}
