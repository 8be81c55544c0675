import { useState } from 'react';
import type { CoworkMode } from '#api/cowork-protocol/client-requests.ts';
import { findPendingPlan } from '#chat-model/cowork/agent-status.ts';
import type { CoworkItem } from '#chat-model/cowork/session-state.ts';
import { t as translate } from '#i18n/i18n.ts';
import { PlanPanel } from '../approvals/plan-panel.tsx';
import type { SendPrompt } from '../prompt/submission.ts';

export interface PlanPanelOptions {
  items: readonly CoworkItem[];
  /** The agent can take a prompt. */
  isFree: boolean;
  mode: CoworkMode;
  send: SendPrompt;
  isInterrupting: boolean;
}

/** The question about a proposed plan, as long as it waits for an answer and the user wants to see it. */
export function usePlanApproval({ items, isFree, mode, send, isInterrupting }: PlanPanelOptions) {
  const [dismissedId, setDismissedId] = useState<string>();
  const [wish, setWish] = useState('');
  const plan = findPendingPlan(items);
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
