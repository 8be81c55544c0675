import type { ConversationMessage } from '#chat-model/conversation.ts';
import { isQuestion } from '#chat-model/last-turn.ts';

/** The questions of a conversation at a moment, to tell later whether another one has come. */
export interface KnownQuestions {
  count: number;
  ids: ReadonlySet<string>;
}

export function noteQuestions(messages: readonly ConversationMessage[]): KnownQuestions {
  const questions = messages.filter(isQuestion);
  return { count: questions.length, ids: new Set(questions.map(({ id }) => id)) };
}

/** Counting won't do: with the next answer those go that have failed, as the cloud doesn't have them. */
export function hasNewQuestion(
  messages: readonly ConversationMessage[],
  { count, ids }: KnownQuestions,
): boolean {
  const questions = messages.filter(isQuestion);
  return questions.length > count || questions.some(({ id }) => !ids.has(id));
}
