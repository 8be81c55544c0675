/*
 * Derives from a conversation how far its running answer is, and draws the progress steps while
 * the user waits. Two effects share a clock in a ref: the first starts or drops it as waiting
 * begins and ends, the second sends the steps with the time thought so far to the conversation
 * service. Their order matters, since effects run as declared and the second does nothing without
 * a clock.
 */
import { type ReactNode, useEffect, useRef } from 'react';
import type { Conversation, ProgressUpdate } from '#chat-model/conversation.ts';
import { conversationProgress, ProgressStep } from '#chat-model/progress.ts';
import { getp } from '#mesh/services.ts';
import { ServerDrivenProgress } from '#ui/features/answers/entry.ts';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';

export interface ShownConversationProgress {
  /** Says what the assistant is doing. */
  progressComponent: ReactNode;
  isWaitingForResponse: boolean;
  /** The answer is there, the questions that may follow it aren't. */
  showFollowUpSuggestionsSkeleton: boolean;
  isResponseContentComplete: boolean;
}

/**
 * One shared list, so that renders without updates don't look like a change to the effect that
 * depends on them.
 */
const noUpdates: readonly ProgressUpdate[] = [];

/** How far the running answer is. Tells the conversation, which remembers it for the finished one. */
export function useConversationProgress(
  conversationId: string,
  conversation: Conversation | undefined,
  { displayMode = 'animationOnly' }: { displayMode?: 'full' | 'animationOnly' } = {},
): ShownConversationProgress {
  const showsDescriptions = useFeatureEnabled('vesk_assist_2025_09_17_description_progress_update');
  const last = conversation?.messages.at(-1);
  // Until the assistant answers, the steps are those of the answer before.
  const updates =
    last?.status === 'streaming' ? (conversation?.progressUpdates ?? noUpdates) : noUpdates;
  const answerText =
    last?.messageType.case === 'assistantMessage' ? last.messageType.value.text : '';
  const progress = conversation && conversationProgress(conversation);
  const isWaitingForResponse = progress?.isWaitingForResponse ?? false;

  const thinking = useRef<{ startedAt: number; durationMs?: number }>(undefined);
  // An existing clock is kept, so the start stays that of the current wait.
  useEffect(() => {
    if (!isWaitingForResponse) thinking.current = undefined;
    else thinking.current ??= { startedAt: performance.now() };
  }, [isWaitingForResponse]);
  const isWriting = answerText !== '';
  // Before the first words each run measures anew; the run that sees them stores the duration, and
  // later ones reuse it. With a start at 1000, updates at 1500 and 2200 send 500 and 1200, words
  // at 3000 fix 2000, and an update at 3500 sends 2000 again.
  useEffect(() => {
    if (!thinking.current || updates.length === 0) return;
    const { startedAt, durationMs = performance.now() - startedAt } = thinking.current;
    // The assistant has thought until its first words.
    if (isWriting) thinking.current.durationMs = durationMs;
    getp('conversation')
      .updateAssistantMessageProgress(conversationId, [...updates], durationMs)
      .catch(() => {});
  }, [conversationId, updates, isWriting]);

  // Only the latest step counts for the skeleton, which goes as soon as a suggested question is
  // there or the wait ends.
  const steps = updates.map(({ step }) => step);
  return {
    progressComponent: isWaitingForResponse && (
      <ServerDrivenProgress
        updates={updates}
        isWaitingForResponse
        displayMode={displayMode}
        showsDescriptions={showsDescriptions}
        hasDraft={Boolean(conversation?.markdownDraft)}
        hasAnswerText={isWriting}
      />
    ),
    isWaitingForResponse,
    showFollowUpSuggestionsSkeleton:
      isWaitingForResponse &&
      steps.at(-1) === ProgressStep.STEP_SUGGESTED_QUERIES_GENERATION &&
      conversation?.suggestedQueries.length === 0,
    isResponseContentComplete: progress?.isResponseContentComplete ?? false,
  };
}
