import { getUiLocale } from '#i18n/i18n.ts';
import type { Meeting } from './meeting.ts';

const wishes = `Tell me, in a few lines each:
- what it is about, where that stands, and what has changed lately
- what I am likely to be asked, with the answers
- what is still open, and whose task it is
- who of the attendees matters most for it, and why

Name your sources. Leave out what you find nothing about, and don't cite the event itself.`;

/** What a chat begins with that gets the user ready. The answer is read there, so it is plain text. */
export function buildMeetingPrepPrompt(meeting: Meeting): string {
  const { title, startTime, attendees = [] } = meeting;
  const description = toPlainText(meeting.description?.content ?? '');
  const date = new Date(startTime).toLocaleDateString([], {
    weekday: 'long',
    month: 'long',
    day: 'numeric',
    year: 'numeric',
  });
  const time = new Date(startTime).toLocaleTimeString([], { hour: 'numeric', minute: '2-digit' });
  const people = attendees.map(nameOf).filter(Boolean);
  return [
    // The chat is called after this line.
    `Prepare me for “${title}”`,
    '',
    wishes,
    ...languageWish(),
    '',
    '## Meeting Information',
    `Title: "${title}"`,
    `Date: ${date}`,
    `Time: ${time}`,
    '',
    // Models like to add people whom they know from elsewhere.
    'Attendees (authoritative allowlist — the complete set of people on this meeting; no one else exists for the purpose of this brief):',
    ...(people.length > 0 ? people : ['the team']).map((person) => `- ${person}`),
    ...(description ? ['', `Description: ${description}`] : []),
  ].join('\n');
}

/** Assistants answer in the language of the question. */
function languageWish(): string[] {
  const [language = 'en'] = getUiLocale().split('-');
  if (language === 'en') return [];
  return [`Answer in ${new Intl.DisplayNames('en', { type: 'language' }).of(language)}.`];
}

function nameOf({ display_name = '', email = '' }: NonNullable<Meeting['attendees']>[number]) {
  const [name, address] = [display_name.trim(), email.trim()];
  return name && address ? `${name} <${address}>` : name || address;
}

/** The user reads it too, as their own question. */
function toPlainText(html: string): string {
  return html
    .replace(/<\/(?:p|li|div|h\d)>|<br\b[^>]*>/gi, '\n')
    .replace(/<\/?(?:p|[uo]l|li|div|h\d|span|a|b|i|u|em|strong)\b[^>]*>/gi, '')
    .trim();
}
