import { useAtomValue } from 'jotai';
import { type AgentRunReference, readAgentRun } from '#chat-model/agent-run-context.ts';
import type { Conversation } from '#chat-model/conversation.ts';
import { stateByConversation } from '#ui/thread/state-by-conversation.ts';

/** The agent that a new chat is for, until the run has begun and the chat itself says so. */
export const intendedRunAtom = stateByConversation<AgentRunReference | undefined>(undefined);

/** Undefined for a chat that holds no run. */
export function useAgenticAppRunContext(
  conversationId: string,
  conversation: Conversation | undefined,
): AgentRunReference | undefined {
  const intended = useAtomValue(intendedRunAtom(conversationId));
  return readAgentRun(conversation?.clientContext) ?? intended;
}
