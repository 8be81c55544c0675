/*
 * Picks out of a typed query the person, the app and the period that it names, and turns them into
 * search filters. findQueryParts looks for each part in the full text, then takes the matched
 * words away one after another; what remains is the rest to search for. The finders hand back a
 * pattern along with the value, since the same pattern serves to remove the words.
 */
import type { SearchHitFilter } from '#api/records/search-hit.ts';
import { capitalize } from '#runtime/text/capitalize.ts';
import { TimeZone } from '../calendar/time-zone.ts';
import { type Person, people } from '../workspace/people.ts';
import { withoutAccents } from '../workspace/spelling.ts';

/** What everyday words say of where to look. */
export interface QueryParts {
  /** Whose words are asked for: "What did Maya say…?" */
  author?: Person;
  /** Type of the app that is named: "in Slack". */
  app?: string;
  period?: Period;
  /** The words that are left to look for. */
  rest: string;
}

export interface Period {
  /** The period as people say it: "yesterday". */
  name: string;
  /**
   * Milliseconds since 1970, as is the end.
   */
  start: number;
  /**
   * For "since" this is the present moment, whatever period is named.
   */
  end: number;
}

/**
 * "pricing from Maya in Slack yesterday" leaves "pricing" and some spaces, as each part found is
 * replaced by one space; understandQuery trims them. If several apps are named, the first in
 * appNames counts, not the first in the text.
 */
export function findQueryParts(text: string, timeZone?: string): QueryParts {
  const period = findPeriod(text, timeZone);
  const app = appNames.find(({ pattern }) => pattern.test(text));
  const author = findAuthor(text);
  const patterns = [period?.pattern, app?.pattern, author?.pattern];
  return {
    ...(author && { author: author.person }),
    ...(app && { app: app.type }),
    ...(period && { period: period.period }),
    rest: patterns.reduce<string>(
      (left, pattern) => (pattern ? left.replace(pattern, ' ') : left),
      text,
    ),
  };
}

/** The parts as filters for the search of the workspace. */
export function filtersOf({ author, app, period }: Omit<QueryParts, 'rest'>): SearchHitFilter[] {
  // Parts that were not found add no filter, so an empty list means that nothing narrows the
  // search.
  const filters: SearchHitFilter['filter'][] = [];
  if (author) filters.push({ '.tag': 'person_filter', email: author.email });
  if (app) filters.push({ '.tag': 'connector_filter', connector_id: app });
  if (period) {
    const [start_datetime, end_datetime] = [period.start, period.end].map((time) =>
      new Date(time).toISOString(),
    );
    filters.push({ '.tag': 'time_range_filter', start_datetime, end_datetime });
  }
  return filters.map((filter) => ({ filter }));
}

/**
 * The preposition belongs to the match, so that "in slack" leaves no stray "in" behind. "Drive"
 * needs a preposition or "google" before it, because alone it is an ordinary word. Without the g
 * flag, test() remembers no position between calls on these shared patterns.
 */
const appNames: readonly { type: string; pattern: RegExp }[] = [
  { type: 'slack', pattern: /\b(?:(?:in|on|from) )?slack\b/i },
  { type: 'gmail', pattern: /\b(?:(?:in|by|from) )?(?:my )?(?:gmail|e-?mails?|inbox|mails)\b/i },
  { type: 'notion', pattern: /\b(?:(?:in|on|from) )?notion\b/i },
  { type: 'jira', pattern: /\b(?:(?:in|on|from) )?jira\b/i },
  { type: 'googledrive', pattern: /\b(?:(?:in|on|from) (?:google )?|google )drive\b/i },
];

/** "What did Maya say", "from Maya", "Maya's messages": a first name is enough. */
function findAuthor(text: string): { person: Person; pattern: RegExp } | undefined {
  const verbs =
    'say|said|write|written|wrote|mention|mentioned|post|posted|tell|told|think|send|sent';
  for (const person of people) {
    // The order of people decides if several are named. A bare name is no author: it needs a word
    // such as "from" before it, or a verb or "'s messages" after it.
    const [first = ''] = person.name.split(' ');
    // The full name comes first among the choices, so that a surname is taken away together with
    // the first name.
    const name = `(?:${person.name}|${first}|${withoutAccents(first)})`;
    // The lookarounds with \p{L} stand in for \b, which takes accented letters for the edge of a
    // word.
    const pattern = new RegExp(
      `(?<!\\p{L})(?:(?:did|does|has|from|by) ${name}(?!\\p{L})(?: (?:${verbs}))?|${name}(?:[’']s (?:messages?|mails?|e-?mails?|notes?)| (?:${verbs})))(?!\\p{L})`,
      'iu',
    );
    if (pattern.test(text)) return { person, pattern };
  }
  return undefined;
}

