import { type CalendarEvent, getCalendarEventKey } from './calendar-event.ts';
import { descriptionText } from './event-text.ts';

/** What a brief is made from. Times are milliseconds since the epoch. */
export interface MeetingBriefInput {
  /** `getCalendarEventKey` */
  id: string;
  title: string;
  description: string;
  startTime: number;
  endTime: number;
  /** Both fields are there, empty when the calendar doesn't know them. */
  attendees: { name: string; email: string }[];
}

export function toMeetingBriefInput(event: CalendarEvent): MeetingBriefInput {
  const { title, startTime, endTime, attendees = [] } = event;
  return {
    id: getCalendarEventKey(event),
    title,
    description: descriptionText(event),
    startTime,
    endTime,
    attendees: attendees.map(({ display_name = '', email = '' }) => ({
      name: display_name,
      email,
    })),
  };
}

/** Tells briefs apart that are made from other facts. Calendars don't keep their guests in one order. */
export function meetingFactsKey(input: MeetingBriefInput): string {
  const attendees = input.attendees.map(({ name, email }) => `${email} ${name}`).sort();
  return JSON.stringify({ ...input, attendees });
}

/** The same for briefs that are made to another wish of the user's as well. */
export function meetingBriefRequestKey(event: CalendarEvent, tuningPrompt = ''): string {
  return JSON.stringify([meetingFactsKey(toMeetingBriefInput(event)), tuningPrompt.trim()]);
}
