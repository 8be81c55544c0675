/*
 * Tells what is new in the user's projects: the busiest channel, changed documents, a summary of
 * the latest one, and recorded meetings. Items come from ownItems, are filtered by kind and mostly
 * by age, and become lines with a source through tellItem and answerWith. An empty selection thus
 * ends as undefined instead of an answer. Other answers about work share isDocument and
 * listDocuments, so a change to either shows there as well.
 */
import type { RequestContext } from '../../request-context.ts';
import type { Period } from '../../search/query-parts.ts';
import type { WorkspaceItem } from '../../workspace/generate-items.ts';
import type { Answer, Question } from '../answer.ts';
import { toDocumentInfo } from '../given-documents.ts';
import { summarize } from '../skills/summarize.ts';
import { tellDay } from '../tell-time.ts';
import { answerWith, ownItems, tellItem } from './answer-with.ts';

const week = 7 * 24 * 60 * 60_000;
const mostDocuments = 6;
const mostRecordings = 3;

/**
 * A file without a MIME type counts as a document, because the empty default matches none of the
 * excluded media types.
 */
export const isDocument = ({ kind, mimeType = '' }: WorkspaceItem) =>
  kind === 'document' ||
  kind === 'presentation' ||
  (kind === 'file' && !/^(?:image|audio|video)\//.test(mimeType));

/** What was written in the channel that has had the most messages of this week. */
export function tellBusiestDiscussion(
  { timeZone }: Question,
  context: RequestContext,
): Answer | undefined {
  const messages = lately(context).filter(({ kind }) => kind === 'message');
  // Messages without a channel form a group of their own under the empty name. The sort is stable,
  // so among channels with equally many messages the one met first in ownItems wins.
  const [busiest] = [...Map.groupBy(messages, ({ channel = '' }) => channel)].sort(
    ([, one], [, other]) => other.length - one.length,
  );
  if (!busiest) return undefined;
  const [channel, written] = busiest;
  const told = written.map((message) => {
    const who = `${message.author.name}, ${tellDay(message.updatedAt, timeZone)}`;
    return tellItem(message, `${message.body} (${who})`, context);
  });
  return answerWith(`Most was written in #${channel} lately:`, told, [
    `What was decided about ${written[0]?.project}?`,
    `Who leads ${written[0]?.project}?`,
  ]);
}

export function tellChangedDocuments(
  question: Question,
  context: RequestContext,
): Answer | undefined {
  const found = lately(context).filter(isDocument);
  return listDocuments('These documents have changed lately:', found, question, context);
}

/**
 * Both ends of the period are included, but it is checked within the last seven days: for a period
 * that ended ten days ago this is false.
 */
export function hasChangedDocuments({ start, end }: Period, context: RequestContext): boolean {
  return lately(context).some(
    (item) => isDocument(item) && item.updatedAt >= start && item.updatedAt <= end,
  );
}

/** The newest that fit, by their titles. */
export function listDocuments(
  opening: string,
  found: readonly WorkspaceItem[],
  { timeZone }: Question,
  context: RequestContext,
): Answer | undefined {
  // A sorted copy, since the list belongs to the caller and is read-only here.
  const newest = found.toSorted((one, other) => other.updatedAt - one.updatedAt);
  const told = newest.slice(0, mostDocuments).map((item) => {
    const who = `${item.author.name}, ${tellDay(item.updatedAt, timeZone)}`;
    // Many files are called "Summary.pdf".
    const isNamed = item.title.includes(item.project) || item.kind === 'document';
    // A file “Summary.pdf” of a project “Harbor” is shown as “Harbor: Summary.pdf”, while a title
    // that has the project's name in it stays as it is.
    const title = isNamed ? item.title : `${item.project}: ${item.title}`;
    return tellItem(item, `**${title}** (${who})`, context);
  });
  const first = newest[0]?.project;
  return answerWith(opening, told, first ? [`What is new in ${first}?`] : []);
}

/** The key points of the document that somebody has written last. */
export function summarizeLatestDocument(
  question: Question,
  context: RequestContext,
): Answer | undefined {
  // No limit of a week here: the latest document counts, however old it is. Sorting in place does
  // no harm, as filter() has made a new array.
  const [latest] = ownItems(context)
    .filter(isDocument)
    .sort((one, other) => other.updatedAt - one.updatedAt);
  if (!latest) return undefined;
  const attachments = [toDocumentInfo(latest, context)];
  // The question is rewritten as if the user had attached this document and asked for its summary.
  // Its other fields, such as the time zone, stay as they were.
  const summary = summarize(
    { ...question, text: 'Summarize it', message: { ...question.message, attachments } },
    context,
  );
  if (!summary) return undefined;
  const changed = `The latest document is “${latest.title}”, changed ${tellDay(latest.updatedAt, question.timeZone)}:`;
  return { ...summary, text: `${changed}\n\n${summary.text}` };
}

/** What was said in the meetings that were recorded. */
export function tellRecordings(
  { timeZone }: Question,
  context: RequestContext,
): Answer | undefined {
  const told = ownItems(context)
    .filter(({ kind }) => kind === 'recording')
    .sort((one, other) => other.updatedAt - one.updatedAt)
    .slice(0, mostRecordings)
    .flatMap((recording) => {
      const { transcript = [], title, updatedAt } = recording;
      // Meetings begin with a greeting.
      const said = transcript.slice(1, 3).map(({ text }) => text);
      // “Weekly call.mp4” is told as “Weekly call”.
      const name = title.replace(/\.\w+$/, '');
      const text = `**${name}**: ${said.join(' ')} (${recording.project}, ${tellDay(updatedAt, timeZone)})`;
      return said.length > 0 ? [tellItem(recording, text, context)] : [];
    });
  return answerWith('This was said in the last meetings that were recorded:', told, [
    'What was decided in my last meeting?',
    'When is my next meeting?',
  ]);
}

/**
 * The last seven days up to this moment, not a calendar week.
 */
function lately(context: RequestContext): WorkspaceItem[] {
  return ownItems(context).filter(({ updatedAt }) => updatedAt > Date.now() - week);
}
