import type { MessageInitShape } from '@bufbuild/protobuf';
import type { DocumentInfo, DocumentInfoSchema } from '#schemas/conversation.ts';
import type { RequestContext } from '../request-context.ts';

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

/** What the assistant knows: it quotes the passages of the attachments that fit the question best. */
export async function answerQuestion(
  { text, attachments }: Question,
  { user }: RequestContext,
): Promise<Answer> {
  const words = wordsOf(text);
  const quotes = attachments
    .flatMap((document) => passagesOf(document).map((passage) => ({ document, passage })))
    .map((quote) => ({ ...quote, score: countShared(words, wordsOf(quote.passage)) }))
    .filter(({ score }) => score > 0)
    .sort((one, other) => other.score - one.score)
    .slice(0, 3);
  if (quotes.length === 0) {
    return {
      text: `I found nothing about that, ${user.givenName}. Attach a document that could say more, and ask me again.`,
      cited: [],
      followUps: ['What can you help me with?'],
    };
  }
  const cited = [...new Set(quotes.map(({ document }) => document))];
  return {
    text: [
      'This is what your documents say:',
      ...quotes.map(
        ({ document, passage }) => `- ${passage} ([${document.title}](${document.url}))`,
      ),
    ].join('\n'),
    cited,
    followUps: cited.map(({ title }) => `Summarize ${title}`),
  };
}

function passagesOf({ body, documentContent }: DocumentInfo): string[] {
  const texts = (documentContent?.pages ?? []).flatMap(({ items }) =>
    items.flatMap(({ content }) => (content.case === 'text' ? content.value : [])),
  );
  return [body, ...texts]
    .flatMap((text) => text.match(/[^.!?\n]+[.!?]?/g) ?? [])
    .map((passage) => passage.trim());
}

/** Short words are the same in all texts. */
function wordsOf(text: string): Set<string> {
  return new Set(text.toLowerCase().match(/\p{L}{4,}|\d+/gu));
}

function countShared(one: ReadonlySet<string>, other: ReadonlySet<string>): number {
  return [...one].filter((word) => other.has(word)).length;
}
