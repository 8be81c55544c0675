import { useEffect, useState } from 'react';
import type { CoworkMode } from '#api/cowork-protocol/client-requests.ts';
import { findPendingPlan } from '#chat-model/cowork/agent-status.ts';
import type { CoworkItem } from '#chat-model/cowork/session-state.ts';
import { t as translate } from '#i18n/i18n.ts';
import { keepUnsentText } from '#ui/thread/prompt/keep-unsent-text.ts';
import { putBack, unsentTextAtom } from '#ui/thread/prompt/unsent-text.ts';
import { useTypedText } from '#ui/thread/prompt/use-typed-text.ts';
import { useStableCallback } from '#ui/thread/use-stable-callback.ts';
import { PlanPanel } from '../approvals/plan-panel.tsx';
import { fieldOfSession } from '../prompt/keep-prompt.ts';
import { useReturnText } from '../prompt/return-text.ts';
import type { SendPrompt } from '../prompt/submission.ts';

export interface PlanPanelOptions {
  sessionId: string;
  items: readonly CoworkItem[];
  /** The agent can take a prompt. */
  isFree: boolean;
  mode: CoworkMode;
  send: SendPrompt;
  isInterrupting: boolean;
}

/** The question about a proposed plan, as long as it waits for an answer and the user wants to see it. */
export function usePlanApproval({
  sessionId,
  items,
  isFree,
  mode,
  send,
  isInterrupting,
}: PlanPanelOptions) {
  const [dismissedId, setDismissedId] = useState<string>();
  const plan = findPendingPlan(items);
  const fieldId = `cowork-plan:${sessionId}`;
  const [wish, setWish] = useTypedText(unsentTextAtom(fieldId));
  const returnText = useReturnText();
  const returnWish = () => {
    setWish('');
    returnText(fieldOfSession(sessionId), wish);
  };
  // Users look something up elsewhere before they say what they want changed.
  useEffect(() => void keepUnsentText(fieldId), [fieldId]);
  // The plan may have been started on another device: what is written here is for the agent all the same.
  const isLeft = wish !== '' && items.length > 0 && !plan;
  const returnLeft = useStableCallback(returnWish);
  useEffect(() => {
    if (isLeft) queueMicrotask(returnLeft);
  }, [isLeft, returnLeft]);
  if (!plan || !isFree || plan.id === dismissedId) return undefined;
  const modify = async () => {
    const prompt = translate('cowork_plan_modify_prompt', { text: wish.trim() });
    setWish('');
    // What didn't leave stands there again.
    if (!(await send({ prompt, mode }))) putBack(wish, setWish);
  };
  return (
    <PlanPanel
      planId={plan.id}
      isInterrupting={isInterrupting}
      wish={wish}
      onWish={setWish}
      onModify={() => void modify()}
      onStart={() =>
        void send({ prompt: translate('cowork_plan_execute_prompt'), mode: 'default' })
      }
      onDismiss={() => {
        setDismissedId(plan.id);
        if (wish) returnWish();
      }}
    />
  );
}
