import { useAtom } from 'jotai';
import { useEffect, useMemo } from 'react';
import type { Conversation, ConversationMessage } from '#chat-model/conversation.ts';
import { isFromHere } from '#chat-model/conversation-info.ts';
import { isQuestion } from '#chat-model/last-turn.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { sendOrKeep } from '#ui/thread/prompt/send-or-keep.ts';
import { stateByConversation } from '#ui/thread/state-by-conversation.ts';
import { useStableCallback } from '#ui/thread/use-stable-callback.ts';
import type { Chat, SubmitOptions } from '../chat-part.ts';
import { hasNewQuestion, type KnownQuestions, noteQuestions } from './known-questions.ts';

const log = tagged('useRetryMessage');

interface Retry {
  known: KnownQuestions;
  /** The id of the question that was asked again, once the cloud has it. */
  id?: string;
}

const retriesAtom = stateByConversation<readonly Retry[]>([]);

const noMessages: readonly ConversationMessage[] = [];

/**
 * Asks the last question again: the same agents with what they were told, the model chosen now. The
 * places are those of questions that were asked so. What was only done on a card isn't asked again, or a
 * meeting would be made twice: the card itself is open again when that has failed.
 *
 * @param isDraftChanged since the last answer. What the user has written there would be missing in the next one.
 */
export function useRetryMessage(
  chat: Chat,
  conversation: Conversation | undefined,
  isDraftChanged: () => boolean,
) {
  const [retries, setRetries] = useAtom(retriesAtom(chat.conversationId));
  const messages = conversation?.messages ?? noMessages;
  const retry = useStableCallback(() => {
    const last = messages.findLast(isQuestion);
    if (last?.messageType.case !== 'userMessage') {
      log.warnRemoteNoPii('Not retry eligible - no user message found');
      return;
    }
    const { text, attachments, agentIds, agentPayload, llmIgnore, flairAction } =
      last.messageType.value;
    const begun: Retry = { known: noteQuestions(messages) };
    setRetries((others) => [...others, begun]);
    const options: SubmitOptions = {
      ...(agentIds && { agentIds }),
      attachments,
      isRetry: true,
      request: {
        ...(agentPayload && !isDraftChanged() && { agentPayload }),
        ...(llmIgnore && { llmIgnore }),
        ...(flairAction && { flairAction }),
      },
    };
    void sendOrKeep(
      () => chat.submitMessage(text, options),
      () => setRetries((others) => others.filter((it) => it !== begun)),
    );
  });

  const last = messages.findLast(isQuestion);
  useEffect(() => {
    if (!last || isFromHere(last)) return;
    const hasCome = ({ id, known }: Retry) => id === undefined && hasNewQuestion(messages, known);
    setRetries((all) =>
      all.some(hasCome) ? all.map((it) => (hasCome(it) ? { ...it, id: last.id } : it)) : all,
    );
  }, [last, messages, setRetries]);
  return {
    retry: last && isOnlyCardAction(last) ? undefined : retry,
    retriedPlaces: useMemo(() => findRetries(messages, retries), [messages, retries]),
  };
}

function findRetries(
  messages: readonly ConversationMessage[],
  retries: readonly Retry[],
): ReadonlySet<number> {
  if (retries.length === 0) return noPlaces;
  const ids = new Set(retries.map(({ id }) => id));
  const places = messages.flatMap((message, index) => {
    if (!isQuestion(message) || !ids.has(message.id)) return [];
    // Without the one before it, which may never have got to the cloud, it is nothing special.
    const text = textOf(message);
    return messages.slice(0, index).some((it) => isQuestion(it) && textOf(it) === text)
      ? index
      : [];
  });
  const underWay = retries.find(({ id }) => id === undefined);
  if (underWay) {
    // The question is shown before the service has it.
    const hasCome = hasNewQuestion(messages, underWay.known);
    places.push(hasCome ? messages.findLastIndex(isQuestion) : messages.length);
  }
  return new Set(places);
}

function isOnlyCardAction({ messageType }: ConversationMessage): boolean {
  if (messageType.case !== 'userMessage') return false;
  const { flairAction, text } = messageType.value;
  return flairAction !== undefined && !text;
}

const noPlaces: ReadonlySet<number> = new Set();

function textOf({ messageType }: ConversationMessage): string | undefined {
  return messageType.value?.text;
}
