/*
 * Answers a question by quoting, without a language model: the passages come either from the
 * attached documents or from a search of the workspace. Both ways end in the same `Source` form,
 * so scoring and citing are written once. A passage scores one point for each word that it or its
 * document's title shares with the question, and the best four become a Markdown list.
 */
import type { MessageInitShape } from '@bufbuild/protobuf';
import type { DocumentInfo, DocumentInfoSchema } from '#schemas/conversation.ts';
import type { RequestContext } from '../request-context.ts';
import { Workspace } from '../workspace/workspace.ts';

export interface Question {
  text: string;
  /** What the user has attached. */
  attachments: readonly DocumentInfo[];
}

export interface Answer {
  /** Markdown. */
  text: string;
  /** Documents that the text refers to. */
  cited: MessageInitShape<typeof DocumentInfoSchema>[];
  /** What the user may want to ask next. */
  followUps: string[];
}

interface Source {
  document: MessageInitShape<typeof DocumentInfoSchema>;
  passages: string[];
}

/** What the assistant knows: it quotes the passages that fit the question best. */
export async function answerQuestion(
  { text, attachments }: Question,
  { user, store }: RequestContext,
): Promise<Answer> {
  const words = wordsOf(text);
  // The user asks about what is attached, if anything is.
  const sources = attachments.length > 0 ? attachments.map(toSource) : findSources(store, words);
  // The title counts for each passage: for the words "tidewatch" and "plan", a document titled
  // "Tidewatch dashboard: plan" gives all its passages at least 2. What shares nothing is dropped,
  // so a question without usable words gets the fallback answer below.
  const quotes = sources
    .flatMap(({ document, passages }) => passages.map((passage) => ({ document, passage })))
    .map((quote) => ({
      ...quote,
      score: countShared(words, wordsOf(`${quote.document.title} ${quote.passage}`)),
    }))
    .filter(({ score }) => score > 0)
    .sort((one, other) => other.score - one.score)
    .slice(0, 4);
  if (quotes.length === 0) {
    return {
      text: `I found nothing about that, ${user.givenName}. Attach a document that could say more, or ask me about a project.`,
      cited: [],
      followUps: ['What did I miss since yesterday?'],
    };
  }
  // Quotes from one document carry the same object, so the set drops repeats by identity and keeps
  // the best document first.
  const cited = [...new Set(quotes.map(({ document }) => document))];
  return {
    text: [
      attachments.length > 0 ? 'This is what your documents say:' : 'This is what I found:',
      ...quotes.map(
        ({ document, passage }) => `- ${passage} ([${document.title}](${document.url}))`,
      ),
    ].join('\n'),
    cited,
    followUps: cited.slice(0, 3).map(({ title }) => `Summarize ${title}`),
  };
}

function toSource(document: DocumentInfo): Source {
  const texts = (document.documentContent?.pages ?? []).flatMap(({ items }) =>
    items.flatMap(({ content }) => (content.case === 'text' ? content.value : [])),
  );
  return { document, passages: [document.body, ...texts].flatMap(passagesOf) };
}

function findSources(store: RequestContext['store'], words: ReadonlySet<string>): Source[] {
  return new Workspace(store).search([...words].join(' '), { limit: 12 }).map(({ item }) => ({
    document: { uuid: item.id, title: item.title, url: item.url, body: item.body },
    passages: passagesOf(item.body),
  }));
}

function passagesOf(text: string): string[] {
  // From "- Ship it today. Done." only "Ship it today." is left: the list mark is cut off, and a
  // single word is no passage.
  return (text.match(/[^.!?\n]+[.!?]?/g) ?? [])
    .map((passage) => passage.replace(/^[-#\s]+/, '').trim())
    .filter((passage) => passage.includes(' '));
}

/** Short words are the same in all texts. */
function wordsOf(text: string): Set<string> {
  // `match` gives null when nothing fits, which makes an empty set. "What is due on 12 May?"
  // leaves "what" and "12".
  return new Set(text.toLowerCase().match(/\p{L}{4,}|\d+/gu));
}

function countShared(one: ReadonlySet<string>, other: ReadonlySet<string>): number {
  return [...one].filter((word) => other.has(word)).length;
}
