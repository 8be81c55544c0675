/*
 * Turns a launch request into the first step of a new chat. What holds for every kind of launch
 * comes first: the origin is noted and the search parameters are set. Then `conversationType`
 * decides whether a question is asked at once, the chat is only prepared for the user to type, or
 * an agent is started. Preparing means setting message options, adding sources and, for writing,
 * storing the selection under the conversation's id.
 */
import { getDefaultStore } from 'jotai';
import { type ChatSource, chatSourceToDocument } from '#chat-model/chat-source.ts';
import type { ClientContext } from '#chat-model/conversation.ts';
import type { ChatNavigationState } from '#chat-model/launch-request.ts';
import type { SearchParams, UserMessageOptions } from '#chat-model/post-message.ts';
import type { SourceDocument } from '#chat-model/source-document.ts';
import { getp } from '#mesh/services.ts';
import { noteChatOrigin } from '#ui/page/compose-analytics/chat-origin.ts';
import { ask } from '../assistant/ask.ts';
import { chatAttachments, openParts } from '../assistant/chat-parts.ts';
import { followUpContext } from '../assistant/submit-message.ts';
import { startWorkflowAgentConversation } from '../assistant/workflow-agent-chat.ts';
import type { Chat, SubmitOptions } from '../chat-part.ts';
import { writeSelectionAtom } from '../write/use-write-draft.ts';

export interface LaunchOptions {
  /** Who chooses a template in the chat itself keeps the tone that they have chosen before, and the other way round. */
  keepsChoice?: boolean;
}

/** Begins a new chat with what its entry point has asked for. */
export async function launchChat(
  chat: Chat,
  launch: ChatNavigationState,
  { keepsChoice = false }: LaunchOptions = {},
): Promise<void> {
  const { conversationType, message, agentIds, chatSources = [], searchTargetCase } = launch;
  noteChatOrigin(chat.conversationId, launch);
  const searchParams = toSearchParams(searchTargetCase);
  // Set before the switch, for every kind of launch. The branches below spread the known options
  // when they add their own, or this would be lost.
  if (searchParams) chat.setMessageOptions((options) => ({ ...options, searchParams }));
  const clientContext = clientContextOf(launch);
  // An empty list counts as no agents, and the key is then left out altogether rather than passed
  // as empty.
  const withAgents: SubmitOptions = agentIds?.length ? { agentIds } : {};
  switch (conversationType) {
    case 'Ask':
    case 'AskFromSuggestion':
    case 'WriteWithMessage':
      // Each part of the request is spread in only if there is one, so absent values leave no keys
      // behind. A missing message is asked as an empty text.
      return ask(chat, message ?? '', {
        ...withAgents,
        attachments: attachmentsOf(launch),
        request: {
          ...(launch.ctaSource && { sourceInfo: { name: launch.ctaSource } }),
          ...(searchParams && { searchParams }),
          ...(clientContext && { clientContext }),
        },
      });
    case 'SummarizeItem':
      // The question is empty: the agent and the attached sources say what is wanted.
      return ask(chat, '', {
        agentIds: ['summarize'],
        attachments: chatSources.map(chatSourceToDocument),
      });
    case 'AskWithMultiDocs':
      // Nothing is asked yet. Options and sources are in place before the field gets the focus.
      chat.setMessageOptions((options) => ({ ...options, ...stackOptionsOf(launch) }));
      addSources(chat.conversationId, chatSources);
      return chat.focusInput();
    case 'AskFollowUp': {
      const clientContext = followUpContext;
      // With a message the context goes along with that one request. Without one it waits in the
      // options for what the user will type.
      if (message) return ask(chat, message, { request: { clientContext } });
      return chat.setMessageOptions((options) => ({ ...options, clientContext }));
    }
    case 'DailySummary': {
      const clientContext = { clientScenario: 'daily_summary', clientScenarioId: '' };
      return chat.setMessageOptions((options) => ({ ...options, clientContext }));
    }
    case 'WorkflowAgent':
      return startAgent(chat, launch);
    case 'WriteWithTemplate':
    case 'WriteWithTone':
    case 'WriteWithDocument':
      chat.setMessageOptions((options) => ({
        ...options,
        agentIds: ['write'],
        persistAgentIds: true,
      }));
      // With `keepsChoice`, a known voice 'a' and a launch with template 'b' give both; without it
      // only 'b' remains. An id in the launch replaces the known one in either case.
      getDefaultStore().set(writeSelectionAtom(chat.conversationId), (known) => ({
        ...(keepsChoice && known),
        ...(launch.templateId && { templateId: launch.templateId }),
        ...(launch.voiceId && { voiceId: launch.voiceId }),
      }));
      addSources(chat.conversationId, chatSources);
      return openParts(chat, launch);
    // Without a type, only the origin and the search parameters take effect.
    case undefined:
      return undefined;
    default:
      // Fails to compile when a new conversation type has no case above.
      return conversationType satisfies never;
  }
}

