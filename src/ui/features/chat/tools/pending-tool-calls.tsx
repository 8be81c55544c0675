/*
 * Shows the tool calls that still wait in a conversation and sends their results back to it. The
 * messages determine the pending calls and the agent that made them; the runner handles them, and
 * the card displays its state and offers the choice.
 */
import { useMemo } from 'react';
import type { ConversationMessage } from '#chat-model/conversation.ts';
import { findCallingAgent, findPendingToolCalls } from '#chat-model/pending-tool-calls.ts';
import { getp } from '#mesh/services.ts';
import { ToolCallsCard } from './tool-calls-card.tsx';
import { useToolCallsRunner } from './use-tool-calls-runner.ts';

export interface PendingToolCallsProps {
  /** The conversation's id on this machine. */
  conversationId: string;
  messages: readonly ConversationMessage[];
}

/** What the assistant waits for, where a conversation is shown outside of the chat. */
export function PendingToolCalls({ conversationId, messages }: PendingToolCallsProps) {
  // Keeps the same result while the messages are the same, so a mere render doesn't hand the
  // runner a new set of calls.
  const pending = useMemo(() => findPendingToolCalls(messages), [messages]);
  const runner = useToolCallsRunner(
    findCallingAgent(messages),
    pending,
    async (toolResponses, agentId) => {
      // The agent's id goes along so that the responses name the agent that asked. Without one,
      // `agentIds` is left out instead of being sent empty.
      await getp('conversation').postToolResponses({
        conversationId,
        messageType: 'toolResponses',
        toolResponses,
        source: 'compose_chat_pane',
        sourceInfo: { name: 'compose_chat_pane' },
        ...(agentId && { agentIds: [agentId] }),
      });
    },
    messages,
  );
  return <ToolCallsCard runner={runner} />;
}
