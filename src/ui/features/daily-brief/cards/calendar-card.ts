import { getUiLocale, t } from '#i18n/i18n.ts';
import { daysSince } from '#i18n/time-text.ts';
import type { CalendarEvent } from '#meeting-model/calendar-event.ts';
import { getMeetingStatus, type MeetingStatus } from '#meeting-model/meeting-status.ts';
import type { CalendarKnowledge } from '#services/calendar-events/contract.ts';
import { addDays } from '#ui/features/calendar/entry.ts';
import { getConnectorInfoDisplayName } from '#ui/features/connectors/entry.ts';
import type { DailyBriefCard, DailyBriefMeeting, DailyBriefMeetingStatus } from './brief-card.ts';

const hourMs = 60 * 60_000;
const workingDayHours = 8;
const mostMeetings = 10;

/** Beside what must not wait, before everything else. */
const calendarPriority = 1;

/** Such events keep others from making appointments, and nobody meets. */
const notMeetings =
  /^(?:focus(?: time)?|lunch(?: break)?|break|busy|blocked|do not (?:book|schedule)|out of office|ooo)$/i;

const statuses: Readonly<Record<MeetingStatus, DailyBriefMeetingStatus>> = {
  Past: 'ended',
  InProgress: 'in-progress',
  Soon: 'soon',
  Future: 'future',
};

/** What belongs to the day: in the evening the next hours reach into tomorrow. */
export function eventsOfToday(events: readonly CalendarEvent[], now: number): CalendarEvent[] {
  return events.filter(({ startTime, endTime }) => {
    const beginsToday = daysSince(new Date(startTime), new Date(now)) === 0;
    return beginsToday || (startTime <= now && now < endTime);
  });
}

export function buildCalendarBriefCard(
  events: readonly CalendarEvent[],
  connectorType: string,
  now = Date.now(),
  /** How far these can be trusted to be all events of today. */
  knowledge: CalendarKnowledge = 'current',
): DailyBriefCard {
  const ordered = events
    .filter(({ title }) => !notMeetings.test(title.trim()))
    .sort((one, other) => one.startTime - other.startTime || one.endTime - other.endTime);
  const timed = ordered.filter(({ allDay }) => !allDay);
  // In a long day those make room that are over.
  const toCome = timed.filter(({ endTime }) => endTime >= now);
  const meetings = timed.length > mostMeetings ? toCome : timed;
  const shown = (timed.length > 0 ? meetings : ordered).slice(0, mostMeetings);
  const meetingMs = busyTimeOfDay(timed, now);
  return {
    id: 'calendar-meetings',
    type: 'calendar-meetings',
    priority: calendarPriority,
    layout: 'list',
    summary: summarize(knowledge, timed.length, meetingMs),
    source: {
      label: getConnectorInfoDisplayName({ connectorName: connectorType }) || connectorType,
      iconKey: connectorType,
    },
    meetings: markConflicts(shown.map((event) => toMeeting(event, now))),
  };
}

/** How long somebody sits in these meetings, in their order by start. Two at once take the time of one. */
function busyTimeOfDay(meetings: readonly CalendarEvent[], now: number): number {
  // Of a night flight only the part that is today.
  let countedUntil = addDays(new Date(now), 0).getTime();
  const nextMidnight = addDays(new Date(now), 1).getTime();
  let busyMs = 0;
  for (const { startTime, endTime } of meetings) {
    const end = Math.min(endTime, nextMidnight);
    busyMs += Math.max(0, end - Math.max(startTime, countedUntil));
    countedUntil = Math.max(countedUntil, end);
  }
  return busyMs;
}

function summarize(knowledge: CalendarKnowledge, count: number, meetingMs: number): string {
  if (knowledge === 'asking') return t('loading');
  // Without a connection, what was known last is better than nothing, but no reason to call the day free.
  if (knowledge === 'failed' && count === 0) return t('control_center_meetings_error');
  return describeCalendarDay(count, meetingMs);
}

export function describeCalendarDay(count: number, meetingMs: number): string {
  if (count === 0) return t('daily_summary_calendar_summary_none');
  const toHalfHours = (hours: number) => Math.round(hours * 2) / 2;
  const inMeetings = toHalfHours(meetingMs / hourMs);
  const { format } = new Intl.NumberFormat(getUiLocale());
  const meetingHours = format(inMeetings);
  const focusHours = format(Math.max(0, toHalfHours(workingDayHours - inMeetings)));
  if (count >= 5 || inMeetings >= 5) {
    return t('daily_summary_calendar_summary_busy', { count, meetingHours, focusHours });
  }
  if (count >= 3) return t('daily_summary_calendar_summary_moderate', { count, focusHours });
  return t('daily_summary_calendar_summary_light', { count, focusHours });
}

function toMeeting(event: CalendarEvent, now: number): DailyBriefMeeting {
  const { uuid: id, title, startTime, endTime, allDay, attendees = [], attendeesCount = 0 } = event;
  return {
    id,
    startTime,
    endTime,
    isAllDay: allDay,
    attendeesCount,
    title: title || t('daily_summary_untitled_document'),
    attendees: attendees.map(({ display_name: displayName, email }) => ({
      ...(displayName && { displayName }),
      ...(email && { email }),
    })),
    ...(event.meetingUrl && { meetingUrl: event.meetingUrl }),
    ...(event.calendarUrl && { calendarUrl: event.calendarUrl }),
    status: statuses[getMeetingStatus(event, now)],
  };
}

function markConflicts(meetings: readonly DailyBriefMeeting[]): DailyBriefMeeting[] {
  // Whole days, such as a birthday, keep nobody from a meeting.
  const isToCome = ({ status, isAllDay }: DailyBriefMeeting) => status !== 'ended' && !isAllDay;
  return meetings.map((meeting) => {
    const hasConflict = meetings.some(
      (other) =>
        other !== meeting &&
        isToCome(other) &&
        other.startTime < meeting.endTime &&
        meeting.startTime < other.endTime,
    );
    return hasConflict && isToCome(meeting) ? { ...meeting, hasConflict } : meeting;
  });
}

/** The user's own calendar knows better than what the assistant says of it. */
export function injectCalendarCard(
  cards: readonly DailyBriefCard[],
  calendarCard: DailyBriefCard | null,
): readonly DailyBriefCard[] {
  const others = cards.filter(({ type }) => type !== 'calendar-meetings');
  if (!calendarCard) return others;
  const place = others.findIndex(({ priority }) => priority > calendarCard.priority);
  return others.toSpliced(place < 0 ? others.length : place, 0, calendarCard);
}
