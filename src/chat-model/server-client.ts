import type {
  ConversationClientContext,
  ConversationMessageRecord,
  UserConversation,
} from '#api/records/conversation.ts';
import { ConversationMessageProtoSchema } from '#schemas/conversation.ts';
import { fromTaggedJson, toTaggedJson } from '#schemas/tagged-json.ts';
import type { ApiClient } from '#services/hvk-api/contract.ts';
import type {
  ClientContext,
  Conversation,
  ConversationMessage,
  ConversationMetadata,
} from './conversation.ts';
import { expandJsonAssistantMessages } from './expand-json-messages.ts';
import { messageFromProto, messageToProto } from './message-conversion.ts';
import { hideSecretAnswers } from './secret-answers.ts';
import { toShareSettings } from './share-settings.ts';

export interface ConversationPage {
  conversations: ConversationMetadata[];
  /** Absent after the last page. */
  cursor?: string;
}

export interface StoredConversation {
  conversation: Conversation;
  metadata: ConversationMetadata | undefined;
}

/** The conversations that the cloud keeps, by its own ids. */
export interface ConversationServerClient {
  paginatedListMetadata(cursor?: string): Promise<ConversationPage>;
  /** Undefined when there is no such conversation. */
  getMetadata(id: string): Promise<ConversationMetadata | undefined>;
  /** With all its messages, the oldest first. */
  getConversation(id: string): Promise<StoredConversation>;
  /** Without reading the rest of a long conversation. Undefined where only its messages may have one. */
  getDraft(id: string): Promise<string | undefined>;
  /** A conversation that somebody has shared, to read only. */
  getSharedConversation(sharingToken: string): Promise<StoredConversation>;
  updateMetadata(id: string, metadata: { title: string }): Promise<ConversationMetadata>;
  updateConversationDraft(id: string, draft: string): Promise<ConversationMetadata>;
  deleteConversations(ids: string[]): Promise<void>;
  pinConversation(id: string, isPinned: boolean): Promise<ConversationMetadata>;
  /** Gives the cloud's id of the conversation, which is new when the cloud had never heard of it. */
  replaceLastTurn(replacement: TurnReplacement): Promise<string>;
}

export interface TurnReplacement {
  /** The conversation as it was. */
  conversation: Conversation;
  /** The last messages of the conversation, which go. */
  replaced: readonly ConversationMessage[];
  /** Messages that come in the place of those that go. */
  messages: readonly ConversationMessage[];
  /** Title for a new conversation. */
  title: string | undefined;
  /** The document that the new messages have written. */
  draft: string | undefined;
}

type Reference = { conversation_id: string } | { sharing_token: string };

/** @param callRoute `getp('hvk-api').callApiV2`. */
export function createConversationServerClient(
  callRoute: ApiClient['callApiV2'],
): ConversationServerClient {
  const getPage = (reference: Reference, cursor?: string) =>
    callRoute('contextEngineConversationsGetUserConversation', {
      ...reference,
      ...(cursor && { cursor }),
    });
  const getRecords = async (reference: Reference) => {
    let { conversation, messages, cursor } = await getPage(reference);
    if (!conversation) throw new Error('No conversation from getUserConversation');
    const records = [...(messages ?? [])];
    while (cursor) {
      const previous: string = cursor;
      ({ messages, cursor } = await getPage(reference, cursor));
      records.push(...(messages ?? []));
      if (cursor === previous) throw new Error('The pages of a conversation have no end');
    }
    return { conversation, records };
  };
  const getWhole = async (reference: Reference): Promise<StoredConversation> => {
    const { conversation, records } = await getRecords(reference);
    return {
      conversation: toConversation(conversation, toMessages(records)),
      metadata: toMetadata(conversation),
    };
  };
  const update = async (id: string, changes: { title?: string; pinned?: boolean }) => {
    const argument = { conversation_id: id, ...changes };
    const answer = await callRoute('contextEngineConversationsUpdateUserConversation', argument);
    return requireMetadata(answer.conversation, 'updateUserConversation');
  };
  const getList = async (cursor?: string): Promise<ConversationPage> => {
    const answer = await callRoute(
      'contextEngineConversationsListUserConversations',
      cursor ? { cursor } : {},
    );
    return {
      conversations: (answer.conversations ?? []).flatMap((record) => toMetadata(record) ?? []),
      ...(answer.cursor && { cursor: answer.cursor }),
    };
  };

  return {
    paginatedListMetadata: getList,

    async getMetadata(id) {
      const { conversation } = await getPage({ conversation_id: id });
      return conversation && toMetadata(conversation);
    },

    getConversation: (id) => getWhole({ conversation_id: id }),

    async getDraft(id) {
      const { conversation } = await getPage({ conversation_id: id });
      return conversation?.draft?.content || undefined;
    },

    getSharedConversation: (sharingToken) => getWhole({ sharing_token: sharingToken }),

    updateMetadata: (id, { title }) => update(id, { title }),

    async updateConversationDraft(id, draft) {
      const answer = await callRoute('contextEngineConversationsUpdateDraft', {
        conversation_id: id,
        draft_content: draft,
      });
      return requireMetadata(answer.conversation, 'updateDraft');
    },

    async deleteConversations(ids) {
      await callRoute('contextEngineConversationsDeleteUserConversations', {
        conversation_ids: ids,
      });
    },

    pinConversation: (id, isPinned) => update(id, { pinned: isPinned }),

    async replaceLastTurn({ conversation, replaced, messages, title, draft }) {
      const { serverConversationId: id, clientConversationId } = conversation;
      // The cloud's own records go back to it, with everything that isn't known here.
      const stored = id ? await getRecords({ conversation_id: id }) : createRecords(conversation);
      const gone = new Set(replaced.map((message) => message.id));
      const answer = messages.findLast((it) => it.messageType.case === 'assistantMessage');
      const { draft: _, ...kept } = stored.conversation;
      await callRoute('contextEngineConversationsSaveUserConversations', {
        conversations: [
          {
            conversation_metadata: {
              title,
              ...kept,
              updated_ts: new Date().toISOString(),
              preview: answer?.messageType.value?.text.slice(0, previewLength),
              ...(draft && { draft: { content: draft } }),
            },
            messages: [
              ...stored.records.filter((record) => !gone.has(record.id ?? '')),
              ...messages.map(toRecord),
            ],
          },
        ],
      });
      if (id) return id;
      // The answer doesn't name the new one, which is the latest.
      const { conversations } = await getList();
      const created = conversations.find((it) => it.clientConversationId === clientConversationId);
      if (!created) throw new Error('The cloud has not kept the conversation');
      return created.serverConversationId;
    },
  };
}

