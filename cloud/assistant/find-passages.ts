import { create } from '@bufbuild/protobuf';
import {
  CitationInfoSchema,
  type DocumentInfo,
  DocumentInfoSchema,
} from '#schemas/conversation.ts';
import { fromTaggedJson } from '#schemas/tagged-json.ts';
import { Connections } from '../apps/connections.ts';
import type { RequestContext } from '../request-context.ts';
import { toHit } from '../search/search-hit.ts';
import { StackDesk } from '../stacks/stack-desk.ts';
import type { WorkspaceItem } from '../workspace/generate-items.ts';
import { Workspace } from '../workspace/workspace.ts';
import type { Question } from './answer.ts';

export interface Passage {
  document: DocumentInfo;
  text: string;
  /** Where in a recording it is said, in seconds. */
  spokenAt?: number;
}

const mostDocuments = 12;

/**
 * The passages that fit the question best. The user asks about what is attached, if anything is, or
 * about what is in their stack; otherwise about everything that they can find.
 */
export function findPassages(question: Question, context: RequestContext, most = 4): Passage[] {
  const words = wordsOf(question.text);
  return (
    documentsFor(question, context)
      .flatMap((document) => [...passagesOf(document), ...linesOf(document, context)])
      .map((passage) => ({
        passage,
        // The title says little about which passage it is.
        score:
          2 * countShared(words, wordsOf(passage.text)) +
          countShared(words, wordsOf(passage.document.title)),
      }))
      .filter(
        ({ passage, score }) =>
          isAboutAttachments(question) || (score > 0 && saysMoreThanTitle(passage, words)),
      )
      .sort((one, other) => other.score - one.score)
      // People repeat each other.
      .filter(
        ({ passage }, place, all) =>
          place === all.findIndex((other) => other.passage.text === passage.text),
      )
      .slice(0, most)
      .map(({ passage }) => passage)
  );
}

/** With the numbers by which the text refers to them. */
export function cite(passages: readonly Passage[]): {
  cited: DocumentInfo[];
  indexOf(passage: Passage): string;
} {
  const documents = [...new Set(passages.map(({ document }) => document))];
  const indexOf = (passage: Passage) => String(documents.indexOf(passage.document) + 1);
  const cited = documents.map((document, place) => {
    const spoken = passages.find((one) => one.document === document && one.spokenAt !== undefined);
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

function documentsFor(
  { text, message }: Question,
  context: RequestContext,
): readonly DocumentInfo[] {
  const workspace = new Workspace(context.store);
  if (message.attachments.length > 0) {
    // Of some, the client knows no more than the id or the address.
    return message.attachments.map((attachment) => {
      const known = workspace.find(attachment.uuid) ?? workspace.findByUrl(attachment.url);
      return known && !attachment.body && !attachment.documentContent
        ? { ...toDocumentInfo(known, context), inclusionType: attachment.inclusionType }
        : attachment;
    });
  }
  if (message.stackIdScope) {
    const desk = new StackDesk(context);
    return desk
      .items(desk.open(message.stackIdScope, 'read'))
      .list()
      .map(({ url = '', metadata_title: title }) => {
        const known = workspace.findByUrl(url);
        return known ? toDocumentInfo(known, context) : create(DocumentInfoSchema, { url, title });
      });
  }
  const apps = new Connections(context).searchableTypes();
  return workspace
    .search([...wordsOf(text)].join(' '), { apps, limit: mostDocuments })
    .map(({ item }) => toDocumentInfo(item, context));
}

function isAboutAttachments({ message }: Question): boolean {
  return message.attachments.length > 0 || message.stackIdScope !== '';
}

function passagesOf(document: DocumentInfo): Passage[] {
  const texts = (document.documentContent?.pages ?? []).flatMap(({ items }) =>
    items.flatMap(({ content }) => (content.case === 'text' ? content.value : [])),
  );
  return (
    [document.body, ...texts]
      .flatMap((text) => text.match(/[^.!?\n]+[.!?]?/g) ?? [])
      .map((passage) => passage.replace(/^[-#*>\s]+/, '').trim())
      // Greetings, questions of others and rows of tables say nothing.
      .filter((passage) => passage.includes(' ') && !/[,?]$|",/.test(passage))
      .map((text) => ({ document, text }))
  );
}

function linesOf(document: DocumentInfo, { store }: RequestContext): Passage[] {
  const { transcript = [] } = new Workspace(store).find(document.uuid) ?? {};
  return transcript.map(({ start, text }) => ({ document, text, spokenAt: start }));
}

const fillers = new Set(
  'about after could does from have here into should tell that them then there they this what when where which will with would your'.split(
    ' ',
  ),
);

/** Short words are the same in all texts, and so are some longer ones. */
export function wordsOf(text: string): Set<string> {
  const words = text.toLowerCase().match(/\p{L}{4,}|\d+/gu) ?? [];
  return new Set(words.filter((word) => !fillers.has(word)));
}

/** "Files of Atlas" answers nobody who asks about Atlas. */
function saysMoreThanTitle({ document, text }: Passage, asked: ReadonlySet<string>): boolean {
  const title = wordsOf(document.title);
  return [...wordsOf(text)].filter((word) => !title.has(word) && !asked.has(word)).length > 2;
}

function countShared(one: ReadonlySet<string>, other: ReadonlySet<string>): number {
  return [...one].filter((word) => other.has(word)).length;
}
