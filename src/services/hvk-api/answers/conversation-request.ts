/*
 * Turns the long positional argument list of a question into one request message for the cloud.
 * Most values are passed on as they are; attachments, client context, supported agents, web search
 * preference and the action on an earlier answer are reshaped first. The client context also takes
 * in the trace annotation, which is read at the moment of building and so can differ between two
 * builds from the same arguments. Developer overrides are not set here; the caller adds them to
 * the finished message.
 */
import { create, type MessageInitShape } from '@bufbuild/protobuf';
import type { SourceDocument } from '#chat-model/source-document.ts';
import {
  type ConversationMessageProtoSchema,
  type ConversationsUserRequest,
  ConversationsUserRequestSchema,
  type DiagnosticsConfigSchema,
  type SearchParamsSchema,
  type SourceInfoSchema,
} from '#schemas/conversation.ts';
import type { FlairAction } from '#schemas/flair.ts';
import type { TaggedJson } from '#schemas/tagged-json-type.ts';
import { sourceToDocumentInfo } from './source-to-document-info.ts';
import { getTraceAnnotation } from './trace-annotation.ts';

/** A question with all that goes along. */
export type ConversationArguments = [
  text?: string,
  /** The cloud's id of the conversation; empty for a new one. */
  conversationId?: string,
  history?: MessageInitShape<typeof ConversationMessageProtoSchema>[],
  experimentSetting?: string,
  /** Names the feature that asks. */
  source?: string,
  modelChoice?: string,
  /** JSON. */
  agentPayload?: string,
  attachments?: SourceDocument[],
  agentIds?: string[],
  rephrased?: string,
  clientContext?: ClientContext,
  searchParams?: MessageInitShape<typeof SearchParamsSchema>,
  skipPersistence?: boolean,
  kqzSearchScope?: string,
  llmIgnore?: boolean,
  stackIdScope?: string,
  supportedAgents?: 'allow-all' | string[],
  diagnosticsConfig?: MessageInitShape<typeof DiagnosticsConfigSchema>,
  sourceInfo?: MessageInitShape<typeof SourceInfoSchema>,
  enableAdvancedCitations?: boolean,
  debugEnabled?: boolean,
  flairCapabilities?: string[],
  sharingToken?: string,
  /** The id that the conversation has on this machine. */
  clientConversationId?: string,
  userPreferenceOptions?: { enableWebSearch?: boolean | undefined },
  excludeHistory?: boolean,
  clientMessageId?: string,
  /** What the user did with a component of an earlier answer. */
  flairAction?: TaggedJson<FlairAction>,
];

/**
 * Sent only when the caller gives it. Its trace metadata is merged with the annotation's before it
 * goes out.
 */
export interface ClientContext {
  timezone?: string;
  clientScenario?: string;
  clientScenarioId?: string;
  traceData?: { metadata?: Record<string, string> } | undefined;
}

/**
 * Names are bound by position alone, so their order has to match the tuple above. Two neighbours
 * of the same type, swapped in one place only, would still compile and send each value in the
 * other's field.
 */
export function buildConversationsUserRequest(
  ...[
    text,
    conversationId,
    history,
    experimentSetting,
    source,
    modelChoice,
    agentPayload,
    attachments,
    agentIds,
    rephrased,
    clientContext,
    searchParams,
    skipPersistence,
    kqzSearchScope,
    llmIgnore,
    stackIdScope,
    supportedAgents,
    diagnosticsConfig,
    sourceInfo,
    enableAdvancedCitations,
    debugEnabled,
    flairCapabilities,
    sharingToken,
    clientConversationId,
    userPreferenceOptions,
    excludeHistory,
    clientMessageId,
    flairAction,
  ]: ConversationArguments
): ConversationsUserRequest {
  // Read out so that the choice can be told from its absence: false is sent as { enableWebSearch:
  // false }, while a missing value omits the whole options message.
  const enableWebSearch = userPreferenceOptions?.enableWebSearch;
  // Fields given as undefined stay unset, so absent arguments need no checks here. The payload is
  // the exception and falls back to an empty JSON object.
  return create(ConversationsUserRequestSchema, {
    userMessage: {
      text,
      agentPayload: agentPayload ?? '{}',
      attachments: attachments?.map(sourceToDocumentInfo),
      agentIds,
      rephrased,
      kqzSearchScope,
      llmIgnore,
      stackIdScope,
      flairAction: flairAction && toFlairAction(flairAction),
    },
    conversationId,
    history,
    experimentSetting,
    source,
    modelChoice,
    clientContext: clientContext && toClientContext(clientContext),
    searchParams,
    skipPersistence,
    supportedAgents: toSupportedAgents(supportedAgents),
    diagnosticsConfig,
    sourceInfo,
    enableAdvancedCitations,
    debugEnabled,
    flairCapabilities,
    sharingToken,
    clientConversationId,
    userPreferenceOptions: enableWebSearch == null ? undefined : { enableWebSearch },
    excludeHistory,
    clientMessageId,
  });
}

function toClientContext(context: ClientContext) {
  const { timezone, clientScenario, clientScenarioId, traceData } = context;
  const annotation = getTraceAnnotation();
  const tags = annotation?.tags ?? [];
  // The later spread wins: { team: 'a', place: 'b' } from the annotation and { place: 'c' } from
  // the caller give { team: 'a', place: 'c' }. Spreading undefined adds nothing, so either side
  // may be missing.
  const metadata = { ...annotation?.metadata, ...traceData?.metadata };
  // Tags or metadata alone are enough. With neither, the field is left out rather than sent empty.
  const hasTraceData = tags.length > 0 || Object.keys(metadata).length > 0;
  return {
    timezone,
    clientScenario,
    clientScenarioId,
    traceData: hasTraceData ? { tags, metadata } : undefined,
  };
}

function toSupportedAgents(agents: 'allow-all' | string[] | undefined) {
  if (agents === 'allow-all') return { allowAll: true };
  // An empty list counts as none given: it sends no restriction message at all, not one that
  // allows no agent.
  return agents?.length ? { allowAll: false, agents } : undefined;
}

/** Only texts can be parameters; what a newer page may send besides is left out. */
function toFlairAction(action: TaggedJson<FlairAction>) {
  // Goes from snake_case keys to the message's own names. The flatMap drops a parameter by
  // returning an empty array for it, and a missing list becomes an empty one.
  return {
    envelopeId: action.envelope_id,
    typeUri: action.type_uri,
    actionId: action.action_id,
    params: (action.params ?? []).flatMap(({ key, value }) =>
      value?.['.tag'] === 'string_value'
        ? [{ key, value: { case: 'stringValue' as const, value: value.string_value ?? '' } }]
        : [],
    ),
  };
}
