import { type CalendarEntry, eventsOf } from '../calendar/events.ts';
import type { RequestContext } from '../request-context.ts';
import type { Period } from '../search/query-parts.ts';
import { type Project, projects } from '../workspace/projects.ts';

const twoWeeks = 14 * 24 * 60 * 60_000;

/**
 * The user's last or next meeting about a project, of that title if one is given.
 *
 * @param period in which it is looked for first.
 */
export function findMeeting(
  which: 'last' | 'next',
  { user }: RequestContext,
  timeZone: string | undefined,
  title?: string,
  period?: Period,
): { event: CalendarEntry; project: Project } | undefined {
  const now = Date.now();
  const range =
    which === 'last' ? { start: now - twoWeeks, end: now } : { start: now, end: now + twoWeeks };
  const found = eventsOf(user, { ...range, timeZone }).flatMap((event) => {
    const project = projects.find(({ meeting }) => meeting === event.title);
    // Of others nothing is written.
    return project && (!title || title === event.title) ? { event, project } : [];
  });
  const wanted = found.find(
    ({ event }) => period && event.start >= period.start && event.start < period.end,
  );
  return wanted ?? found.at(which === 'last' ? -1 : 0);
}
