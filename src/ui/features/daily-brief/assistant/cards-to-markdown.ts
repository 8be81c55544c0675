/*
 * Writes a card of the brief as lines of Markdown, and the cards of teammates after it by calling
 * itself. Parts that a card lacks yield nothing or a falsy value, which is filtered out before the
 * lines are joined, so they leave no gaps.
 */
import type { DailyBriefCard } from '../cards/brief-card.ts';

/** A card as the assistant reads it. */
export function dailyBriefToMarkdown(card: DailyBriefCard): string {
  const { title, summary, items = [], meetings = [], metrics = [], people = [] } = card;
  return [
    title && `### ${title}`,
    summary,
    ...items.map((item) => `- ${item.title}${item.subtitle ? ` - ${item.subtitle}` : ''}`),
    ...meetings.map(({ startTime, endTime, isAllDay, title: name, attendeesCount: count }) => {
      // A meeting from 9:05 to 10:00 with three attendees becomes '- 09:05-10:00 Standup (3
      // attendees)'. With a count of 0 the brackets are left out.
      const times = isAllDay ? 'All day:' : `${clockTime(startTime)}-${clockTime(endTime)}`;
      return `- ${times} ${name}${count > 0 ? ` (${count} attendees)` : ''}`;
    }),
    ...metrics.map(
      ({ label, value, change }) => `- ${label}: ${value}${change ? ` (${change})` : ''}`,
    ),
    people.length > 0 && `- People: ${people.map(({ name }) => name).join(', ')}`,
    ...(card.teammateCards ?? []).map(dailyBriefToMarkdown),
  ]
    .filter(Boolean)
    .join('\n');
}

function clockTime(time: number): string {
  // Takes milliseconds since the epoch, and gives the hour in the time zone of the device.
  const date = new Date(time);
  const twoDigits = (value: number) => String(value).padStart(2, '0');
  return `${twoDigits(date.getHours())}:${twoDigits(date.getMinutes())}`;
}
