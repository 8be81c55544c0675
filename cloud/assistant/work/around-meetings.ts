/*
 * Answers questions about the user's meetings: what to prepare, what is open or decided, which
 * documents belong to one and who will be there. Most answers run through tellMeeting, which finds
 * a meeting with its project, turns the project's material into headed sections and numbers the
 * sources; its callers choose the sections and the opening. The answers about documents and people
 * go their own way, through listDocuments and straight from the calendar. Undefined means that
 * there is nothing to tell. None of these functions asks hasCalendar itself, so that check and
 * noCalendar are for the caller.
 */
import { Connections, calendarTypes } from '../../apps/connections.ts';
import { type CalendarEntry, eventsOf } from '../../calendar/events.ts';
import { TimeZone } from '../../calendar/time-zone.ts';
import type { RequestContext } from '../../request-context.ts';
import { findQueryParts } from '../../search/query-parts.ts';
import { projectsWith } from '../../workspace/projects.ts';
import type { Answer, Question } from '../answer.ts';
import { findDate, toCome } from '../find-date.ts';
import { findMeeting } from '../find-meeting.ts';
import { cite, type Passage } from '../find-passages.ts';
import { itemsOf, type Material, materialOf } from '../project-material.ts';
import { tellDay, tellHour } from '../tell-time.ts';
import { isDocument, listDocuments } from './tell-recent.ts';

const day = 24 * 60 * 60_000;
/**
 * How many people tellPeople lists by name; the rest are given as a number.
 */
const mostPeople = 8;

export const noCalendar: Answer = {
  text: 'Your calendar isn’t connected. Connect it, and I can tell you.',
  isRefusal: true,
  missingApps: calendarTypes,
};

export function hasCalendar(context: RequestContext): boolean {
  return new Connections(context).calendarType() !== undefined;
}

/**
 * A heading and what stands below it. The passages may be empty: tellMeeting then drops the
 * heading too.
 */
type Section = readonly [title: string, passages: readonly Passage[]];

/** What to know before the next meeting that something is written about, or before the one of that title. */
export function prepareMeeting(
  question: Question,
  context: RequestContext,
  title?: string,
): Answer | undefined {
  return tellMeeting('next', question, context, {
    title,
    opening: '{title}, {when}',
    // The order here is the order in the answer. The goal may be missing, so it becomes a list of
    // one or none, like the other sections. News and tasks are cut to keep the answer short, while
    // risks are told in full.
    sections: ({ goal, news, risks, tasks }) => [
      ['What it is about', goal ? [goal] : []],
      ['New since the last time', news.slice(0, 2)],
      ['To talk about', risks],
      ['Still open', tasks.slice(0, 3)],
    ],
  });
}

export function suggestAgenda(question: Question, context: RequestContext): Answer | undefined {
  return tellMeeting('next', question, context, {
    opening: 'This could be the agenda of “{title}”, {when}:',
    sections: ({ news, risks, tasks }) => [
      ['New since the last time', news.slice(0, 2)],
      ['To talk about', risks],
      ['Who does what', tasks.slice(0, 3)],
    ],
  });
}

/**
 * Looks back at the last meeting, so here the tasks are told in full and come first, unlike in the
 * agenda, where they are cut to three and come last.
 */
export function tellOpenPoints(question: Question, context: RequestContext): Answer | undefined {
  return tellMeeting('last', question, context, {
    opening: 'This is still open from “{title}”, {when}:',
    sections: ({ risks, tasks }) => [
      ['Still open', tasks],
      ['To talk about', risks],
    ],
  });
}

export function tellResults(question: Question, context: RequestContext): Answer | undefined {
  return tellMeeting('last', question, context, {
    opening: 'This came out of “{title}”, {when}:',
    sections: ({ decisions, tasks }) => [
      ['Decided', decisions],
      ['Still open', tasks.slice(0, 3)],
    ],
  });
}

/**
 * What sets one answer about a meeting apart from another. Without a title, the choice of the
 * meeting rests on the question's time and on which one is asked for.
 */
interface MeetingAnswer {
  title?: string | undefined;
  /** With places for the title of the meeting and its time. */
  opening: string;
  sections(material: Material): readonly Section[];
}

