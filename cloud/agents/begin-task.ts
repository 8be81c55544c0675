import { isInstruction } from '../assistant/agent-instructions.ts';
import type { Answer, Question } from '../assistant/answer.ts';
import { answerWithin } from '../assistant/answer-question.ts';
import type { RequestContext } from '../request-context.ts';
import { performTask } from './wishes/perform-task.ts';

const start =
  /^\W*(?:go(?: ahead)?|start|begin|run|do (?:it|your (?:job|task|thing))|let[’']s (?:go|start)|commence|vas-y|allez-y|c[’']est parti)\W*$/i;

/** Whether a message asks an agent for nothing but what it was made for. */
export function saysOnlyStart(text: string): boolean {
  return start.test(text) || /^(?:始めて(?:ください)?|開始|お願いします)。?$/.test(text.trim());
}

/** "Go", said to an agent that was made in a form: it does what it was told to. */
export function beginTask(question: Question, context: RequestContext): Answer {
  const instructions = question.history.flatMap(({ messageType: { case: kind, value } }) => {
    const text = kind === 'userMessage' ? value.text : '';
    return isInstruction(text) ? text.slice(text.indexOf(':') + 1).trim() : [];
  })[0];
  if (!instructions) return answerWithin(question, context);
  const message = { ...question.message, text: '' };
  return performTask({ instructions, wish: '' })({ ...question, text: '', message }, context);
}
