import { useMemo } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import type { CoworkSession } from '#services/cowork-agent/contract.ts';
import { ShimmerText } from '#ui/design/shimmer-text/shimmer-text.tsx';
import { PromptField } from '#ui/thread/prompt/prompt-field.tsx';
import { Thread } from '#ui/thread/thread.tsx';
import { groupTurnItems } from '../items/group-items.ts';
import { TurnGroupList } from '../items/turn-group-list.tsx';
import { fieldOfSession, useReturnText } from '../prompt/return-text.ts';
import type { PromptSubmission } from '../prompt/submission.ts';
import { useSendPrompt } from '../prompt/use-send-prompt.ts';
import { useSessionState } from './use-session-state.ts';

export interface SessionChatProps {
  session: CoworkSession;
  /** On its way to a session that was just made. */
  firstPrompt: PromptSubmission | undefined;
}

export function SessionChat({ session, firstPrompt }: SessionChatProps) {
  const { t } = useTranslation();
  const { progress } = useSessionState(session.id);
  const state = progress.status === 'open' ? progress.state : undefined;
  const items = useMemo(() => [...(state?.items.values() ?? [])], [state?.items]);
  const questionCount = items.filter(({ type }) => type === 'userMessage').length;
  const { send, sentItem } = useSendPrompt(session.id, {
    questionCount,
    firstPrompt: firstPrompt?.prompt,
  });
  const groups = useMemo(
    () => groupTurnItems(sentItem ? [...items, sentItem] : items),
    [items, sentItem],
  );
  const returnText = useReturnText();
  const isStarting = !state || (firstPrompt && questionCount === 0);
  const fieldId = fieldOfSession(session.id);
  return (
    <Thread
      messageCount={groups.length}
      lastQuestion={questionCount + (sentItem ? 1 : 0)}
      footer={
        <PromptField
          conversationId={fieldId}
          placeholder={t('cowork_message_input_placeholder')}
          isRunning={state?.turnProgress.status !== 'idle'}
          onSend={async (prompt) => {
            if (!(await send({ prompt, mode: 'default' }))) returnText(fieldId, prompt);
          }}
        />
      }
    >
      {(firstShown) => (
        <>
          <TurnGroupList groups={groups} firstShown={firstShown} />
          {isStarting && <ShimmerText>{t('cowork_initializing_session')}</ShimmerText>}
        </>
      )}
    </Thread>
  );
}
