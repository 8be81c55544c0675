import { useEffect, useState } from 'react';
import type { CoworkMode } from '#api/cowork-protocol/client-requests.ts';
import { findPendingPlan } from '#chat-model/cowork/agent-status.ts';
import type { CoworkItem } from '#chat-model/cowork/session-state.ts';
import { t as translate } from '#i18n/i18n.ts';
import { keepUnsentText } from '#ui/thread/prompt/keep-unsent-text.ts';
import { unsentTextAtom } from '#ui/thread/prompt/unsent-text.ts';
import { useTypedText } from '#ui/thread/prompt/use-typed-text.ts';
import { PlanPanel } from '../approvals/plan-panel.tsx';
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
  const planId = plan?.id ?? '';
  const fieldId = `cowork-plan:${sessionId}:${planId}`;
  const [wish, setWish] = useTypedText(unsentTextAtom(fieldId));
  // Users look something up elsewhere before they say what they want changed.
  useEffect(() => {
    if (planId) keepUnsentText(fieldId);
  }, [planId, fieldId]);
  if (!plan || !isFree || plan.id === dismissedId) return undefined;
  const modify = async () => {
    const prompt = translate('cowork_plan_modify_prompt', { text: wish.trim() });
    // What didn't leave stands there again.
    if (await send({ prompt, mode })) setWish('');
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
      onDismiss={() => setDismissedId(plan.id)}
    />
  );
}
