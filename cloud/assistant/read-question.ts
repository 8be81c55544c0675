import type { SearchHitFilter } from '#api/records/search-hit.ts';
import { TimeZone } from '../calendar/time-zone.ts';
import { type Person, people } from '../workspace/people.ts';
import { type Project, projects } from '../workspace/projects.ts';
import type { Question } from './answer.ts';
import { wordsOf } from './words.ts';

/** What a question in everyday words asks for. */
export interface Wanted {
  /** What it is about, as stems. */
  words: ReadonlySet<string>;
  /** Whose words are asked for: "What did Maya say…?" */
  author?: Person;
  /** Type of the app that is named: "in Slack". */
  app?: string;
  period?: Period;
  /** The one project that the question is about, by its name or because the talk is about it. */
  project?: Project;
  /** "it" and "they": what the last answer was about. */
  topic?: Project;
}

export interface Period {
  /** As people say it: "yesterday". */
  name: string;
  start: number;
  end: number;
}

export function readQuestion(question: Question): Wanted {
  const period = findPeriod(question.text, question.timeZone);
  const app = appNames.find(({ pattern }) => pattern.test(question.text));
  const author = findAuthor(question.text);
  const rest = [period?.pattern, app?.pattern, author?.pattern].reduce<string>(
    (text, pattern) => (pattern ? text.replace(pattern, ' ') : text),
    question.text,
  );
  const words = wordsOf(rest);
  const named = findProject(words);
  const topic = named ? undefined : findTopic(rest, words, question);
  const asksForWhole = words.size === 0 && !/\b(?:how|when|where|who|why)\b/i.test(rest);
  const project = named ?? (asksForWhole ? topic : undefined);
  return {
    words,
    ...(author && { author: author.person }),
    ...(app && { app: app.type }),
    ...(period && { period: period.period }),
    ...(project && { project }),
    ...(topic && { topic }),
  };
}

/** For the search of the workspace. */
export function filtersOf({ author, app, period }: Wanted): SearchHitFilter[] {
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

const appNames: readonly { type: string; pattern: RegExp }[] = [
  { type: 'slack', pattern: /\b(?:(?:in|on|from) )?slack\b/i },
  { type: 'gmail', pattern: /\b(?:(?:in|by|from) )?(?:my )?(?:gmail|e-?mails?|inbox|mails)\b/i },
  { type: 'notion', pattern: /\b(?:(?:in|on|from) )?notion\b/i },
  { type: 'jira', pattern: /\b(?:(?:in|on|from) )?jira\b/i },
  { type: 'googledrive', pattern: /\b(?:(?:in|on|from) )?(?:google )?drive\b/i },
];

/** "What did Maya say", "from Maya", "Maya's messages": a first name is enough. */
function findAuthor(text: string): { person: Person; pattern: RegExp } | undefined {
  const verbs =
    'say|said|write|written|wrote|mention|mentioned|post|posted|tell|told|think|send|sent';
  for (const person of people) {
    const [first = ''] = person.name.split(' ');
    const name = `(?:${person.name}|${first}|${withoutAccents(first)})`;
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
    `\\b(?:(since|on|from) )?(?:(today|yesterday|tomorrow|${weekdays.join('|')})|(this|last|next|my|the) (week|month))\\b`,
    'i',
  );
  const [name, preposition = '', dayName = '', which = '', span = ''] = pattern.exec(text) ?? [];
  if (!name) return undefined;
  const zone = new TimeZone(timeZone);
  const now = Date.now();
  const startOf = (time: number) => zone.at(zone.dayOf(time), 0);
  const today = startOf(now);
  const weekday = new Date(`${zone.dayOf(now)}T00:00:00Z`).getUTCDay();
  const isSince = preposition.toLowerCase() === 'since';
  const between = (
    start: number,
    end: number,
    said = name,
  ): { period: Period; pattern: RegExp } => ({
    period: { name: said.toLowerCase(), start, end: isSince ? now : end },
    pattern,
  });
  if (span) {
    const days = span.toLowerCase() === 'week' ? (weekday + 6) % 7 : new Date(now).getUTCDate() - 1;
    const start = startOf(today - days * day + day / 2);
    const length = span.toLowerCase() === 'week' ? 7 : 30;
    if (/last/i.test(which)) return between(startOf(start - length * day + day / 2), start);
    if (/next/i.test(which)) return between(start + length * day, start + 2 * length * day);
    // On a Monday, the days before are what people mean by their week.
    const known = Math.min(start, startOf(today - 4 * day + day / 2));
    return between(known, start + length * day, `this ${span}`);
  }
  const place = ['yesterday', 'today', 'tomorrow'].indexOf(dayName.toLowerCase());
  const ago = place < 0 ? (weekday - weekdays.indexOf(dayName.toLowerCase()) + 7) % 7 : 1 - place;
  const start = startOf(today - ago * day + day / 2);
  return between(start, start + day);
}

/** A project that is named, and nothing besides. */
function findProject(words: ReadonlySet<string>): Project | undefined {
  const left = [...words].filter((word) => !isGeneral(word));
  if (left.length === 0) return undefined;
  return projects.find(({ name, channel }) => {
    const own = wordsOf(`${name} ${channel.replace('-', ' ')}`);
    return left.every((word) => own.has(word));
  });
}

/** "The status of Atlas" is all of Atlas. */
export function isGeneral(word: string): boolean {
  return generalWords.has(word);
}

const generalWords = wordsOf(
  'status news update progress summary summarize summarise recap overview project',
);

const pronouns =
  /\b(?:it|its|they|them|their|he|she|him|his|her)\b|\b(?:this|that|those|these)[?.!\s]*$|^\s*(?:and|what about|how about|why|who else)\b/i;

/** "What are the risks?" goes on about the same thing. */
const aspects = wordsOf('risk lead decide task step team people date deadline cost reason');

/** The project of what the last answer cited, when the question counts on it. */
function findTopic(
  text: string,
  words: ReadonlySet<string>,
  { history }: Question,
): Project | undefined {
  const isAboutTalk = pronouns.test(text) || [...words].every((word) => aspects.has(word));
  if (!isAboutTalk) return undefined;
  const cited = history.flatMap(({ messageType }) =>
    messageType.case === 'assistantMessage' && messageType.value.cited.length > 0
      ? [messageType.value.cited]
      : [],
  );
  return (cited.at(-1) ?? [])
    .flatMap(({ parent }) => projects.find(({ name }) => name === parent?.displayName) ?? [])
    .at(0);
}

function withoutAccents(text: string): string {
  return text.normalize('NFD').replace(/\p{M}/gu, '');
}
