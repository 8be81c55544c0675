/*
 * Builds the conversation service from its parts and provides it as 'conversation'. The parts
 * share one key-value store, one cloud client and one registry of chats: questions go through
 * turns, other changes of messages through the registry, and the history through the list.
 * Deletions are announced on two subjects, before the work and after it. Callbacks tie the parts
 * together, so the order of construction matters, and so does the order in which a logout takes
 * them down.
 */
import { deepEqual } from 'fast-equals';
import { defer, map, Subject } from 'rxjs';
import type { Conversation, ConversationMessage, MessageType } from '#chat-model/conversation.ts';
import { diffConversation } from '#chat-model/conversation-change.ts';
import type { ManualMessage, PostMessageRequest } from '#chat-model/post-message.ts';
import { createConversationServerClient } from '#chat-model/server-client.ts';
import { getp, provide } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import { registerLogoutCallback } from '#services/logout/client.ts';
import type { LeftWork } from '#services/logout/left-work.ts';
import { sendAfterStart } from '../after-start.ts';
import { AnswerComparisons } from './answer-comparisons.ts';
import { BroughtAnswers } from './brought-answers.ts';
import { ChatDiagnostics } from './chat-diagnostics.ts';
import { CloudClock } from './cloud-clock.ts';
import type { ConversationService, DeletedConversations } from './contract.ts';
import { ConversationBroadcaster } from './conversation-broadcaster.ts';
import { createConversationKvStore } from './conversation-kv-store.ts';
import { ConversationListCache } from './conversation-list-cache.ts';
import { createConversationLog } from './conversation-log.ts';
import { ConversationRegistry } from './conversation-registry.ts';
import { ConversationStorage } from './conversation-storage.ts';
import { ConversationTurns } from './conversation-turns.ts';
import { isFlagOn } from './is-flag-on.ts';
import { createKeptHistory } from './kept-history.ts';
import { LeftQuestions } from './left-questions.ts';
import { OpenAnswers } from './open-answers.ts';
import { OtherDevices } from './other-devices.ts';
import { streamAnswer } from './stream-answer.ts';
import { UnheardChats } from './unheard-chats.ts';
import { UnsentDrafts } from './unsent-drafts.ts';
import { UnsentPrompts } from './unsent-prompts.ts';
import { createUserPreferences } from './user-preferences.ts';
import { createWorkflowAgents } from './workflow-agents.ts';

const log = tagged('service-conversation');

