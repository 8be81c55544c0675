import { chatSourceToDocument } from '#chat-model/chat-source.ts';
import type { UserMessageOptions } from '#chat-model/post-message.ts';
import type { SourceDocument } from '#chat-model/source-document.ts';
import { isRecord } from '#mesh/is-record.ts';
import { getp } from '#mesh/services.ts';
import { getCachedOrFetchFeatureValue } from '#runtime/flags/client.ts';
import type { WorkflowAgent } from '#services/conversation/contract.ts';
import type { Chat } from '../chat-part.ts';

type Agent = Pick<Partial<WorkflowAgent>, 'id' | 'type' | 'workflow'>;

/** Begins a chat with an agent that users have built: it knows its task and speaks first. */
export async function startWorkflowAgentConversation(chat: Chat, agentId: string): Promise<void> {
  const service = getp('conversation');
  const { conversationId } = chat;
  const agent = await service.getWorkflowAgent(agentId);
  const isV2 =
    (await getCachedOrFetchFeatureValue('vesk_assist_2025_03_11_workflow_agents_tool')) === 'V2';
  await service.clearConversation(conversationId);
  const clientContext = {
    clientScenario: 'workflow_agent',
    clientScenarioId: JSON.stringify({ agent_id: agentId, model: agent.model ?? '' }),
  };
  const { prompt = '' } = agent.workflow?.[2] ?? {};
  await service.appendManualMessages([
    {
      conversationId,
      message: `SYSTEM_PROMPT: ${prompt}`,
      attachments: await sourcesOf(agent),
      clientContext,
    },
    {
      conversationId,
      messageType: 'assistantMessage',
      message: openingOf(agent),
      clientContext,
    },
  ]);
  chat.setMessageOptions(() => getWorkflowAgentChatOptions(agent, isV2));
}

/** How the agent wants to be asked. */
export function getWorkflowAgentChatOptions(
  { id, type = 'auto', workflow = [] }: Agent,
  isV2: boolean,
): UserMessageOptions {
  const settings = workflow[2] ?? {};
  // Both mean the assistant itself.
  const isPlain = type === 'auto' || type === 'conversations';
  const agentId = isPlain ? (isV2 ? 'conversations' : undefined) : type;
  return {
    searchParams: {
      searchTarget: settings['web-search']
        ? { case: 'veskSearch', value: { appFilter: '' } }
        : { case: 'noSearch', value: {} },
    },
    hideFollowUpSuggestions: !settings.suggestions,
    ...(agentId && { agentIds: [agentId], persistAgentIds: true }),
    ...(id === 'preview' && { skipPersistence: true }),
  };
}

/** The prompt of the workflow's first step. */
function openingOf({ workflow = [] }: Agent): string {
  const steps = workflow[3] ?? {};
  const first = steps['step-1'] ?? steps.step1 ?? Object.values(steps)[0];
  return isRecord(first) && typeof first.prompt === 'string' ? first.prompt : '';
}

/** Others may not be able to open the sources of a shared agent: they get what those say. */
async function sourcesOf({
  accessType,
  sources = [],
  sourceContents = [],
}: Partial<WorkflowAgent>): Promise<SourceDocument[]> {
  if (accessType !== 'private') return sourceContents.filter(isRecord);
  // Agents keep the ids alone; older ones have the sources themselves.
  const ids = sources.filter((source) => typeof source === 'string');
  const known = sources.filter((source) => typeof source !== 'string');
  const found = ids.length > 0 ? await getp('conversation').getChatSourcesByIds(ids) : [];
  return [...known, ...found].map((source) => ({
    ...chatSourceToDocument(source),
    inclusionType: 'scope',
  }));
}
