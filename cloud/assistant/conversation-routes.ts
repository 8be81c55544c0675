/*
 * Answers requests about stored chats by turning their arguments into calls on a ConversationStore
 * and its results into reply bodies. Handlers that need chats build a store from the request
 * context, so chats are looked up under the account of the user who asks, and shared links by
 * their token. Messages are kept as tagged JSON records, which reading a chat turns into messages
 * and back again to fill in texts. Checks come before the first write, and errors thrown by the
 * store pass through unhandled.
 */
import { randomUUID } from 'node:crypto';
import type { AvailableModelRecord } from '#api/records/conversation.ts';
import { ConversationMessageProtoSchema } from '#schemas/conversation.ts';
import { fromTaggedJson, toTaggedJson } from '#schemas/tagged-json.ts';
import { CloudError, checkArgument } from '../cloud-error.ts';
import type { RouteHandlers } from '../cloud-part.ts';
import { pageOf } from '../server/page-of.ts';
import { ConversationStore } from './conversation-store.ts';
import { fillRepeatedTexts } from './repeated-documents.ts';

const conversationsPerPage = 100;
const messagesPerPage = 200;

const models: readonly AvailableModelRecord[] = [
  { id: 'tide-large', display_name: 'Tide Large', description: 'For hard questions' },
  { id: 'tide-small', display_name: 'Tide Small', description: 'For quick answers' },
  {
    id: 'estuary-1',
    display_name: 'Estuary 1',
    description: 'Writes long texts',
    is_third_party: true,
    model_brand: 'Estuary',
  },
];

/** The chats that the cloud keeps. */
export const conversationRoutes: RouteHandlers = {
  contextEngineConversationsListUserConversations({ cursor }, context) {
    const all = new ConversationStore(context).list();
    const { page, next } = pageOf(all, cursor, conversationsPerPage);
    return { conversations: page, cursor: next };
  },

  contextEngineConversationsGetUserConversation({ cursor, ...reference }, context) {
    const store = new ConversationStore(context);
    // The presence of the key decides, not its value. A token leads to the messages copied into
    // the link, an id to the user's own chat as it is now.
    const { conversation, messages } =
      'sharing_token' in reference
        ? store.openShared(reference.sharing_token)
        : store.open(reference.conversation_id);
    // This runs over the whole chat before it is cut into pages, so that a text can be filled in
    // from a message on another page.
    const whole = fillRepeatedTexts(
      messages.map((record) => fromTaggedJson(ConversationMessageProtoSchema, record)),
    ).map((message) => toTaggedJson(ConversationMessageProtoSchema, message));
    const { page, next } = pageOf(whole, cursor, messagesPerPage);
    return { conversation, messages: page, cursor: next };
  },

  contextEngineConversationsSaveUserConversations({ conversations }, context) {
    checkArgument(Array.isArray(conversations), 'conversations must be a list');
    const now = new Date().toISOString();
    // Order matters in the spread: times the client sends replace the defaults, while the id comes
    // last so that an empty one gives way to a new one. Metadata with just a created_ts keeps that
    // and gets the present time as updated_ts.
    const changed = conversations.map(({ conversation_metadata, messages }) => ({
      conversation: {
        created_ts: now,
        updated_ts: now,
        ...conversation_metadata,
        id: conversation_metadata.id || randomUUID(),
      },
      messages: messages.map((message) => ({ ...message, id: message.id || randomUUID() })),
    }));
    // One transaction holds all the chats. For each, the list sent replaces the stored messages;
    // nothing is joined here.
    new ConversationStore(context).save(...changed);
    return {};
  },

  contextEngineConversationsUpdateUserConversation({ conversation_id, title, pinned }, context) {
    // Fields that weren't sent must stay out, as an undefined value would overwrite the stored
    // one. Unpinning relies on just that to clear pinned_ts. The updated_ts stays as it is, so a
    // chat keeps its place in the list when renamed or pinned.
    const conversation = new ConversationStore(context).change(conversation_id, {
      ...(title !== undefined && { title }),
      ...(pinned !== undefined && { pinned_ts: pinned ? new Date().toISOString() : undefined }),
    });
    return { conversation };
  },

  contextEngineConversationsUpdateDraft({ conversation_id, draft_content }, context) {
    checkArgument(typeof draft_content === 'string', 'draft_content must be a text');
    const store = new ConversationStore(context);
    const { draft } = store.open(conversation_id).conversation;
    // Other fields of the draft survive. Spreading a missing draft adds nothing, so the first one
    // holds its content alone.
    const conversation = store.change(conversation_id, {
      draft: { ...draft, content: draft_content },
    });
    return { conversation };
  },

  /** It is no mistake to name chats that are gone already. */
  contextEngineConversationsDeleteUserConversations({ conversation_ids }, context) {
    checkArgument(Array.isArray(conversation_ids), 'conversation_ids must be a list');
    new ConversationStore(context).delete(conversation_ids);
    return {};
  },
  contextEngineConversationsDeleteAllUserConversations({ user_id, wet_run }, context) {
    if (String(user_id) !== context.user.uid) throw new CloudError('no_permission', 403);
    const store = new ConversationStore(context);
    // Without wet_run the request passes the check on the user but deletes nothing.
    if (wet_run) store.delete(store.list().map(({ id = '' }) => id));
    return {};
  },

  contextEngineConversationsCreateOrUpdateSharedLink(argument, context) {
    const { object_type, object_id, audience } = argument;
    const store = new ConversationStore(context);
    const isMessage = object_type?.['.tag'] === 'chat_message';
    const object = isMessage ? { messageId: object_id } : { conversationId: object_id };
    // A missing audience counts as 'none', which ends a live link: its record keeps the token but
    // no longer opens, and the next call makes a new token.
    const sharing_token = store.share(object, audience?.['.tag'] ?? 'none');
    const shared_link_settings = { audience, sharing_token };
    // This has to follow share, which yields the token. For a single message no chat is changed,
    // and the settings are just returned.
    if (!isMessage) store.change(object_id, { share_settings: shared_link_settings });
    return { shared_link_settings };
  },

  contextEngineConversationsListAvailableModels: () => ({ models: [...models] }),
};
