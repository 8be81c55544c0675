/*
 * Lays out a session as a thread: groups of messages in the middle, the footer with the prompt
 * below. A prompt goes from the footer or the empty session through send to useCoworkSendPrompt,
 * whose sentItem comes back into the groups until the session has the question itself. Without a
 * state it shows that the session is starting, and the keyboard is taken once the state is there.
 */
import { type ReactNode, useEffect, useRef } from 'react';
import type { ThinkingItem } from '#chat-model/cowork/item-kinds.ts';
import type { CoworkItem, CoworkSessionState } from '#chat-model/cowork/session-state.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import type { CoworkSession } from '#services/cowork-agent/contract.ts';
import { ShimmerText } from '#ui/design/shimmer-text/shimmer-text.tsx';
import { Thread } from '#ui/thread/thread.tsx';
import type { ThreadHandle } from '#ui/thread/thread-handle.ts';
import { useStableCallback } from '#ui/thread/use-stable-callback.ts';
import type { ActiveFile } from '../files/active-file.ts';
import { PlanCard } from '../items/plan-card.tsx';
import { StatusMark } from '../items/status-mark.tsx';
import { ThinkingSection } from '../items/thinking-section.tsx';
import { TurnGroupList } from '../items/turn-group-list.tsx';
import type { PromptSubmission, SendPrompt } from '../prompt/submission.ts';
import { useCoworkSendPrompt } from '../prompt/use-cowork-send-prompt.ts';
import { EmptySession } from './empty-session.tsx';
import * as styles from './session-chat.css.ts';
import { SessionFooter } from './session-footer.tsx';
import { useTurnGroups } from './use-turn-items.ts';

export interface ConversationProps {
  session: CoworkSession;
  /** Undefined while the session or its first prompt is on its way. */
  state: CoworkSessionState | undefined;
  firstPrompt: PromptSubmission | undefined;
  items: readonly CoworkItem[];
  /**
   * Counts what the session has, without the prompt that was just sent.
   */
  questionCount: number;
  activeFile: ActiveFile | undefined;
  /** What had the keyboard when the session was opened. */
  openedFrom: Element | null;
  /** What follows the messages. */
  children?: ReactNode;
  onSent: () => void;
}

/**
 * One array for all renders, so that the prop of ThinkingSection doesn't change each time.
 */
const noItems: readonly ThinkingItem[] = [];

/** What the user and the agent have said, what the agent did, and the way on. */
export function Conversation({
  session,
  state,
  firstPrompt,
  items,
  questionCount,
  activeFile,
  openedFrom,
  children,
  onSent,
}: ConversationProps) {
  const { t } = useTranslation();
  const threadRef = useRef<ThreadHandle>(null);
  // sentItem is for the messages; the rest goes on to the footer, with `send` replaced by the one
  // below.
  const { sentItem, ...sending } = useCoworkSendPrompt(session, {
    questionCount,
    firstPrompt: firstPrompt?.prompt,
  });
  const send = useStableCallback<Parameters<SendPrompt>, ReturnType<SendPrompt>>(
    async (...submission) => {
      // Passes on all arguments, as the second one may give a newer text of the prompt.
      const hasArrived = await sending.send(...submission);
      // A prompt that failed is not reported as sent, but the caller still gets the false, so that
      // it can keep the text.
      if (hasArrived) onSent();
      return hasArrived;
    },
  );
  const { groups, itemsByPlan, plan } = useTurnGroups(state, items, sentItem);
  const isReady = state !== undefined;
  useEffect(() => {
    // The body is the active element when nothing has the focus, for instance after the focused
    // element was removed. That counts as not having gone on.
    const { activeElement, body } = document;
    // Until the agent is ready, they may have gone on to a button, which the next key is for.
    const hasGoneOn = activeElement !== openedFrom && activeElement !== body;
    if (isReady && !hasGoneOn) threadRef.current?.takeFreeKeyboard();
  }, [isReady, openedFrom]);

  // Without a state the status is idle, so nothing looks as if it were running while the session
  // starts.
  const status = state?.turnProgress.status ?? 'idle';
  const isRunning = status !== 'idle';
  // Undefined when there are no groups; then no thinking is shown either.
  const last = groups.at(-1);
  // Between two things that it does, the agent thinks of the next one.
  const isThinking = (status === 'thinking' || status === 'processing') && last && 'item' in last;
  // lastQuestion includes the prompt that was just sent. With 2 questions and one on its way it is
  // 3, and it stays 3 when the session reports that question and sentItem goes away.
  return (
    <Thread
      ref={threadRef}
      label={session.title}
      messageCount={groups.length}
      lastQuestion={questionCount + (sentItem ? 1 : 0)}
      footer={
        <SessionFooter
          session={session}
          state={state}
          firstPrompt={firstPrompt}
          items={items}
          activeFile={activeFile}
          threadRef={threadRef}
          sending={{ ...sending, send }}
        />
      }
    >
      {(firstShown) => (
        <TurnGroupList
          groups={groups}
          firstShown={firstShown}
          isRunning={isRunning}
          itemsByPlan={itemsByPlan}
        >
          {isReady && groups.length === 0 && !isRunning && (
            <EmptySession session={session} onSend={send} />
          )}
          {!isReady && (
            <div className={styles.starting}>
              <StatusMark status="inProgress" />
              <ShimmerText>{t('cowork_initializing_session')}</ShimmerText>
            </div>
          )}
          {isThinking && !plan && <ThinkingSection items={noItems} isStreaming />}
          {plan && (
            <PlanCard
              steps={plan.steps}
              itemsByStep={itemsByPlan.get(plan.startTurnId) ?? []}
              isRunning={isRunning}
            />
          )}
          {children}
        </TurnGroupList>
      )}
    </Thread>
  );
}
