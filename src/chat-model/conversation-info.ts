import type {
  ClientContext,
  Conversation,
  ConversationMessage,
  ConversationMetadata,
} from './conversation.ts';
import { isQuestion } from './last-turn.ts';

/** Empty for a title that says nothing. */
export function normalizeConversationTitle(title: unknown): string {
  return typeof title === 'string' ? title.replace(/\s+/g, ' ').trim() : '';
}

/** The cloud doesn't know it, at least not by this id. */
export function isFromHere({ id }: ConversationMessage): boolean {
  return !id || /^(pending|error)-/.test(id);
}

/** The user has asked something there that hasn't got through: nobody but this machine has it. */
export function hasUnheardQuestion({ messages }: Pick<Conversation, 'messages'>): boolean {
  // What pages write into a chat by themselves has no id.
  return messages.some((message) => isQuestion(message) && /^pending-/.test(message.id));
}

/** The stack that a chat belongs to, by both of its ids. */
export interface StackBinding {
  namespaceId: string;
  sharingId: string;
}

/** None for an ordinary conversation. */
export function getConversationStackBinding(
  clientContext: ClientContext | undefined,
  stackId: string | undefined,
): StackBinding | undefined {
  const { clientScenario, clientScenarioId: sharingId } = clientContext ?? {};
  if (clientScenario !== 'stack' || !sharingId || !stackId) return undefined;
  return { namespaceId: stackId, sharingId };
}

/** Chats of these belong to the pages that have begun them. */
const hiddenScenarios: ReadonlySet<string | undefined> = new Set(['serp-answer', 'agentic_app']);

/** Whether the user knows it as one of their chats. */
export function isOwnChat({ clientContext }: Pick<ConversationMetadata, 'clientContext'>): boolean {
  return !hiddenScenarios.has(clientContext?.clientScenario);
}
