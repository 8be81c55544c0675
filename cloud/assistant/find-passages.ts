import { create } from '@bufbuild/protobuf';
import {
  CitationInfoSchema,
  type DocumentInfo,
  DocumentInfoSchema,
} from '#schemas/conversation.ts';
import { Connections } from '../apps/connections.ts';
import type { RequestContext } from '../request-context.ts';
import { filtersOf } from '../search/query-parts.ts';
import type { WorkspaceItem } from '../workspace/generate-items.ts';
import { Workspace } from '../workspace/workspace.ts';
import type { Question } from './answer.ts';
import { splitSentences } from './drafts/split-draft.ts';
import { givenDocuments, toDocumentInfo } from './given-documents.ts';
import { rankPassages } from './rank-passages.ts';
import { findNamed, readQuestion, type Wanted } from './read-question.ts';
import { cellsOf, readMarkdownRow, readRows, readSheet, readTabbedRow } from './read-rows.ts';
import { stemOf, tellingWords, wordsOf } from './words.ts';

export interface Passage {
  document: DocumentInfo;
  text: string;
  /** The heading that the passage stands under in the document. */
  heading?: string;
  /** When it is said in the recording, in seconds from its beginning. */
  spokenAt?: number;
  isRow?: boolean;
}

export interface Findings {
  wanted: Wanted;
  /** The best first. */
  passages: Passage[];
  /** The query with its misspelled words put right, when some were. */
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
    return {
      wanted: asked,
      passages: rankPassages(passages, asked, question.text, true).slice(0, most),
    };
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
    passages: rankPassages(passages, wanted, question.text, false).slice(0, most),
    ...(corrected && { corrected }),
  };
}

export function findPassages(question: Question, context: RequestContext, most = 4): Passage[] {
  return investigate(question, context, most).passages;
}

/** The documents of the passages, with the numbers by which the text refers to them. */
export function cite(passages: readonly Passage[]): {
  cited: DocumentInfo[];
  indexOf(passage: Passage): string;
} {
  const documents = [
    ...new Map(passages.map(({ document }) => [keyOf(document), document])).values(),
  ];
  // "As [1] has shown" in a quoted study means one of its own sources.
  const quoted = new Set(passages.flatMap(({ text }) => text.match(/(?<=\[)\d+(?=\])/g) ?? []));
  const indexes = new Map<string, string>();
  for (let number = 1; indexes.size < documents.length; number += 1) {
    const document = documents[indexes.size];
    if (document && !quoted.has(`${number}`)) indexes.set(keyOf(document), `${number}`);
  }
  const indexOf = ({ document }: Passage) => indexes.get(keyOf(document)) ?? '';
  const cited = documents.map((document) => {
    const spoken = passages.find(
      (one) => keyOf(one.document) === keyOf(document) && one.spokenAt !== undefined,
    );
    const index = indexes.get(keyOf(document)) ?? '';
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
export function keyOf({ uuid, url, title }: DocumentInfo): string {
  return uuid || url || title;
}

function search(wanted: Wanted, context: RequestContext): WorkspaceItem[] {
  const workspace = new Workspace(context.store);
  const apps = new Connections(context).searchableTypes();
  const options = { apps, filters: filtersOf(wanted), limit: mostDocuments };
  const find = (query: string) => workspace.search(query, options).map(({ item }) => item);
  // What is asked about a project may stand in a document without its name, or in other words.
  const about = wanted.topic ?? findNamed(wanted.words);
  if (about) {
    const { name } = about;
    return find(name).filter(({ project }) => project === name);
  }
  const isFiltered = options.filters.length > 0;
  return wanted.words.size > 0 || isFiltered ? find([...wanted.words].join(' ')) : [];
}

/** Kinds of items that have no text of their own, or only what stands elsewhere. */
const silentKinds: ReadonlySet<WorkspaceItem['kind']> = new Set([
  ...(['channel', 'event', 'folder', 'link'] as const),
]);

/** Words. Longer questions hold what was copied from somewhere. */
const mostCorrected = 100;

/** The words of the question as they were meant; undefined when all of them are known. */
function correctSpelling(
  text: string,
  { words }: Wanted,
  { store }: RequestContext,
): string | undefined {
  const workspace = new Workspace(store);
  const asked = tellingWords(text).filter((word) => words.has(stemOf(word)));
  // Nobody else would get an answer while a whole table is looked through.
  if (asked.length > mostCorrected) return undefined;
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
  const spoken = transcript.filter(({ text }) => !/^Welcome to /.test(text));
  // What stands beside a recording is its name again.
  if (spoken.length > 0) {
    return spoken.map(({ start, text }) => ({ document, text, spokenAt: start }));
  }
  // Uploads bring their text twice: as a whole, and by pages.
  const isSheet = /\.(?:csv|tsv|xlsx?|ods)$/i.test(document.title);
  const read = (text: string): Omit<Passage, 'document'>[] =>
    isSheet
      ? readSheet(text)
      : ((isTabbed.test(text) ? undefined : readRows(text)) ?? readSentences(text));
  return (texts.length > 0 ? texts : [document.body])
    .flatMap(read)
    .map((passage) => ({ document, ...passage }));
}

/** "Large: €249" is no sentence, but says all that a price list has to say. So does "North 1,200 5%" in a PDF. */
const namesAmount =
  /(?::\s\W{0,4}|[€$£¥]\s?)\d|^\p{L}[^.!?]*\s[-−(]?\p{Sc}?\d[\d.,]*\s?[%)\p{Sc}]?$/u;

const isTabbed = /\S *\t/;

function readSentences(text: string): Omit<Passage, 'document'>[] {
  let heading: string | undefined;
  let columns: readonly string[] | undefined;
  return text.split('\n').flatMap((line, place, lines) => {
    const [, title] = /^#+\s+(.+)$/.exec(line) ?? [];
    // "Next" alone is no word that a question could be about.
    if (title) heading = /^next$/i.test(title) ? 'Next steps' : title;
    if (/^\s*\|.+\|\s*$/.test(line)) {
      const row = readMarkdownRow(line, columns);
      columns ??= cellsOf(line);
      return row ? { ...row, ...(heading && { heading }) } : [];
    }
    if (isTabbed.test(line)) {
      const isLast = !isTabbed.test(lines[place + 1] ?? '');
      const { head, row } = readTabbedRow(line, columns, isLast);
      columns = head;
      return row ? { ...row, ...(heading && { heading }) } : [];
    }
    columns = undefined;
    if (title || !line.trim()) return [];
    const sentences = splitSentences(line.replace(/^(?:[->\s]|\*(?!\*))+/, ''));
    // Greetings, lists of names and questions of others say nothing.
    const telling = sentences.filter(
      (one) => (/ [*_~`"“(]*\p{Ll}/u.test(one) || namesAmount.test(one)) && !/[,?]$/.test(one),
    );
    return telling.map((one) => ({ text: one.trim(), ...(heading && { heading }) }));
  });
}
