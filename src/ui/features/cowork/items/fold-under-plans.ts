import { isThinkingItem, type ThinkingItem } from '#chat-model/cowork/item-kinds.ts';
import type {
  CoworkItem,
  CoworkPlan,
  CoworkSessionState,
} from '#chat-model/cowork/session-state.ts';

/** What an agent did for the plans that are shown stands below their steps, and not among the rest. */
export interface FoldedItems {
  ids: ReadonlySet<string>;
  /** By the turn that began the plan, then by the place of the step. */
  byPlan: ReadonlyMap<string, readonly (readonly ThinkingItem[])[]>;
}

export function foldUnderPlans(
  items: readonly CoworkItem[],
  planStepByItem: CoworkSessionState['planStepByItem'],
  currentPlan: CoworkPlan | undefined,
): FoldedItems {
  const byPlan = new Map<string, ThinkingItem[][]>();
  if (currentPlan) byPlan.set(currentPlan.startTurnId, []);
  for (const item of items)
    if (item.type === 'plan_completed') byPlan.set(item.planStartTurnId, []);
  const ids = new Set<string>();
  if (byPlan.size === 0) return { ids, byPlan };
  for (const item of items) {
    if (!isThinkingItem(item)) continue;
    const step = planStepByItem.get(item.id);
    const steps = step && byPlan.get(step.planStartTurnId);
    if (!steps) continue;
    ids.add(item.id);
    steps[step.stepIndex] ??= [];
    steps[step.stepIndex]?.push(item);
  }
  return { ids, byPlan };
}

/** Undefined once all is done: then it has its place among the items. */
export function unfinishedPlan(plan: CoworkPlan | null | undefined): CoworkPlan | undefined {
  return plan?.steps.some(({ status }) => status !== 'completed') ? plan : undefined;
}
