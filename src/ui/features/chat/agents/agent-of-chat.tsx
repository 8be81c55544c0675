/*
 * Shows the header of the agent that a chat belongs to. The agent's id is read from JSON in the
 * conversation's client context and then looked up; without an agent no header is drawn.
 */
import type { Conversation } from '#chat-model/conversation.ts';
import { isRecord } from '#mesh/is-record.ts';
import { useWorkflowAgent } from '#ui/features/omnibox/entry.ts';
import { AgentChatHeader } from './agent-headers.tsx';

/** In chats with an agent that users have built. */
export function AgentOfChat({ conversation }: { conversation: Conversation | undefined }) {
  const agent = useWorkflowAgent(agentIdOf(conversation));
  return agent && <AgentChatHeader agent={agent} />;
}

function agentIdOf(conversation: Conversation | undefined): string | undefined {
  const { clientScenario, clientScenarioId = '' } = conversation?.clientContext ?? {};
  if (clientScenario !== 'workflow_agent') return undefined;
  // Text that isn't JSON counts as no id instead of breaking the drawing of the chat.
  try {
    const scenario: unknown = JSON.parse(clientScenarioId);
    const id = isRecord(scenario) ? scenario.agent_id : undefined;
    return typeof id === 'string' ? id : undefined;
  } catch {
    return undefined;
  }
}