const day = 24 * 60 * 60_000;
const weekdays = ['sunday', 'monday', 'tuesday', 'wednesday', 'thursday', 'friday', 'saturday'];

function findPeriod(
  text: string,
  timeZone: string | undefined,
): { period: Period; pattern: RegExp } | undefined {
  const pattern = new RegExp(
    `\\b(?:(since|on|from) )?(?:(today|yesterday|(?:the )?day after tomorrow|tomorrow|tonight|this (?:morning|afternoon|evening)|${weekdays.join('|')})|(this|last|next|my|the) (week|month))\\b`,
    'i',
  );
  const [name, preposition = '', dayName = '', which = '', span = ''] = pattern.exec(text) ?? [];
  if (!name) return undefined;
  const zone = new TimeZone(timeZone);
  const now = Date.now();
  // The first moment of the day, in the user's time zone, in which the given time lies.
  const startOf = (time: number) => zone.at(zone.dayOf(time), 0);
  const today = startOf(now);
  // The local date is read as UTC only to get its weekday, so the time zone of the machine plays
  // no part.
  const weekday = new Date(`${zone.dayOf(now)}T00:00:00Z`).getUTCDay();
  const isSince = preposition.toLowerCase() === 'since';
  const between = (
    start: number,
    end: number,
    said = name,
  ): { period: Period; pattern: RegExp } => ({
    period: { name: sayPeriod(said), start, end: isSince ? now : end },
    pattern,
  });
  if (span) {
    const days = span.toLowerCase() === 'week' ? (weekday + 6) % 7 : new Date(now).getUTCDate() - 1;
    // Days are counted from noon: a day with a clock change has 23 or 25 hours, and counting from
    // midnight could land on the day beside the wanted one. For a week, days is the distance to
    // Monday: 0 on Monday, 2 on Wednesday, 6 on Sunday.
    const start = startOf(today - days * day + day / 2);
    const length = span.toLowerCase() === 'week' ? 7 : 30;
    if (/last/i.test(which)) return between(startOf(start - length * day + day / 2), start);
    if (/next/i.test(which)) return between(start + length * day, start + 2 * length * day);
    // On a Monday, the days before are what people mean by their week.
    const known = Math.min(start, startOf(today - 4 * day + day / 2));
    // On a Wednesday, four days back is Saturday, which is earlier than Monday and so begins the
    // period. From Friday on, Monday begins it. "My week" and "the week" are both told back as
    // "this week".
    return between(known, start + length * day, `this ${span}`);
  }
  const isPartOfToday = /^(?:tonight|this )/i.test(dayName);
  const said = isPartOfToday ? 'today' : dayName.toLowerCase().replace(/^the /, '');
  // The place gives the distance: yesterday is 1 day ago, tomorrow -1, the day after it -2. A
  // weekday means its latest occurrence, today included: on a Wednesday, "Friday" is (3 - 5 + 7) %
  // 7 = 5 days ago.
  const place = ['yesterday', 'today', 'tomorrow', 'day after tomorrow'].indexOf(said);
  const ago = place < 0 ? (weekday - weekdays.indexOf(said) + 7) % 7 : 1 - place;
  const start = startOf(today - ago * day + day / 2);
  return between(start, start + day, isPartOfToday ? said : name);
}

/** Days have capital letters in the middle of a sentence, too. */
function sayPeriod(name: string): string {
  // "since monday" becomes "since Monday", while "today" and "yesterday" stay small. "day after
  // tomorrow" does too, as the pattern wants letters before "day".
  return name.toLowerCase().replace(/\b(?!to|yester)\w+day\b/, (day) => capitalize(day));
}
