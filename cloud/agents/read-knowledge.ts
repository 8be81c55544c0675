import { type DocumentInfo, DocumentInfoSchema } from '#schemas/conversation.ts';
import { fromTaggedJson } from '#schemas/tagged-json.ts';
import type { Answer, Question } from '../assistant/answer.ts';
import { completeDocument } from '../assistant/given-documents.ts';
import { toName } from '../assistant/shared-messages.ts';
import { CloudFiles } from '../files/cloud-files.ts';
import type { RequestContext } from '../request-context.ts';
import type { StoredAgent } from './agent-record.ts';
import { readFileText } from './read-file-text.ts';

export interface Knowledge {
  documents: DocumentInfo[];
  /** The names of those that are gone. */
  lost: string[];
}

/** What an agent knows as it is now: files are written anew and deleted after they were given to it. */
export async function readKnowledge(
  { attachments }: Pick<StoredAgent, 'attachments'>,
  context: RequestContext,
): Promise<Knowledge> {
  const files = new CloudFiles(context.store);
  const knowledge: Knowledge = { documents: [], lost: [] };
  for (const { document: record } of attachments) {
    const document = fromTaggedJson(DocumentInfoSchema, record);
    const isFile = document.uuid.startsWith('id:');
    const file = isFile ? files.find(document.uuid) : undefined;
    const hasOwnText = Boolean(document.body || document.documentContent);
    const isLost = isFile
      ? !file
      : !hasOwnText && completeDocument(document, context).includes(document);
    if (isLost) knowledge.lost.push(document.title || document.url);
    else if (file && document.body && files.statesOf(file, 2).length > 1) {
      const body = await readFileText(file.name, files.read(file)).catch(() => document.body);
      knowledge.documents.push({ ...document, body, documentContent: undefined });
    } else knowledge.documents.push(document);
  }
  return knowledge;
}

type FindAnswer = (question: Question, context: RequestContext) => Answer;

/**
 * Lets an agent read what it knows. Whoever runs it hears only what it says, and the names of its sources: the chat
 * is theirs, but the texts are those of its makers.
 */
export function withKnowledge(findAnswer: FindAnswer, { documents, lost }: Knowledge): FindAnswer {
  const isKnown = ({ uuid, url }: DocumentInfo) =>
    documents.some((known) => (known.uuid ? known.uuid === uuid : known.url === url));
  return (question, context) => {
    const { message } = question;
    const own = message.attachments.filter((one) => !isKnown(one));
    const asked = { ...question, message: { ...message, attachments: [...own, ...documents] } };
    const { cited, ...answer } = withLostKnowledge(findAnswer(asked, context), lost);
    return {
      ...answer,
      ...(cited && { cited: cited.map((it) => (isKnown(it) ? toName(it) : it)) }),
    };
  };
}

/** An answer that lacks what its agent should know says so. */
function withLostKnowledge(answer: Answer, lost: readonly string[]): Answer {
  const told = lost.map((name) => `I can’t read “${name}” any more: it was deleted or moved.`);
  return { ...answer, text: [answer.text, ...told].join('\n\n') };
}
