import { create } from '@bufbuild/protobuf';
import {
  CitationInfoSchema,
  type DocumentInfo,
  DocumentInfoSchema,
} from '#schemas/conversation.ts';
import { fromTaggedJson } from '#schemas/tagged-json.ts';
import { Connections } from '../apps/connections.ts';
import { CloudFiles } from '../files/cloud-files.ts';
import type { RequestContext } from '../request-context.ts';
import { filtersOf } from '../search/query-parts.ts';
import { toHit } from '../search/search-hit.ts';
import { StackDesk } from '../stacks/stack-desk.ts';
import type { WorkspaceItem } from '../workspace/generate-items.ts';
import { Workspace } from '../workspace/workspace.ts';
import type { Question } from './answer.ts';
import { readQuestion, type Wanted } from './read-question.ts';
import { readRows } from './read-rows.ts';
import { speaksOf, stemOf, tellingWords, wordsOf } from './words.ts';

export interface Passage {
  document: DocumentInfo;
  text: string;
  /** What stands above it in the document. */
  heading?: string;
  /** Where in a recording it is said, in seconds. */
  spokenAt?: number;
  isRow?: boolean;
}

export interface Findings {
  wanted: Wanted;
  /** The best first. */
  passages: Passage[];
  /** What was looked for in place of misspelled words. */
  corrected?: string;
}

const mostDocuments = 40;

/**
 * The passages that fit the question best. The user asks about what is attached, if anything is, or
 * about what is in their stack; otherwise about everything that they can find.
 */
export function investigate(question: Question, context: RequestContext, most = 4): Findings {
  const parts = question.text.split(severalQuestions);
  if (parts.length === 1) return investigateOne(question, context, most);
  const findings = parts.map((text) => {
    return investigateOne({ ...question, text }, context, Math.ceil(most / parts.length));
  });
  const [first] = findings;
  return {
    wanted: first?.wanted ?? readQuestion(question),
    passages: findings.flatMap(({ passages }) => passages),
  };
}

/** Between "How long does it last" and "what does it cost?" */
const severalQuestions = /(?:\?\s+|[,;]?\s+and\s+)(?=(?:who|what|when|where|why|how)\s+\S+\s+\S)/i;

function investigateOne(question: Question, context: RequestContext, most: number): Findings {
  const asked = readQuestion(question);
  const given = givenDocuments(question, context);
  if (given) {
    const passages = given.flatMap((document) => passagesOf(document, context));
    return { wanted: asked, passages: rank(passages, asked, question.text, true).slice(0, most) };
  }
  const corrected = correctSpelling(question.text, asked, context);
  const wanted = corrected ? { ...asked, words: wordsOf(corrected) } : asked;
  const passages = search(wanted, context).flatMap((item) =>
    silentKinds.has(item.kind) || item.mimeType?.startsWith('image/')
      ? []
      : passagesOf(toDocumentInfo(item, context), context),
  );
  return {
    wanted,
    passages: rank(passages, wanted, question.text, false).slice(0, most),
    ...(corrected && { corrected }),
  };
}

export function findPassages(question: Question, context: RequestContext, most = 4): Passage[] {
  return investigate(question, context, most).passages;
}

/** With the numbers by which the text refers to them. */
export function cite(passages: readonly Passage[]): {
  cited: DocumentInfo[];
  indexOf(passage: Passage): string;
} {
  const documents = [
    ...new Map(passages.map(({ document }) => [keyOf(document), document])).values(),
  ];
  const keys = documents.map(keyOf);
  const indexOf = ({ document }: Passage) => String(keys.indexOf(keyOf(document)) + 1);
  const cited = documents.map((document, place) => {
    const spoken = passages.find(
      (one) => keyOf(one.document) === keyOf(document) && one.spokenAt !== undefined,
    );
    const index = String(place + 1);
    const value = { citedTimestampSeconds: spoken?.spokenAt, highlightedTranscript: spoken?.text };
    const media = { case: 'media' as const, value };
    const info = create(CitationInfoSchema, { citationId: index, citationType: media });
    return create(DocumentInfoSchema, {
      ...document,
      index,
      citationType: 'inline',
      citationInfos: spoken ? [info] : [],
    });
  });
  return { cited, indexOf };
}

/** Files of the user's machine have no address. */
function keyOf({ uuid, url, title }: DocumentInfo): string {
  return uuid || url || title;
}

