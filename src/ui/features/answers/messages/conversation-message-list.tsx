import { replaceEqualDeep } from '@tanstack/react-query';
import { Fragment, type ReactNode, useEffect, useMemo, useRef } from 'react';
import type { ConversationMessage } from '#chat-model/conversation.ts';
import { collectFlair, findAnsweredActions } from '#chat-model/flair.ts';
import { isQuestion } from '#chat-model/last-turn.ts';
import { findOwnAttachments } from '#chat-model/repeated-attachments.ts';
import {
  AnsweredActionsContext,
  type AnswerHandlers,
  AnswerHandlersContext,
  IsAtWorkContext,
  IsAwaitedContext,
} from '../actions/answer-handlers.ts';
import { ConversationMessageRow } from './conversation-message-row.tsx';
import * as styles from './message-list.css.ts';
import { isShownMessage } from './shown-messages.ts';

export interface ConversationMessageListProps {
  messages: readonly ConversationMessage[];
  /** Leaves out the messages before this place. */
  firstShown?: number;
  /** A line with a text, which parts the messages before this place from the others. */
  divider?: { before: number; text: string } | undefined;
  /** The places of questions that were asked once more. */
  retriedPlaces?: ReadonlySet<number>;
  /** What the assistant does now, before the answer that it writes. Cards wait for its end. */
  progressComponent?: ReactNode;
  hideFirstUserMessage?: boolean;
  /** The user has waited for the first answer, which is here with the list. */
  isAwaited?: boolean;
  /** What users have chosen, such as answers to questions, is put into words for them. */
  hasMarkdownQuestions?: boolean;
  /** Keep the object: another one draws all messages anew. */
  handlers?: AnswerHandlers;
}

const noHandlers: AnswerHandlers = {};

/** What has been said in a conversation. */
export function ConversationMessageList({
  messages,
  firstShown = 0,
  divider,
  retriedPlaces,
  progressComponent,
  hideFirstUserMessage = false,
  isAwaited = false,
  hasMarkdownQuestions = false,
  handlers = noHandlers,
}: ConversationMessageListProps) {
  const awaited = useRef(isAwaited);
  // After the effects of the messages: a short answer may be whole when it is first drawn.
  useEffect(() => {
    awaited.current = Boolean(progressComponent);
  }, [progressComponent]);
  const first = hideFirstUserMessage ? messages.findIndex(isQuestion) : -1;
  const last = messages.findLastIndex(isShownMessage);
  const cards = useUnchangedParts(useMemo(() => collectCards(messages), [messages]));
  const attachments = useUnchangedParts(useMemo(() => findOwnAttachments(messages), [messages]));
  const actions = useUnchangedParts(useMemo(() => findAnsweredActions(messages), [messages]));
  // In one list, each keeps its state when the answer takes its place behind the progress.
  const rows = messages.flatMap((message, index) =>
    index >= firstShown && index !== first && isShownMessage(message)
      ? [
          // A question gets another id when the assistant has heard it, and stays the same row.
          <ConversationMessageRow
            key={String(index)}
            message={message}
            cards={cards[index]}
            attachments={attachments[index]}
            isLast={index === last}
            isMarkdown={hasMarkdownQuestions}
            isRetry={retriedPlaces?.has(index) ?? false}
          />,
        ]
      : [],
  );
  if (divider && divider.before > firstShown && divider.before < messages.length) {
    const place = rows.findIndex(({ key }) => Number(key) >= divider.before);
    const line = (
      <div key="divider" className={styles.divider}>
        {divider.text}
      </div>
    );
    if (place > 0) rows.splice(place, 0, line);
  }
  if (progressComponent) {
    const isAnswering = messages[last]?.messageType.case === 'assistantMessage';
    const progress = <Fragment key="progress">{progressComponent}</Fragment>;
    rows.splice(isAnswering ? rows.length - 1 : rows.length, 0, progress);
  }
  if (rows.length === 0) return null;
  return (
    <AnswerHandlersContext value={handlers}>
      <IsAtWorkContext value={Boolean(progressComponent)}>
        <AnsweredActionsContext value={actions}>
          <IsAwaitedContext value={awaited}>
            <div className={styles.list}>{rows}</div>
          </IsAwaitedContext>
        </AnsweredActionsContext>
      </IsAtWorkContext>
    </AnswerHandlersContext>
  );
}

/** By the place of their message. */
function collectCards(messages: readonly ConversationMessage[]) {
  const hasCards = ({ messageType }: ConversationMessage) =>
    messageType.case === 'assistantMessage' && Boolean(messageType.value.flair?.length);
  if (!messages.some(hasCards)) return [];
  return collectFlair(messages).map((list) => (list.length > 0 ? list : undefined));
}

/** What is as it was stays the same object: an answer that grows draws no other message anew. */
function useUnchangedParts<Value>(value: Value): Value {
  const former = useRef<Value>(undefined);
  const parts = useMemo(() => replaceEqualDeep(former.current, value), [value]);
  useEffect(() => {
    former.current = parts;
  }, [parts]);
  return parts;
}
