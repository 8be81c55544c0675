/*
 * Finds https addresses in the text of a question, attaches the documents that the workspace knows
 * by them, and cuts those addresses out of the text. An address it doesn't know stays in the text.
 */
import type { RequestContext } from '../request-context.ts';
import { Workspace } from '../workspace/workspace.ts';
import type { Question } from './answer.ts';
import { toDocumentInfo } from './given-documents.ts';

/** Documents whose addresses stand in the question count as attached to it. */
export function attachLinkedDocuments(question: Question, context: RequestContext): Question {
  const { text, message } = question;
  // The last character can't be punctuation, so the full stop after an address isn't taken into
  // it.
  const addresses = text.match(/https:\/\/[^\s<>"”]*[^\s<>"”.,;:!?)]/g) ?? [];
  const workspace = new Workspace(context.store);
  const linked = addresses.flatMap((address) => {
    const item = workspace.findByUrl(address);
    return item ? [{ address, document: toDocumentInfo(item, context) }] : [];
  });
  if (linked.length === 0) return question;
  return {
    ...question,
    text: linked.reduce((rest, { address }) => rest.replace(address, ''), text).trim(),
    message: {
      ...message,
      attachments: [...message.attachments, ...linked.map(({ document }) => document)],
    },
  };
}