export function toDocumentInfo(item: WorkspaceItem, context: RequestContext): DocumentInfo {
  const hit = toHit(item, context);
  const { connector_info: app } = hit;
  return fromTaggedJson(DocumentInfoSchema, {
    ...hit,
    last_updated_ms: item.updatedAt,
    third_party_id: item.id,
    is_summarizable: true,
    is_answerable: true,
    retrieval_source: 'search',
    connector_info: app,
  });
}

/** Undefined when the user has chosen none. */
export function givenDocuments(
  { message }: Question,
  context: RequestContext,
): readonly DocumentInfo[] | undefined {
  if (message.attachments.length > 0) {
    return message.attachments.flatMap((attachment) => completeDocument(attachment, context));
  }
  if (!message.stackIdScope) return undefined;
  const workspace = new Workspace(context.store);
  const desk = new StackDesk(context);
  return desk
    .items(desk.open(message.stackIdScope, 'read'))
    .list()
    .map(({ url = '', metadata_title: title }) => {
      const known = workspace.findByUrl(url);
      return known ? toDocumentInfo(known, context) : create(DocumentInfoSchema, { url, title });
    });
}

/** Of some, the client knows no more than the id or the address. A folder stands for what is in it. */
function completeDocument(attachment: DocumentInfo, context: RequestContext): DocumentInfo[] {
  const { uuid, url, body, documentContent, inclusionType } = attachment;
  const workspace = new Workspace(context.store);
  const files = new CloudFiles(context.store);
  const known =
    workspace.find(uuid) ??
    workspace.findByUrl(url) ??
    (uuid.startsWith('id:')
      ? workspace.findByPath(files.find(uuid)?.path_display ?? '')
      : undefined);
  if (known?.kind === 'folder' && known.path) {
    const folders = [known.path];
    return workspace
      .list({ folders, limit: mostDocuments })
      .map((item) => ({ ...toDocumentInfo(item, context), inclusionType }));
  }
  if (!known || body || documentContent) return [attachment];
  return [{ ...toDocumentInfo(known, context), inclusionType }];
}

function search(wanted: Wanted, context: RequestContext): WorkspaceItem[] {
  const workspace = new Workspace(context.store);
  const apps = new Connections(context).searchableTypes();
  const options = { apps, filters: filtersOf(wanted), limit: mostDocuments };
  const find = (query: string) => workspace.search(query, options).map(({ item }) => item);
  if (wanted.topic) {
    const { name } = wanted.topic;
    return find(name).filter(({ project }) => project === name);
  }
  const isFiltered = options.filters.length > 0;
  return wanted.words.size > 0 || isFiltered ? find([...wanted.words].join(' ')) : [];
}

/** They have no text of their own, or only what stands elsewhere. */
const silentKinds: ReadonlySet<WorkspaceItem['kind']> = new Set([
  ...(['channel', 'event', 'folder', 'link'] as const),
]);

/** The words of the question as they were meant; undefined when all of them are known. */
function correctSpelling(
  text: string,
  { words }: Wanted,
  { store }: RequestContext,
): string | undefined {
  const workspace = new Workspace(store);
  const asked = tellingWords(text).filter((word) => words.has(stemOf(word)));
  const meant = asked.map((word) => {
    const known = workspace.knows(stemOf(word)) ? undefined : workspace.correct(word);
    return known && stemOf(known) !== stemOf(word) ? known : word;
  });
  return meant.some((word, place) => word !== asked[place]) ? meant.join(' ') : undefined;
}

function passagesOf(document: DocumentInfo, context: RequestContext): Passage[] {
  const texts = (document.documentContent?.pages ?? []).flatMap(({ items }) =>
    items.flatMap(({ content }) => (content.case === 'text' ? content.value : [])),
  );
  const { transcript = [], mimeType } = new Workspace(context.store).find(document.uuid) ?? {};
  // Of pictures it is no more than their name.
  if (mimeType?.startsWith('image/')) return [];
  return [
    // Uploads bring their text twice: as a whole, and by pages.
    ...(texts.length > 0 ? texts : [document.body]).flatMap((text) => {
      return readRows(text) ?? readSentences(text);
    }),
    ...transcript.map(({ start, text }) => ({ text, spokenAt: start })),
  ].map((passage) => ({ document, ...passage }));
}