/** @param namespace keeps what this machine has of all chats. */
export function startConversationService(namespace: KvNamespace, leftWork: LeftWork) {
  const store = createConversationKvStore(namespace);
  const diagnostics = new ChatDiagnostics(store);
  const clock = new CloudClock();
  const cloud = getp('hvk-api');
  // Calls of this client run inside clock.read and ask for the response headers. OpenAnswers takes
  // its times from the same clock, so they can be compared with the cloud's own timestamps even if
  // this machine's clock is wrong.
  const server = createConversationServerClient((...call) =>
    clock.read(() => cloud.callApiV2WithResponseHeaders(...call)),
  );
  const list = new ConversationListCache(server, createKeptHistory(store));
  const storage = new ConversationStorage(store);
  const unheard = new UnheardChats(storage);
  const unsentPrompts = new UnsentPrompts(store);
  const broadcaster = new ConversationBroadcaster();
  const openAnswers = new OpenAnswers(store, clock);
  // Emits before a deletion begins, and deleted once it is over. A Subject repeats nothing, so
  // whoever subscribes later misses what went before.
  const deleting = new Subject<DeletedConversations>();
  const deleted = new Subject<DeletedConversations>();
  /** What is kept beside chats that are gone, by either id. */
  const forgetRest = async (ids: readonly string[]) => {
    // Callers may pass local and server ids together: OpenAnswers.end returns without writing for
    // an id it doesn't hold.
    await unsentPrompts.forget(ids);
    for (const id of ids) await openAnswers.end(id);
  };
  const registry = new ConversationRegistry({
    storage,
    server,
    list,
    broadcaster,
    openAnswers,
    // Follows the same path as a deletion by the user, but without asking the cloud to delete. The
    // callback uses registry itself, which works because it runs after the constructor has
    // returned. conversationIds holds the server id, and localIds tells windows which of their
    // chats is meant.
    async onDeletedElsewhere(id, serverId) {
      const conversationIds = [serverId];
      deleting.next({ conversationIds });
      unheard.forget([id]);
      await registry.forget(id, serverId);
      await forgetRest([id, serverId]);
      deleted.next({ conversationIds, localIds: [id] });
    },
  });
  const unsentDrafts = new UnsentDrafts(registry, storage);
  const leftQuestions = new LeftQuestions(() => unsentDrafts.listChats(), storage, unheard);
  // Each registration gives back a function that the logout callback calls with its reason, before
  // anything is cleared.
  const leaving = [
    leftWork.register('chat-drafts', unsentDrafts),
    leftWork.register('chat-questions', leftQuestions),
  ];
  sendAfterStart(() => unsentDrafts.sendAll());
  // getRowAppender is taken out because streamAnswer needs it; the rest is spread into the service
  // below and so becomes callable from outside.
  const { getRowAppender, ...conversationLog } = createConversationLog(store);
  // Without metadata from the cloud the chat stays marked as unheard, which keeps it in the
  // observed list. The cached list is updated before the mark goes, so that the chat is in at
  // least one of the two throughout.
  const noteInHistory = async (serverId: string, id: string) => {
    const metadata = await server.getMetadata(serverId);
    if (!metadata) return;
    await list.updateCachedConversationMetadata(serverId, metadata);
    unheard.forget([id]);
  };
  const turns = new ConversationTurns(registry, {
    broadcaster,
    openAnswers,
    ask: (question) => streamAnswer(question, getRowAppender),
    // Passed as a function, so the flag is read when turns asks and not once at the start.
    canExcludeHistory: () => isFlagOn('vesk_2026_04_07_conversations_get_response_exclude_history'),
    record: (answer) => diagnostics.add(answer),
    noteInHistory,
    noteUnheard: (id, conversation) => unheard.note(id, conversation),
  });
  const comparisons = new AnswerComparisons({
    registry,
    turns,
    server,
    noteInHistory,
    // Stops the turn before the registry drops the chat, in the same order as deleteConversations.
    async discard(id) {
      deleting.next({ conversationIds: [id] });
      await turns.discard([id]);
      await registry.discard(id);
    },
  });
  // The list is fetched anew before the registry compares its chats with it. A failure in either
  // step goes to OtherDevices, which logs it and doesn't count the look, so the next call tries
  // again at once.
  const otherDevices = new OtherDevices(async () => {
    await registry.compareWith(await list.refreshConversationsList());
  });
  const broughtAnswers = new BroughtAnswers(registry);
  // A chat may still have compared answers to choose from. They are settled first, so that the new
  // message goes on from one settled conversation.
  const post = async (request: PostMessageRequest, what: string) => {
    const { conversationId: id } = request;
    if (comparisons.othersOf(id).length > 0) await comparisons.settle(id);
    await turns.post(request, what);
  };
  // For methods that return before their change is done: the caller doesn't learn of a failure, it
  // is logged here. Without the catch it would be an unhandled rejection.
  const inBackground = (work: Promise<unknown>) => {
    work.catch((error: unknown) => {
      log.errorRemoteNoPii('Failed to change a conversation', error);
    });
  };

  // The order matters. Left work goes first, while drafts and chats are still there to be sent.
  // Then comparisons and turns are discarded, so that running answers don't add to what is being
  // cleared, and the stores are emptied after the parts that write to them.
  registerLogoutCallback('conversation', async (reason) => {
    await Promise.all(leaving.map((leave) => leave(reason)));
    await comparisons.discardAll();
    await turns.discardAll();
    await registry.clear();
    // The list would write what it still holds.
    list.clear();
    unheard.clear();
    // Clearing flushes a last write into the store, so it has to come before store.clear; the
    // other way round, an entry for open answers would be left behind.
    await openAnswers.clear();
    await store.clear();
    await storage.clear();
    diagnostics.clear();
  });

  const service: ConversationService = {
    postUserMessage: (request) => post(request, 'user message'),
    postToolResponses: (request) => post(request, 'tool responses'),
    observeConversation: (id) => registry.getConversationObservable(id),
    followConversation: (id) =>
      defer(() => {
        // defer gives each subscriber its own former state. The first change is worked out against
        // undefined, later ones against the conversation this subscriber saw last; a shared
        // variable would let one window swallow another's changes.
        let before: Conversation | undefined;
        return registry.getConversationObservable(id).pipe(
          map((conversation) => {
            const change = diffConversation(before, conversation);
            before = conversation;
            return change;
          }),
        );
      }),
    bringAnswer: (id) => broughtAnswers.begin(id),
    // Building the array calls every stop and cancel before includes looks at the results. A chain
    // of || would end at the first true and leave the other answers running. The result is true if
    // at least one of them returned true.
    cancelConversationRequest: (id) =>
      [
        broughtAnswers.stop(id),
        ...[id, ...comparisons.othersOf(id)].map((it) => turns.cancel(it)),
      ].includes(true),

    postComparedMessage: (request, second) => comparisons.ask(request, second),
    observeComparison: (id) => comparisons.observe(id),
    retryComparedAnswer: (id, answerId) => comparisons.askAgain(id, answerId),
    chooseComparedAnswer: (id, answerId) => comparisons.choose(id, answerId),

    createNewConversation: () => registry.createNewConversation(),
    getConversation: (id) => registry.getConversation(id),
    getConversationByServerId: (id) => registry.getConversationByServerId(id),
    // Returns the new chat as it was created; the messages are written in the background and reach
    // the caller by observing it. An empty source leads to no write at all.
    async cloneConversation(id) {
      const { messages, clientContext, stackId } = await registry.getConversation(id);
      const clone = await registry.createNewConversation();
      if (messages.length > 0) {
        const options = { clientContext, stackId };
        inBackground(registry.updateConversationMessages(clone.id, messages, options));
      }
      return clone;
    },
    refreshConversation: (id) => registry.refreshConversation(id),
    catchUpConversation: (id) => registry.catchUp(id),
    // Takes ids that resolveIds turns into local ones. Comparisons and turns are discarded before
    // the registry deletes, and what is kept beside the chats is forgotten under both kinds of id.
    async deleteConversations(conversationIds) {
      deleting.next({ conversationIds });
      let localIds: string[] = [];
      try {
        ({ localIds } = await registry.resolveIds(conversationIds));
        await comparisons.discard(localIds);
        await turns.discard(localIds);
        unheard.forget(localIds);
        await registry.deleteConversations(conversationIds);
        await forgetRest([...localIds, ...conversationIds]);
      } finally {
        // Sent on failure too, so that each deleting is followed by a deleted. If the ids couldn't
        // be resolved, localIds is empty.
        deleted.next({ conversationIds, localIds });
      }
    },
    conversationsDeletingObservable: () => deleting,
    conversationsDeletedObservable: () => deleted,

    keepUnsentPrompt: (id, text, isInNewChat) =>
      unsentPrompts.keep(registry.idsOf(id), { text, isInNewChat }),
    getUnsentPrompt: async (id) => unsentPrompts.find(await registry.idsOf(id)),
    // A chat left with an unsent prompt is made known to the registry as new before its id is
    // handed out.
    async takeUnsentChat() {
      const id = await unsentPrompts.takeLeftChat();
      if (id) registry.noteNew(id);
      return id;
    },

    // The first message decides for all: its conversation, its stackId and, if it has one, its
    // clientContext. An empty list is logged and changes nothing.
    async appendManualMessages(manual, shouldReplaceLast = false, response) {
      const [first] = manual;
      if (!first) {
        const warning = 'appendManualMessages called with empty messages; ignoring';
        log.warnRemoteNoPii(warning);
        return;
      }
      const { conversationId: id, stackId = '' } = first;
      const conversation = await registry.getConversation(id);
      const added = manual.map((message) => toMessage(message, stackId));
      const { messages } = conversation;
      // With [question, old] and one added message, replacing gives [question, added]; without it,
      // all three stay. An empty conversation stays empty under slice. The comparison below looks
      // at the untouched messages, so a repeated replacement is recognised too.
      const kept = shouldReplaceLast ? messages.slice(0, -1) : messages;
      // Pages that are built anew say the same again.
      if (hasSameContent(messages.slice(-added.length), added)) return;
      inBackground(
        registry.updateConversationMessages(id, [...kept, ...added], {
          response,
          clientContext: first.clientContext ?? conversation.clientContext,
        }),
      );
    },
    // Unlike appendManualMessages, this waits for the write, lets its failure reach the caller and
    // doesn't look for repetitions.
    async appendFullMessages(id, messages, response) {
      const { messages: existing } = await registry.getConversation(id);
      await registry.updateConversationMessages(id, [...existing, ...messages], { response });
    },
    async replaceAllMessages(id, messages, response) {
      await registry.updateConversationMessages(id, messages, { response });
    },
    replaceConversationMessages(id, messages, progressUpdates, serverId = '', clientContext) {
      // A response is built if there is progress or a server id; with neither, the registry gets
      // undefined and just the messages change.
      const response =
        progressUpdates || serverId
          ? { serverConversationId: serverId, suggestedQueries: [], progressUpdates }
          : undefined;
      inBackground(registry.updateConversationMessages(id, messages, { response, clientContext }));
    },
    clearConversation(id) {
      inBackground(registry.updateConversationMessages(id, []));
    },
    updateConversationDraft: (id, markdown, basis) =>
      registry.updateConversationDraft(id, markdown, basis),
    sendUnsent: () => unsentDrafts.sendAll(),
    updateAssistantMessageProgress: (id, progressUpdates, thoughtDurationMs) =>
      turns.noteProgress(id, { progressUpdates, thoughtDurationMs }),
    updateConversationShareSettings: (id, settings) =>
      registry.updateConversationShareSettings(id, settings),

    getConversationList: () => list.getConversationsList(),
    refreshConversationList: () => list.refreshConversationsList(),
    observeConversationList: () => unheard.addTo(list.metadatasObservable()),
    // Keeps the stored chats that have no server id yet, in reverse order of storage: a, b, c with
    // b known to the cloud gives c, a. The spread makes a copy, so reverse doesn't turn round the
    // loaded rows themselves.
    async getUnheardConversations() {
      const rows = [...(await storage.loadConversations())].reverse();
      return rows.flatMap(([id, row]) => (row.serverConversationId ? [] : { ...row, id }));
    },
    followOtherDevices: () => otherDevices.look(),
    getConversationMetadata: (id) => list.getConversationMetadata(id),
    pinConversation: (id, isPinned) => list.pinConversation(id, isPinned),
    async updateConversationMetadata(id, metadata) {
      const { title } = metadata;
      // The open chat gets its new title before the cloud has agreed. The former one is kept to be
      // put back if the cloud refuses; without a title in the metadata the registry isn't touched.
      const former =
        title === undefined
          ? undefined
          : await registry.updateConversationTitleByServerId(id, title);
      try {
        return await list.updateConversationMetadata(id, metadata);
      } catch (error) {
        // Compared with undefined, so that a former title that was empty is restored as well. The
        // error still goes to the caller.
        if (former !== undefined) await registry.updateConversationTitleByServerId(id, former);
        throw error;
      }
    },

    ...conversationLog,
    setDiagnosticsEnabled: (isEnabled) => diagnostics.setEnabled(isEnabled),
    addDiagnosticsLog: (entry) => diagnostics.add(entry),
    clearDiagnosticsLogs: () => diagnostics.clear(),
    observeDiagnosticsLogs: () => diagnostics.observe(),
    getDiagnosticsLogs: () => diagnostics.state,
    ...createUserPreferences(store),
    ...createWorkflowAgents(store),
  };
  return provide('conversation', service, { dependencies: ['hvk-api'] });
}