function tellMeeting(
  which: 'last' | 'next',
  { text, timeZone }: Question,
  context: RequestContext,
  { title, opening, sections }: MeetingAnswer,
): Answer | undefined {
  // A looser period, such as one that findQueryParts reads from the text, counts just for coming
  // meetings. For the last meeting it stays undefined, and a date found by findDate is the sole
  // limit.
  const named = which === 'next' ? findQueryParts(text, timeZone).period : undefined;
  // A certain day goes before a looser period, which toCome relates to the present moment.
  const period = findDate(text, timeZone)?.day ?? (named && toCome(named, Date.now()));
  const found = findMeeting(which, context, timeZone, title, period);
  if (!found) return undefined;
  const { event, project } = found;
  // Empty sections go before anything is cited, so no heading stands alone. If none is left, there
  // is no answer, rather than an opening with nothing below it.
  const parts = sections(materialOf(project, context)).filter(([, told]) => told.length > 0);
  if (parts.length === 0) return undefined;
  // One numbering for all sections together: the number behind a line must point into the same
  // cited list, whichever heading the line is under.
  const { cited, indexOf } = cite(parts.flatMap(([, passages]) => passages));
  // Each section becomes two blocks, its heading and its list, which the join below sets apart
  // with blank lines.
  const told = parts.flatMap(([heading, passages]) => [
    `**${heading}**`,
    passages.map((one) => `- ${one.text} [${indexOf(one)}]`).join('\n'),
  ]);
  // The replacements are functions because in a plain string, signs like $& in a meeting's title
  // would be read as patterns by replace().
  const first = opening
    .replace('{title}', () => event.title)
    .replace('{when}', () => tellTime(event, timeZone));
  return {
    text: [first, ...told].join('\n\n'),
    cited,
    followUps: [`Who leads ${project.name}?`, `Write an e-mail about ${project.name}`],
  };
}

/** What belongs to the next meeting that something is written about. */
export function tellDocuments(question: Question, context: RequestContext): Answer | undefined {
  // Takes neither title nor date from the question, so this is the next meeting whatever else the
  // text says.
  const found = findMeeting('next', context, question.timeZone);
  if (!found) return undefined;
  const { event, project } = found;
  const items = itemsOf(project, context);
  const written = items.filter(({ kind }) => ['document', 'presentation'].includes(kind));
  // Whoever hasn't connected the apps for documents still has the files of the team's folder.
  const documents = written.length > 0 ? written : items.filter(isDocument);
  const when = tellTime(event, question.timeZone);
  const opening = `These documents belong to your next meeting, “${event.title}”, ${when}:`;
  const answer = listDocuments(opening, documents, question, context);
  // The follow-up that listDocuments suggests gives way to one about the meeting. Without
  // documents, its undefined is passed on.
  return answer && { ...answer, followUps: ['Prepare me for my next meeting'] };
}

/** Whom the user meets today, or on the next day with meetings, and what they do. */
export function tellPeople({ timeZone }: Question, context: RequestContext): Answer | undefined {
  const now = Date.now();
  const zone = new TimeZone(timeZone);
  // Looks seven days ahead. A meeting that is under way still counts, since eventsOf keeps what
  // ends after the start of the range. Focus time and the like have no guests and drop out.
  const meetings = eventsOf(context.user, { start: now, end: now + 7 * day, timeZone }).filter(
    ({ isAllDay, guests }) => !isAllDay && guests.length > 0,
  );
  // The events come sorted by their start, so the first is the earliest, and its day in the user's
  // time zone is the one told about.
  const [first] = meetings;
  if (!first) return undefined;
  const next = zone.dayOf(first.start);
  // The guests of a meeting include the user, who is taken out by e-mail address.
  const guests = meetings
    .filter(({ start }) => zone.dayOf(start) === next)
    .flatMap((meeting) => meeting.guests)
    .filter(({ email }) => email !== context.user.email);
  // Whom they meet first comes first.
  const met = [...new Set(guests)];
  const lines = met.slice(0, mostPeople).map(({ name, jobTitle }) => {
    const work = projectsWith(name).map((project) => project.name);
    return `- **${name}**, ${jobTitle}${work.length > 0 ? `: ${work.join(', ')}` : ''}`;
  });
  const when = tellDay(first.start, timeZone);
  const opening =
    when === 'today'
      ? 'These people are in your meetings today:'
      : `You have no more meetings today. These people are in your next ones, ${when}:`;
  // With 11 people met, 8 are listed and the answer ends with “And 3 more.”
  const left = met.length - lines.length;
  return {
    text: [opening, lines.join('\n'), ...(left > 0 ? [`And ${left} more.`] : [])].join('\n\n'),
    followUps: [
      'Which documents are related to my next meeting?',
      'Prepare me for my next meeting',
    ],
  };
}

export function tellTime({ start }: CalendarEntry, timeZone: string | undefined): string {
  return `${tellDay(start, timeZone)} at ${tellHour(start, timeZone)}`;
}
