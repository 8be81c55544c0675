/*
 * Turns an unknown value, such as the parsed JSON of a model's answer, into a brief whose fields
 * have the types they claim. Each list is first reduced to its records, then each record is read
 * by a small function that rejects it or drops its bad fields, and only then is the list cut to
 * its limit. Sources take the same way wherever they occur, and their addresses pass one common
 * check. A brief that has nothing to tell at the end is given up as a whole, so callers have one
 * undefined to handle.
 */
import type { SearchResult } from '#api/search-result.ts';
import { isRecord } from '#mesh/is-record.ts';

/** What the user should know before a meeting. */
export interface MeetingBrief {
  /**
   * May be empty, and doesn't count when it is decided whether the brief says anything.
   */
  title: string;
  /** One sentence. */
  background: string;
  predictedQuestions: PredictedQuestion[];
  /** Found by a search of its own, not by the assistant. */
  relatedDocs: SearchResult[];
  /** A paragraph. */
  backgroundFull: string;
  /**
   * Undefined instead of an empty list when no source is left.
   */
  backgroundSources?: MeetingBriefSource[] | undefined;
  actionItems: MeetingActionItem[];
  keyAttendees: KeyAttendee[];
}

/**
 * From `parseBriefSources` both texts are filled: the address is https without a fragment, and the
 * title is trimmed.
 */
export interface MeetingBriefSource {
  url: string;
  title: string;
  /** The name of the app that it comes from. */
  connectorLabel?: string | undefined;
}

/**
 * The two fields are read independently of each other, so an item can have both, one or neither.
 */
interface Sourced {
  sources?: MeetingBriefSource[] | undefined;
  /** The single address that older answers have. */
  sourceUrl?: string | undefined;
}

export interface PredictedQuestion extends Sourced {
  question: string;
  answer: string;
}

export interface MeetingActionItem extends Sourced {
  text: string;
  owner?: string | undefined;
  status?: ActionItemStatus | undefined;
  /**
   * Zero or more; a negative number or another type is read as undefined.
   */
  inactiveDays?: number | undefined;
}

/**
 * One list for the type and for the check at run time. The prompt names the same words in its
 * output format, so a new status has to be added there too; one that isn't listed here, such as
 * "done", is read as undefined.
 */
const actionItemStatuses = ['open', 'overdue', 'inactive', 'blocked', 'unknown'] as const;
export type ActionItemStatus = (typeof actionItemStatuses)[number];

export interface KeyAttendee {
  name: string;
  email: string;
  role?: string;
}

/**
 * The prompt asks for the same numbers, so change both together. The limits apply after unusable
 * entries are gone: of one bad source followed by three good ones, the first two good ones are
 * kept.
 */
const most = { predictedQuestions: 3, actionItems: 3, keyAttendees: 5, sources: 2 };

/** What a model has written, as far as it can be used. Undefined when nothing of it says anything. */
export function parseMeetingBrief(value: unknown): MeetingBrief | undefined {
  if (!isRecord(value)) return undefined;
  // A reader that returns undefined adds nothing to its list, because `?? []` gives `flatMap` an
  // empty array to spread. The related documents start empty even if the answer has a field of
  // that name; whoever runs the search fills them in.
  const brief: MeetingBrief = {
    title: textOf(value.title),
    background: textOf(value.background),
    predictedQuestions: listOf(value.predictedQuestions)
      .flatMap((item) => readQuestion(item) ?? [])
      .slice(0, most.predictedQuestions),
    relatedDocs: [],
    backgroundFull: textOf(value.backgroundFull),
    backgroundSources: parseBriefSources(value.backgroundSources),
    actionItems: listOf(value.actionItems)
      .flatMap((item) => readActionItem(item) ?? [])
      .slice(0, most.actionItems),
    keyAttendees: listOf(value.keyAttendees).filter(isAttendee).slice(0, most.keyAttendees),
  };
  const { backgroundFull, background, predictedQuestions, actionItems, keyAttendees } = brief;
  // The two texts are joined before trimming, so blanks in either don't count. One question,
  // action item or attendee is enough without any text. Title and sources alone aren't.
  const saysSomething =
    (backgroundFull + background).trim() !== '' ||
    predictedQuestions.length + actionItems.length + keyAttendees.length > 0;
  return saysSomething ? brief : undefined;
}