/** Letters of an answer that stand in the history. */
const previewLength = 200;

/** Records for a conversation that the cloud has never heard of. */
function createRecords({ messages, clientConversationId, clientContext, stackId }: Conversation) {
  const { timezone, clientScenario, clientScenarioId } = clientContext ?? {};
  const conversation: UserConversation = {
    client_id: clientConversationId,
    stack_id: stackId,
    created_ts: new Date().toISOString(),
    ...(clientContext && {
      client_context: {
        timezone,
        client_scenario: clientScenario,
        client_scenario_id: clientScenarioId,
      },
    }),
  };
  const known = messages.filter(({ status }) => status !== 'error');
  return { conversation, records: known.map(toRecord) };
}

function toRecord(message: ConversationMessage): ConversationMessageRecord {
  return toTaggedJson(ConversationMessageProtoSchema, messageToProto(message));
}

function toMetadata(record: UserConversation): ConversationMetadata | undefined {
  if (!record.id) return undefined;
  return {
    serverConversationId: record.id,
    created: toDate(record.created_ts),
    updated: toDate(record.updated_ts),
    title: record.title ?? '',
    initialAgent: record.initial_agent,
    preview: record.preview ?? '',
    clientContext: toClientContext(record.client_context),
    stackId: record.stack_id,
    pinnedTs: toDate(record.pinned_ts),
    clientConversationId: record.client_id,
    shareSettings: toShareSettings(record.share_settings),
  };
}

function requireMetadata(
  record: UserConversation | undefined,
  operation: string,
): ConversationMetadata {
  if (!record) throw new Error(`No conversation from ${operation}`);
  const metadata = toMetadata(record);
  if (!metadata) throw new Error(`Invalid metadata from ${operation}`);
  return metadata;
}

function toConversation(record: UserConversation, messages: ConversationMessage[]): Conversation {
  return {
    messages,
    suggestedQueries: [],
    markdownDraft: record.draft?.content || draftIn(messages),
    writeAgentPayload: record.draft?.write_agent_payload,
    serverConversationId: record.id,
    clientConversationId: record.client_id,
    clientContext: toClientContext(record.client_context),
    stackId: record.stack_id,
    title: record.title,
    owner: record.owner,
    shareSettings: toShareSettings(record.share_settings),
  };
}

function toMessages(records: readonly ConversationMessageRecord[]): ConversationMessage[] {
  const messages = records.map((record) => fromTaggedJson(ConversationMessageProtoSchema, record));
  const all = hideSecretAnswers(
    expandJsonAssistantMessages(messages).map((message) => messageFromProto(message, 'success')),
  );
  const [first, last] = [all[0], all.at(-1)];
  // Pages may come in either direction. Otherwise an answer stays at its question, though another device may
  // have asked something before its end.
  return first && last && byTime(first, last) > 0 ? all.sort(byTime) : all;
}

/** Without its time, a message stays where it is. */
function byTime({ timestamp: a }: ConversationMessage, { timestamp: b }: ConversationMessage) {
  return a && b ? a.getTime() - b.getTime() : 0;
}

/** The latest draft that an answer in JSON has brought. */
function draftIn(messages: readonly ConversationMessage[]): string | undefined {
  const drafts = messages.flatMap(({ jsonContent }) => jsonContent?.draftModifications ?? []);
  const latest = drafts.at(-1);
  return typeof latest === 'string' ? latest : undefined;
}

function toClientContext(
  context: ConversationClientContext | undefined,
): ClientContext | undefined {
  if (!context) return undefined;
  const { tags, metadata } = context.trace_data ?? {};
  return {
    timezone: context.timezone,
    clientScenario: context.client_scenario,
    clientScenarioId: context.client_scenario_id,
    ...(context.trace_data && { traceData: { tags: tags?.map(String), metadata } }),
  };
}

/** Undefined for a text that is no date: it must not spoil the order of a list. */
function toDate(text: string | undefined): Date | undefined {
  const date = new Date(text ?? '');
  return Number.isNaN(date.getTime()) ? undefined : date;
}
