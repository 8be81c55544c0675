/*
 * Follows the state of one session and decides what stands in its place: an error with a retry, a
 * spinner or the conversation. The same state is turned into a status for the parent, which also
 * hears when the chat is ready. A session with a first prompt counts as ready only when it has a
 * question, so until then the conversation gets no state and shows that it is starting.
 */
import { type ReactNode, useEffect, useState } from 'react';
import {
  agentStatusForTurnProgress,
  type CoworkAgentStatus,
  findPendingPlan,
} from '#chat-model/cowork/agent-status.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import type { CoworkSession } from '#services/cowork-agent/contract.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Spinner } from '#ui/design/progress/spinner.tsx';
import type { ActiveFile } from '../files/active-file.ts';
import type { PromptSubmission } from '../prompt/submission.ts';
import { Conversation } from './conversation.tsx';
import * as styles from './session-chat.css.ts';
import { useCoworkSessionState } from './use-cowork-session-state.ts';
import { useTurnItems } from './use-turn-items.ts';

export interface SessionChatProps {
  session: CoworkSession;
  /** A prompt that is on its way to a session that was just made. */
  firstPrompt: PromptSubmission | undefined;
  /** Called when the first prompt has arrived, or when there was none. */
  onReady: () => void;
  onStatusChange: (status: CoworkAgentStatus) => void;
  activeFile: ActiveFile | undefined;
  /** What follows the messages. */
  children?: ReactNode;
  onSent: () => void;
}

/** An open session. Each one gets a chat of its own. */
export function SessionChat({
  session,
  firstPrompt,
  onReady,
  onStatusChange,
  ...others
}: SessionChatProps) {
  const { t } = useTranslation();
  // Read during the first render, before an effect of the conversation can move the focus, and
  // kept from then on.
  const [openedFrom] = useState(() => document.activeElement);
  const { progress, retry } = useCoworkSessionState(session.id);
  const state = progress.status === 'open' ? progress.state : undefined;
  const { items, questionCount } = useTurnItems(state);
  // An open session with a first prompt and 0 questions is not ready yet; the first question makes
  // it so.
  const isReady = state !== undefined && (!firstPrompt || questionCount > 0);
  // A failure goes before everything else, also while the first prompt is on its way.
  const status: CoworkAgentStatus =
    progress.status === 'failed'
      ? 'error'
      : isReady
        ? agentStatusForTurnProgress(state.turnProgress, findPendingPlan(items) !== undefined)
        : 'initializing';
  useEffect(() => onStatusChange(status), [onStatusChange, status]);
  useEffect(() => {
    if (isReady) onReady();
  }, [onReady, isReady]);

  if (progress.status === 'failed') {
    return (
      <div className={styles.message} role="alert">
        {t('cowork_init_session_failed')}
        <Button variant="outline" size="small" onClick={retry}>
          {t('cowork_retry')}
        </Button>
      </div>
    );
  }
  // With a first prompt there is something to show already, so the conversation appears at once
  // instead of the spinner.
  if (!state && !firstPrompt) {
    return (
      <div className={styles.message} role="status">
        <Spinner aria-valuetext={t('cowork_initializing_session')} />
      </div>
    );
  }
  return (
    <Conversation
      session={session}
      firstPrompt={firstPrompt}
      items={items}
      questionCount={questionCount}
      openedFrom={openedFrom}
      {...others}
      state={isReady ? state : undefined}
    />
  );
}