/** Undefined when no source can be opened. */
export function parseBriefSources(value: unknown): MeetingBriefSource[] | undefined {
  // A source needs both an address that passes and a title to show for it; a missing label is no
  // reason to drop it.
  const sources = listOf(value).flatMap(({ url, title, connectorLabel }) => {
    const address = sanitizeBriefSourceUrl(url);
    const name = textOf(title).trim();
    if (!address || !name) return [];
    return { url: address, title: name, connectorLabel: optionalText(connectorLabel) };
  });
  return sources.length > 0 ? sources.slice(0, most.sources) : undefined;
}

/** Models invent addresses: only those count that may lead somewhere, and nowhere but to a web page. */
export function sanitizeBriefSourceUrl(value: unknown): string | undefined {
  // Anything but a string becomes an empty one, which the check of length then refuses.
  const text = textOf(value).trim();
  if (text.length < 12 || /placeholder/i.test(text)) return undefined;
  // `URL.parse` gives null for what it can't read, where the constructor would throw. Null has no
  // protocol, so the next line refuses it as well.
  const url = URL.parse(text);
  if (url?.protocol !== 'https:') return undefined;
  const host = url.hostname.toLowerCase();
  // The dot keeps the match to real subdomains: "docs.example.com" is refused, "myexample.com"
  // isn't.
  if (!host || host === 'example.com' || host.endsWith('.example.com')) return undefined;
  // An empty hash removes the "#" too, so ".../a#page=2" comes back as ".../a".
  url.hash = '';
  return url.href;
}

/**
 * Both texts are required, since a question without its answer is no help to the user. They are
 * kept as written, without trimming.
 */
function readQuestion(item: Record<string, unknown>): PredictedQuestion | undefined {
  const { question, answer } = item;
  if (typeof question !== 'string' || typeof answer !== 'string') return undefined;
  return { question, answer, ...readSources(item) };
}

/**
 * Only the text is required. Owner, status and days are each read as undefined when they don't
 * fit, and the item stays.
 */
function readActionItem(item: Record<string, unknown>): MeetingActionItem | undefined {
  const { text, owner, status, inactiveDays } = item;
  if (typeof text !== 'string') return undefined;
  return {
    text,
    owner: optionalText(owner),
    status: actionItemStatuses.find((known) => known === status),
    inactiveDays: typeof inactiveDays === 'number' && inactiveDays >= 0 ? inactiveDays : undefined,
    ...readSources(item),
  };
}

function readSources({ sources, sourceUrl }: Record<string, unknown>): Sourced {
  return { sources: parseBriefSources(sources), sourceUrl: sanitizeBriefSourceUrl(sourceUrl) };
}

/**
 * Works as a filter, so the record itself goes into the brief, with whatever other fields it has,
 * while questions and action items are built anew. A role may be missing, but any other type, null
 * included, costs the whole entry.
 */
function isAttendee(item: Record<string, unknown>): item is Record<string, unknown> & KeyAttendee {
  const { name, email, role } = item;
  const hasRole = role === undefined || typeof role === 'string';
  return typeof name === 'string' && typeof email === 'string' && hasRole;
}

/**
 * What isn't an array counts as an empty list, so the readers can take the fields of each entry
 * apart without checking it first.
 */
function listOf(value: unknown): Record<string, unknown>[] {
  return Array.isArray(value) ? value.filter(isRecord) : [];
}

/**
 * Nothing is converted: the number 7 gives undefined here and an empty string in `textOf`, never
 * "7".
 */
function optionalText(value: unknown): string | undefined {
  return typeof value === 'string' ? value : undefined;
}

function textOf(value: unknown): string {
  return optionalText(value) ?? '';
}
