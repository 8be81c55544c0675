/*
 * Makes one conversation into the object that the chat screen works with, together with the runner
 * of its tool calls. What the user sends is put into an atom as a message on its way and handed to
 * `submitMessage`, which gets `post` for the finished request; results of tools go out through the
 * same `post`. The atom also holds the controller that stops the sending, so `send` fills it
 * before it submits, and a failure to submit or to post empties it. Requests take the preferences
 * and the draft as they are at the moment of sending.
 */
import { useQuery } from '@tanstack/react-query';
import { useAtom, useStore } from 'jotai';
import { useMemo } from 'react';
import { useLocation } from 'react-router';
import { actionSurface } from '#analytics/events/action-surface.ts';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import type { Conversation, ConversationMessage } from '#chat-model/conversation.ts';
import { findCallingAgent, findPendingToolCalls } from '#chat-model/pending-tool-calls.ts';
import type { PostMessageRequest } from '#chat-model/post-message.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { drawnCardTypes } from '#ui/features/answers/entry.ts';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import { useStableCallback } from '#ui/thread/use-stable-callback.ts';
import { messageSentEvent } from '../chat-events.ts';
import type { Chat, PostMessage, SubmitOptions } from '../chat-part.ts';
import { chatPreferences, useSelectedModel } from '../preferences/chat-preferences.ts';
import { type ToolCallsRunner, useToolCallsRunner } from '../tools/use-tool-calls-runner.ts';
import { messageOnItsWayAtom, messageOptionsAtom } from './chat-state.ts';
import { useDailySummary } from './daily-summary.ts';
import { noteQuestions } from './known-questions.ts';
import { useResponseTimingMarks } from './response-timing.ts';
import { postToService, type Submission, submitMessage } from './submit-message.ts';

const log = tagged('chat-assistant');

export interface UseChatOptions {
  conversationId: string;
  conversation: Conversation | undefined;
  focusInput: () => void;
  shared?: Submission['shared'];
  /** JSON for the agent that writes the draft. */
  getAgentPayload: () => string | undefined;
  /** The agents that answer unless the user or the message names others. */
  defaultAgentIds?: string[] | undefined;
  /**
   * Takes the place of `postToService`. It gets the finished request and the signal of the message
   * on its way.
   */
  overridePostUserMessage?: PostMessage | undefined;
}

