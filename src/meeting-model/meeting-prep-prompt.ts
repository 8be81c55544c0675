import type { CalendarEvent } from './calendar-event.ts';
import { nameWithAddress, promptLine, promptText } from './event-text.ts';
import { type MeetingBriefInput, toMeetingBriefInput } from './meeting-brief-input.ts';
import { meetingPrepInstructions } from './meeting-prep-instructions.ts';

/** `buildMeetingPrepPrompt` for an event of the calendar. */
export function buildEventPrepPrompt(event: CalendarEvent, tuningPrompt?: string): string {
  return buildMeetingPrepPrompt(toMeetingBriefInput(event), tuningPrompt);
}

/**
 * Asks for a brief that code can read (`parseMeetingBrief`).
 *
 * @param tuningPrompt What the user wants otherwise than others.
 */
export function buildMeetingPrepPrompt(input: MeetingBriefInput, tuningPrompt = ''): string {
  const { title, startTime, attendees, description } = input;
  const wish = tuningPrompt.trim();
  const people = attendees.map(({ name, email }) => ({ display_name: name, email }));
  return [
    meetingPrepInstructions,
    ...meetingInformation({ title, startTime, attendees: people }),
    '',
    ...(description.trim() ? [`Description: ${promptText(description)}`] : []),
    ...(wish
      ? ['', '## User Instructions (OVERRIDE — take precedence over earlier guidance)', wish]
      : []),
  ].join('\n');
}

/** Which meeting it is, when, and with whom. */
export function meetingInformation({
  title,
  startTime,
  attendees = [],
}: Pick<CalendarEvent, 'title' | 'startTime' | 'attendees'>): string[] {
  const date = new Date(startTime).toLocaleDateString([], {
    weekday: 'long',
    month: 'long',
    day: 'numeric',
    year: 'numeric',
  });
  const time = new Date(startTime).toLocaleTimeString([], { hour: 'numeric', minute: '2-digit' });
  const people = attendees.map(nameWithAddress).filter(Boolean);
  return [
    '',
    '## Meeting Information',
    `Title: "${promptLine(title)}"`,
    `Date: ${date}`,
    `Time: ${time}`,
    '',
    // Models like to add people whom they know from elsewhere.
    'Attendees (authoritative allowlist — the complete set of people on this meeting; no one else exists for the purpose of this brief):',
    ...(people.length > 0 ? people : ['the team']).map((person) => `- ${person}`),
  ];
}
