import { getUiLocale } from '#i18n/i18n.ts';
import type { CalendarEvent } from './calendar-event.ts';
import { descriptionText, promptLine, promptText } from './event-text.ts';
import { eventTitle } from './event-title.ts';
import { meetingInformation } from './meeting-prep-prompt.ts';

const wishes = `Tell me, in a few lines each:
- what it is about, where that stands, and what has changed lately
- what I am likely to be asked, with the answers
- what is still open, and whose task it is
- who of the attendees matters most for it, and why

Name your sources. Leave out what you find nothing about, and don't cite the event itself.`;

/** What a chat begins with that gets the user ready. They read it there, as their own question. */
export function buildMeetingQuestion(
  event: Pick<CalendarEvent, 'title' | 'startTime' | 'attendees' | 'description'>,
): string {
  const description = promptText(descriptionText(event));
  return [
    // The chat is called after this line.
    `Prepare me for “${promptLine(eventTitle(event))}”`,
    '',
    wishes,
    ...languageWish(),
    ...meetingInformation(event),
    ...(description ? ['', `Description: ${description}`] : []),
  ].join('\n');
}

/** Assistants answer in the language of the question. */
function languageWish(): string[] {
  const [language = 'en'] = getUiLocale().split('-');
  if (language === 'en') return [];
  return [`Answer in ${new Intl.DisplayNames('en', { type: 'language' }).of(language)}.`];
}
