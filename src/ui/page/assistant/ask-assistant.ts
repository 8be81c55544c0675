import type { Observable } from 'rxjs';
import { get } from '#mesh/services.ts';
import type {
  ConversationSnapshot,
  ConversationStreamError,
  HvkApiService,
} from '#services/hvk-api/contract.ts';

type Arguments = Parameters<HvkApiService['grpc']['getConversationResponse']>;

/** A question that belongs to no conversation of the user. */
export interface AssistantQuestion {
  prompt: string;
  /** Names the feature that asks. */
  source?: string | undefined;
  conversationId?: string;
  history?: Arguments[2];
  experimentSetting?: string;
  /** The id of the model that is to answer. */
  modelChoice?: string | undefined;
  /** JSON for the agent that answers. */
  agentPayload?: string | undefined;
  attachments?: Arguments[7];
  agentIds?: string[];
  rephrased?: string;
  clientContext?: Arguments[10];
  /** Where the assistant may look; by default in all that the user can search. */
  searchParams?: Arguments[11];
  /** Whether the cloud keeps nothing of the question, as by default. */
  skipPersistence?: boolean;
  kqzSearchScope?: string;
  llmIgnoreUserMessage?: boolean;
  stackId?: string;
  supportedAgents?: Arguments[16];
  diagnosticsConfig?: Arguments[17];
  sourceInfo?: Arguments[18];
  enableAdvancedCitations?: boolean;
  debugEnabled?: boolean;
  flairCapabilities?: string[];
  sharingToken?: string;
}

/**
 * Asks the assistant on behalf of a page. Each value is the whole answer so far; a failure is the last one,
 * told by its key `error`. Whoever stops listening ends the question.
 */
export function askAssistant({
  prompt,
  source = '',
  conversationId = '',
  history = [],
  experimentSetting = '',
  modelChoice,
  agentPayload,
  attachments = [],
  agentIds = [],
  rephrased = '',
  clientContext,
  searchParams = { searchTarget: { case: 'veskSearch', value: { appFilter: '' } } },
  skipPersistence = true,
  kqzSearchScope = '',
  llmIgnoreUserMessage = false,
  stackId = '',
  supportedAgents = 'allow-all',
  diagnosticsConfig,
  sourceInfo,
  enableAdvancedCitations = true,
  debugEnabled = false,
  flairCapabilities,
  sharingToken = '',
}: AssistantQuestion): Observable<ConversationSnapshot | ConversationStreamError> {
  return get('hvk-api').grpc.getConversationResponse(
    prompt,
    conversationId,
    history,
    experimentSetting,
    source,
    modelChoice,
    agentPayload,
    attachments,
    agentIds,
    rephrased,
    // Where the user is now: "tomorrow at nine" means there.
    { ...clientContext, timezone: Intl.DateTimeFormat().resolvedOptions().timeZone },
    searchParams,
    skipPersistence,
    kqzSearchScope,
    llmIgnoreUserMessage,
    stackId,
    supportedAgents,
    diagnosticsConfig,
    sourceInfo,
    enableAdvancedCitations,
    debugEnabled,
    flairCapabilities,
    sharingToken,
  );
}

/** What the assistant has said last; undefined when it doesn't have the last word. */
export function lastAnswerText({ messages }: ConversationSnapshot): string | undefined {
  const last = messages.at(-1)?.messageType;
  return (last?.case === 'assistantMessage' && last.value.text) || undefined;
}
