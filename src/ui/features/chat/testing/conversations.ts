/*
 * Provides tests with a conversation service that lives in memory, and with builders for its
 * messages. Each conversation is a subject holding its latest state; the service methods and the
 * returned `change` both push new states into it, and followers receive the differences. What
 * pages post or cancel is only recorded, for the test to inspect. The methods given in `others`
 * come last and replace the defaults.
 */
import { BehaviorSubject, map, pairwise, Subject, startWith } from 'rxjs';
import type {
  Conversation,
  ConversationMessage,
  ConversationMetadata,
} from '#chat-model/conversation.ts';
import { diffConversation } from '#chat-model/conversation-change.ts';
import type { PostMessageRequest } from '#chat-model/post-message.ts';
import type { SourceDocument } from '#chat-model/source-document.ts';
import type { TestProcess } from '#runtime/test-process.ts';
import type { ConversationService, DeletedConversations } from '#services/conversation/contract.ts';

/** Of all tests of a file: what a page knows of a conversation it keeps. */
let createdCount = 0;

/**
 * A conversation service for pages, whose chats a test changes.
 *
 * @param others what else the test's pages ask of it.
 */
export function provideConversations(
  process: TestProcess,
  others: Partial<ConversationService> = {},
) {
  const states = new Map<string, BehaviorSubject<Conversation>>();
  const list = new BehaviorSubject<ConversationMetadata[]>([]);
  const deleted = new Subject<DeletedConversations>();
  const posted: PostMessageRequest[] = [];
  const cancelled: string[] = [];
  const unsentPrompts = new Map<string, string>();
  /** With a text that whoever begins a chat after a restart finds again. */
  const begunChats = new Set<string>();
  // Creates an empty conversation for an id it hasn't seen, so pages may follow or read one before
  // the test has put anything into it. Everything else goes through here, which keeps it to one
  // subject per id.
  const open = (id: string) => {
    const known = states.get(id);
    if (known) return known;
    const state = new BehaviorSubject<Conversation>({
      messages: [],
      suggestedQueries: [],
      clientConversationId: id,
    });
    states.set(id, state);
    return state;
  };
  // Only takes note of the request. No answer follows unless the test adds one with `change`.
  const post = async (request: PostMessageRequest) => void posted.push(request);
  process.provide('conversation', {
    // Turns states into changes. For the states A and B a follower gets the difference from
    // undefined to A, which is the whole conversation, and then that from A to B. The leading
    // undefined is needed because `pairwise` stays silent until it has two values.
    followConversation: (id) =>
      open(id).pipe(
        startWith(undefined),
        pairwise(),
        map(([before, after]) => diffConversation(before, after as Conversation)),
      ),
    observeConversationList: () => list,
    // Both observables share one subject, so a single deletion is announced as under way and as
    // done at once.
    conversationsDeletingObservable: () => deleted,
    conversationsDeletedObservable: () => deleted,
    // The count lives outside the function, so ids such as `new-1` and `new-2` don't repeat
    // between the tests of a file, even though each has its own service.
    async createNewConversation() {
      createdCount += 1;
      const id = `new-${createdCount}`;
      return { ...open(id).value, id };
    },
    getConversation: async (id) => ({ ...open(id).value, id }),
    // The server's id is part of the state and may be set later by `change`, so the current states
    // are searched instead of keeping a second map.
    async getConversationByServerId(serverId) {
      const found = [...states].find(([, state]) => state.value.serverConversationId === serverId);
      if (!found) throw new Error('There is no such conversation');
      return { ...found[1].value, id: found[0] };
    },
    // Announces the deletion only; the states and the list keep their entries.
    async deleteConversations(conversationIds) {
      deleted.next({ conversationIds });
    },
    async appendManualMessages(messages) {
      // Each message is a state of its own, built on the latest one. Two messages for the same
      // chat therefore arrive in order and as two changes. Any type other than an assistant's
      // message becomes a question.
      for (const { conversationId, message = '', messageType, attachments } of messages) {
        const said =
          messageType === 'assistantMessage'
            ? createAnswer(message)
            : createQuestion(message, 'success', attachments);
        const state = open(conversationId);
        state.next({ ...state.value, messages: [...state.value.messages, said] });
      }
    },
    async updateConversationDraft(id, markdownDraft) {
      const state = open(id);
      state.next({ ...state.value, markdownDraft });
      return state.value;
    },
    // The settings stand in two places, the conversation and its entry in the list. Both are
    // updated, so pages that follow either one see the change.
    async updateConversationShareSettings(id, shareSettings) {
      const state = open(id);
      state.next({ ...state.value, shareSettings });
      const { serverConversationId } = state.value;
      const isChanged = (it: ConversationMetadata) =>
        it.serverConversationId === serverConversationId;
      list.next(list.value.map((it) => (isChanged(it) ? { ...it, shareSettings } : it)));
      return state.value;
    },
    refreshConversationList: async () => list.value,
    catchUpConversation() {},
    async followOtherDevices() {},
    async keepUnsentPrompt(id, text, isInNewChat) {
      unsentPrompts.set(id, text);
      // An emptied prompt or one in an older chat takes the id out again, so the set holds just
      // the new chats with text waiting.
      if (text && isInNewChat) begunChats.add(id);
      else begunChats.delete(id);
    },
    getUnsentPrompt: async (id) => unsentPrompts.get(id) ?? '',
    takeUnsentChat: async () => undefined,
    postUserMessage: post,
    postToolResponses: post,
    // `push` gives the new length, which is at least 1, so the caller is told that the request was
    // cancelled.
    cancelConversationRequest: (id) => cancelled.push(id) > 0,
    updateAssistantMessageProgress() {},
    loadSelectedModel: async () => null,
    loadSelectedAgent: async () => null,
    loadIsWebSearchEnabled: async () => true,
    ...others,
  });
  return {
    posted,
    cancelled,
    begunChats,
    list,
    deleted,
    // Merges the given fields over the current state. A list such as `messages` is replaced as a
    // whole, so a test has to pass the earlier ones along with the new.
    change(id: string, change: Partial<Conversation>) {
      const state = open(id);
      state.next({ ...state.value, ...change });
    },
  };
}

/**
 * The text serves as the id, too, which lets tests predict it. Messages in one chat need different
 * texts wherever their ids must differ.
 */
export function createQuestion(
  text: string,
  status: ConversationMessage['status'] = 'success',
  attachments: SourceDocument[] = [],
): ConversationMessage {
  const value = { text, attachments };
  return { id: text, status, messageType: { case: 'userMessage', value } };
}

export function createAnswer(
  text: string,
  status: ConversationMessage['status'] = 'success',
  cited: SourceDocument[] = [],
): ConversationMessage {
  const value = { text, cited, context: [] };
  return { id: text, status, messageType: { case: 'assistantMessage', value } };
}