function readSentences(text: string): Omit<Passage, 'document'>[] {
  let heading: string | undefined;
  return text.split('\n').flatMap((line) => {
    const [, title] = /^#+\s+(.+)$/.exec(line) ?? [];
    if (title) heading = title;
    if (title || !line.trim()) return [];
    const sentences = line.replace(/^[-*>\s]+/, '').split(/(?<=[.!?])\s+/);
    // Greetings, lists of names and questions of others say nothing.
    const telling = sentences.filter((one) => / \p{Ll}/u.test(one) && !/[,?]$/.test(one));
    return telling.map((one) => ({ text: one.trim(), ...(heading && { heading }) }));
  });
}

/** Those that speak of most of what is wanted. Rare words weigh more. */
function rank(
  passages: readonly Passage[],
  { words, topic }: Wanted,
  question: string,
  isGiven: boolean,
): Passage[] {
  const candidates = passages.map((passage) => {
    const { text, heading = '', document } = passage;
    const title = `${document.title} ${document.parent?.displayName ?? ''}`;
    return { passage, text: wordsOf(text), heading: wordsOf(heading), title: wordsOf(title) };
  });
  // "How much is it?" is about the budget, when the talk is.
  const asked = words.size > 0 ? words : wordsOf(topic?.channel.replace('-', ' ') ?? '');
  const pull = words.size > 0 ? 0.2 : 0.5;
  const weights = [...asked].map((word) => {
    const speaking = candidates.filter(({ text }) => speaksOf(text, word));
    return { word, weight: Math.log(1 + candidates.length / (1 + speaking.length)) };
  });
  const most = weights.reduce((sum, { weight }) => sum + weight, 0);
  const scored = candidates
    .filter(({ text, title }) => isGiven || [...text].filter((word) => !title.has(word)).length > 1)
    .map(({ passage, text, heading, title }) => {
      const shares = weights.map(({ word, weight }) => {
        if (speaksOf(text, word)) return weight;
        if (speaksOf(heading, word)) return 0.8 * weight;
        return speaksOf(title, word) ? 0.4 * weight : 0;
      });
      const share = most > 0 ? shares.reduce((sum, one) => sum + one, 0) / most : 1;
      // A sentence says it better than a row, and a colleague better than a plan.
      const form = passage.isRow ? 0.9 : passage.document.sender ? 1.05 : 1;
      return { passage, score: share * form * (1 + pull * fitOf(passage, question)) };
    });
  const best = Math.max(...scored.map(({ score }) => score));
  const least = Math.max(leastShare, 0.65 * best);
  return scored
    .filter(({ score }) => score >= least)
    .sort((one, other) => other.score - one.score)
    .map(({ passage }) => passage)
    .filter(
      (passage, place, all) => !all.slice(0, place).some((earlier) => repeats(passage, earlier)),
    );
}

/** Of the question's words, by weight. What has less is about something else. */
const leastShare = 0.45;

/** People repeat each other, and summaries what was written. */
function repeats(one: Passage, other: Passage): boolean {
  const [text, known] = [one.text.toLowerCase(), other.text.toLowerCase()];
  return text.includes(known.replace(/[.!]$/, '')) || known.includes(text.replace(/[.!]$/, ''));
}

/** A question for a number, a time, a place or a person is answered by one: 1, or less for a hint. */
function fitOf({ text }: Passage, question: string): number {
  if (/\bhow much\b/i.test(question)) return /[€$£]\s?\d/.test(text) ? 2 : Number(/\d/.test(text));
  if (/\bhow (?:many|long|often|high|far|fast|big|large|old)\b/i.test(question)) {
    const isNumber = /\d|\b(?:one|two|three|four|five|six|seven|eight|nine|ten|half)\b/i.test(text);
    return Number(isNumber);
  }
  if (/\bwhen\b/i.test(question)) {
    const isTime =
      /\b(?:\d{1,2}th|days?|weeks?|months?|years?|until|before|after|\w+day|spring|summer)\b/i;
    return Number(isTime.test(text));
  }
  if (/\bwhere\b/i.test(question)) return Number(/\b(?:at|in|near|to) (?:the )?\p{Lu}/u.test(text));
  return Number(/\bwho\b/i.test(question) && /\p{Lu}\p{L}+ \p{Lu}\p{L}+/u.test(text));
}
