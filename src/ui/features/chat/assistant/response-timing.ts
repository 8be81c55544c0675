/*
 * Times an answer from the moment given to markNewUserMessage, with two effects that share one
 * ref. The first records when streaming text appears, the second when the answer has succeeded;
 * the second then clears the ref, so a question yields each metric at most once.
 */
import { useEffect, useMemo, useRef } from 'react';
import type { Conversation } from '#chat-model/conversation.ts';
import { createMetrics } from '#runtime/metrics/metrics.ts';

const metrics = createMetrics('chat-conversation');

/** Measures how long the user waits for the first words and for the end of each answer. */
export function useResponseTimingMarks(conversation: Conversation | undefined): {
  /** @param time Milliseconds since the epoch. */
  markNewUserMessage: (time: number) => void;
} {
  const asked = useRef<{ at: number; hasWords: boolean }>(undefined);
  const last = conversation?.messages.at(-1);
  const isAnswer = last?.messageType.case === 'assistantMessage';
  const hasWords =
    last?.status === 'streaming' &&
    last.messageType.case === 'assistantMessage' &&
    last.messageType.value.text !== '';
  const isComplete = isAnswer && last.status === 'success';
  useEffect(() => {
    if (!hasWords || !asked.current || asked.current.hasWords) return;
    asked.current.hasWords = true;
    metrics.recordStatRemote('time_to_first_words', Date.now() - asked.current.at);
  }, [hasWords]);
  useEffect(() => {
    // An answer that arrives whole, without having been seen streaming with text, records neither
    // time.
    if (!isComplete || !asked.current?.hasWords) return;
    metrics.recordStatRemote('time_to_complete_answer', Date.now() - asked.current.at);
    asked.current = undefined;
  }, [isComplete]);
  // The same object on each render, so it can be a dependency of effects and callbacks.
  return useMemo(
    () => ({
      markNewUserMessage(at) {
        asked.current = { at, hasWords: false };
      },
    }),
    [],
  );
}