/** What the question is about, and how the makers find it among the recorded ones. */
function clientContextOf({
  meetingEventUuid,
  traceMetadata,
}: ChatNavigationState): ClientContext | undefined {
  // Returns nothing rather than an empty object, so that callers can leave the key out.
  if (!meetingEventUuid && !traceMetadata) return undefined;
  return {
    ...(meetingEventUuid && {
      clientScenario: 'meeting_prep',
      clientScenarioId: meetingEventUuid,
    }),
    ...(traceMetadata && { traceData: { metadata: traceMetadata } }),
  };
}

function attachmentsOf({ chatSources = [], attachments = [] }: ChatNavigationState) {
  // The cloud knows the rest of them.
  const known = attachments.map((uuid): SourceDocument => ({ uuid }));
  return [...chatSources.map(chatSourceToDocument), ...known];
}

/** Sources of a stack hold for the whole conversation. */
function addSources(conversationId: string, sources: readonly ChatSource[]): void {
  const ofStack = sources.filter(({ type }) => type === 'stack_item');
  const others = sources.filter(({ type }) => type !== 'stack_item');
  // Sources of a stack are added for 'chat', the others for 'message'. A mixed list is split into
  // two calls, and a group without sources makes none.
  if (ofStack.length > 0) chatAttachments?.addSources(conversationId, ofStack, 'chat');
  if (others.length > 0) chatAttachments?.addSources(conversationId, others, 'message');
}

function stackOptionsOf({ scenarioMeta }: ChatNavigationState): Partial<UserMessageOptions> {
  if (scenarioMeta?.type !== 'stack') return {};
  const { namespaceId, sharingId } = scenarioMeta;
  // The ids are checked at run time. If either is no string, neither option is set: a stack is
  // never named without its context.
  if (typeof namespaceId !== 'string' || typeof sharingId !== 'string') return {};
  const clientContext = { clientScenario: 'stack', clientScenarioId: sharingId };
  return { stackId: namespaceId, clientContext };
}

async function startAgent(chat: Chat, { scenarioMeta }: ChatNavigationState): Promise<void> {
  if (scenarioMeta?.type !== 'workflow_agent') return;
  const { workflowAgentId, model } = scenarioMeta;
  if (typeof workflowAgentId !== 'string') return;
  if (typeof model === 'string' && model !== 'default') {
    // Awaited, so that the model is saved before the agent starts; if saving fails, the agent
    // isn't started. 'default' leaves the saved model alone.
    await getp('conversation').saveSelectedModel(model);
  }
  await startWorkflowAgentConversation(chat, workflowAgentId);
}

function toSearchParams(searchTargetCase: string | undefined): SearchParams | undefined {
  switch (searchTargetCase) {
    case 'noSearch':
    case 'webSearch':
      return { searchTarget: { case: searchTargetCase, value: {} } };
    case 'veskSearch':
      return { searchTarget: { case: searchTargetCase, value: { appFilter: '' } } };
    // An unknown or missing target sets no parameters, and the options stay as they are.
    default:
      return undefined;
  }
}
