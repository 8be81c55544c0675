import type { RequestContext } from '../request-context.ts';
import type { Answer, Question } from './answer.ts';
import { keyOf } from './find-passages.ts';
import { givenDocuments } from './given-documents.ts';
import { attachLinkedDocuments } from './linked-documents.ts';

/** Who goes on asking about chosen sources needn't attach them again: they stand further up in the chat. */
export function withEarlierSources(question: Question): Question {
  const { searchesIn, message, history } = question;
  const hasOwn = message.attachments.length > 0 || message.stackIdScope !== '';
  if (searchesIn !== 'given' || hasOwn) return question;
  const attachments = history.flatMap(({ messageType }) =>
    messageType.case === 'userMessage' ? messageType.value.attachments : [],
  );
  return { ...question, message: { ...message, attachments } };
}

/**
 * Whoever lets the assistant look only at what they attach, or only in the web, is told nothing from elsewhere:
 * the answer may go to a customer. Where a text is written, the application itself has narrowed the search.
 */
export function keepToSources(answer: Answer, question: Question, context: RequestContext): Answer {
  const { searchesIn = 'everything' } = question;
  // Questions beside a draft bring it along, too. What counts is who answers.
  const isWriting = answer.draft !== undefined || answer.agentId === 'write';
  if (searchesIn === 'everything' || isWriting) return answer;
  const given = givenDocuments(attachLinkedDocuments(question, context), context) ?? [];
  const keys = new Set(given.map(keyOf));
  const isFromElsewhere = answer.cited?.some((document) => !keys.has(keyOf(document)));
  const isUnanswered = answer.isRefusal && given.length === 0;
  if (!isFromElsewhere && !isUnanswered) return answer;
  if (searchesIn === 'web') return { text: noWeb, isRefusal: true };
  return { text: given.length > 0 ? notInSources : noSources, isRefusal: true };
}

const noWeb =
  'The sample company can’t search the web. Choose “All content” below the text field, and I look at what your team has written.';
const noSources =
  'I am to look only at sources that you attach, and there are none. Attach some, or choose “All content” below the text field.';
const notInSources =
  'Your sources say nothing about that. Choose “All content” below the text field, and I look everywhere.';