/** A chat on the screen, as everything in it uses it. */
export function useChat({
  conversationId,
  conversation,
  focusInput,
  shared,
  getAgentPayload,
  defaultAgentIds,
  overridePostUserMessage = postToService,
}: UseChatOptions): { chat: Chat; toolCallsRunner: ToolCallsRunner } {
  const store = useStore();
  const onItsWay = messageOnItsWayAtom(conversationId);
  const post = (request: PostMessageRequest) => {
    // Results of tools can be posted while no message is on its way. They get a fresh controller
    // then, whose signal nobody aborts.
    const { signal } = store.get(onItsWay)?.stop ?? new AbortController();
    // The async wrapper turns an error that is thrown at once into a rejection, so that the one
    // `catch` below sees both kinds.
    const posted = (async () => overridePostUserMessage(request, signal))();
    posted.catch((error: unknown) => {
      log.errorRemoteNoPii('A message could not be posted', error);
      // The chat would wait for its answer.
      store.set(onItsWay, undefined);
    });
  };
  const { reportQepEvent } = useAnalytics();
  const { markNewUserMessage } = useResponseTimingMarks(conversation);
  useDailySummary(conversation);
  const [messageOptions, setMessageOptions] = useAtom(messageOptionsAtom(conversationId));
  const surface = actionSurface(useLocation().pathname);
  const preferences = useMessagePreferences();
  // A function, because the draft may change between drawing and sending. An empty payload is left
  // out like a missing one.
  const getPreferences = () => {
    const agentPayload = getAgentPayload();
    return { ...preferences, ...(agentPayload && { agentPayload }) };
  };
  const messages = conversation?.messages ?? noMessages;
  // Searched again when the messages change, not with each drawing; `noMessages` keeps this true
  // for a chat without a conversation.
  const pending = useMemo(() => findPendingToolCalls(messages), [messages]);
  const toolCallsRunner = useToolCallsRunner(
    findCallingAgent(messages),
    pending,
    useStableCallback(async (toolResponses, agentId) => {
      const { searchParams, skipPersistence, agentIds } = messageOptions;
      // An `agentId` that comes with the results wins over the chat's own agents: with "write" and
      // options of ["sales"], the request names ["write"]. With neither, the field is left out.
      post({
        ...getPreferences(),
        conversationId,
        messageType: 'toolResponses',
        toolResponses,
        source: 'compose_chat_pane',
        sourceInfo: { name: 'compose_chat_pane' },
        ...((agentId ?? agentIds) && { agentIds: agentId ? [agentId] : agentIds }),
        ...(searchParams && { searchParams }),
        ...(skipPersistence && { skipPersistence }),
      });
    }),
    messages,
  );

  // Rejects when the submission fails or is stopped, after the message on its way has gone from
  // the screen.
  const send = useStableCallback(async (text: string, options: SubmitOptions = {}) => {
    const stop = new AbortController();
    const { signal } = stop;
    // The user sees it at once, however long its attachments take.
    store.set(onItsWay, {
      known: noteQuestions(conversation?.messages ?? []),
      message: createMessageOnItsWay(text, options),
      stop,
    });
    // The signal stays as long as the window: a listener would keep the whole conversation with it.
    const listening = new AbortController();
    // Can only reject, with the reason of the abort, so in the race below it ends the waiting and
    // can't pass for a success.
    const stopped = new Promise<never>((_, reject) => {
      const options = { once: true, signal: listening.signal };
      signal.addEventListener('abort', () => reject(signal.reason), options);
    });
    try {
      const isSubmitted = submitMessage(
        text,
        // What was said before stays in front of the user's own part.
        shared ? { preserveForkHistory: true, ...options } : options,
        {
          chat,
          conversation,
          preferences: getPreferences(),
          surface,
          shared,
          defaultAgentIds,
          cancelToolCalls: toolCallsRunner.cancelToolCalls,
          onPost(veskChatQuerySource) {
            markNewUserMessage(Date.now());
            reportQepEvent(messageSentEvent(veskChatQuerySource, conversationId));
          },
          post,
          signal,
        },
      );
      // A stop ends the waiting at once, even if `submitMessage` is still busy with attachments.
      // That work isn't ended by the race; it has the signal to go by.
      await Promise.race([isSubmitted, stopped]);
    } catch (error) {
      store.set(onItsWay, undefined);
      throw error;
    } finally {
      listening.abort();
    }
  });
  const focus = useStableCallback(focusInput);
  // `send` reads this constant although it is declared above it. That works because `send` runs
  // after the drawing in which both were made.
  const chat = useMemo<Chat>(
    () => ({
      conversationId,
      conversation,
      messageOptions,
      setMessageOptions,
      submitMessage: send,
      focusInput: focus,
    }),
    [conversationId, conversation, messageOptions, setMessageOptions, send, focus],
  );
  return { chat, toolCallsRunner };
}

/**
 * One array for the whole module: a new one for each drawing would make the memo of the pending
 * tool calls useless.
 */
const noMessages: readonly ConversationMessage[] = [];

/** Who has answered last: the results of its tools go there. */
function createMessageOnItsWay(
  text: string,
  { attachments = [] }: SubmitOptions,
): ConversationMessage {
  const timestamp = new Date();
  return {
    id: `pending-${timestamp.getTime()}`,
    timestamp,
    status: 'pending',
    messageType: { case: 'userMessage', value: { text, attachments } },
  };
}

/**
 * What isn't known is left out instead of being sent as undefined. Until the query has data there
 * is no `userPreferenceOptions`, while a loaded `false` is sent.
 */
function useMessagePreferences() {
  const model = useSelectedModel();
  const { data: enableWebSearch } = useQuery(chatPreferences.isWebSearchEnabled);
  const computeLiveEvals = useFeatureEnabled('vesk_2025_08_18_compute_chat_live_evals');
  return {
    flairCapabilities: [...drawnCardTypes],
    // Callers may mean "Best" by either.
    ...(model && model !== 'default' && { model }),
    ...(enableWebSearch !== undefined && { userPreferenceOptions: { enableWebSearch } }),
    ...(computeLiveEvals && { diagnosticsConfig: { computeLiveEvals } }),
  };
}