/**
 * The message counts as finished from the start: status success, the present time and no id of its
 * own. Any messageType other than assistantMessage makes it a user message.
 */
function toMessage(manual: ManualMessage, stackIdScope: string): ConversationMessage {
  return { id: '', timestamp: new Date(), status: 'success', messageType: toType() };

  function toType(): MessageType {
    const { message: text = '', rephrased = '', attachments = [], llmIgnore = false } = manual;
    const { agentPayload } = manual;
    if (manual.messageType === 'assistantMessage') {
      return { case: 'assistantMessage', value: { text, cited: [], context: [], isCached: false } };
    }
    // agentPayload is left out rather than set to undefined, because deepEqual tells a missing key
    // from an undefined one.
    const value = {
      text,
      rephrased,
      attachments,
      llmIgnore,
      stackIdScope,
      ...(agentPayload && { agentPayload }),
    };
    return { case: 'userMessage', value };
  }
}

/**
 * Order and number count as well: if fewer messages exist than were added, the lengths differ and
 * the result is false. Timestamps are dropped because toMessage sets the present time, so a
 * repeated message would otherwise look new.
 */
function hasSameContent(
  some: readonly ConversationMessage[],
  others: readonly ConversationMessage[],
): boolean {
  const timeless = (messages: readonly ConversationMessage[]) =>
    messages.map(({ timestamp: _, ...message }) => message);
  return deepEqual(timeless(some), timeless(others));
}
