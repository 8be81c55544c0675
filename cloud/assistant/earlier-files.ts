/*
 * Takes the attachments off a question that brings only known files and finds nothing in them.
 * Each check on the way returns the question itself as soon as there is a reason to keep them; the
 * end returns a copy, so the caller's question stays as it was.
 */
import type { RequestContext } from '../request-context.ts';
import type { Question } from './answer.ts';
import { findPassages } from './find-passages.ts';
import { pastedBefore } from './pasted-text.ts';
import { isGeneral, readQuestion } from './read-question.ts';

const refersBack = /\b(?:it|its|they|them|their|this|that|these|those|files?|documents?)\b/i;

/**
 * Clients bring the files of earlier questions along. One that they say nothing about is asked of
 * everything, as if they weren't there.
 */
export function leaveOutEarlierFiles(question: Question, context: RequestContext): Question {
  const { message, history, text } = question;
  const earlier = new Set([
    ...history.flatMap(({ messageType }) =>
      messageType.case === 'userMessage'
        ? messageType.value.attachments.map(({ uuid }) => uuid)
        : [],
    ),
    ...pastedBefore(question).map(({ uuid }) => uuid),
  ]);
  const { attachments } = message;
  // A single new uuid keeps all the files, the earlier ones too.
  if (attachments.length === 0 || attachments.some(({ uuid }) => !earlier.has(uuid))) {
    return question;
  }
  const isAboutSomething = [...readQuestion(question).words].some((word) => !isGeneral(word));
  if (refersBack.test(text) || !isAboutSomething) return question;
  if (findPassages(question, context, 1).length > 0) return question;
  return { ...question, message: { ...message, attachments: [] } };
}
