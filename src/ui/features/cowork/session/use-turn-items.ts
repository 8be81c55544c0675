/*
 * Turns a session's state into the items to show, and items into groups of rows. Both hooks
 * memoize, so that a render with the same inputs hands on the same objects.
 */
import { useMemo } from 'react';
import type { CoworkItem, CoworkSessionState } from '#chat-model/cowork/session-state.ts';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import { foldUnderPlans, unfinishedPlan } from '../items/fold-under-plans.ts';
import { groupTurnItems } from '../items/group-items.ts';

/**
 * One shared list, so that `items` stays the same object without a state, even when the flag
 * changes.
 */
const noItems: readonly CoworkItem[] = [];

/** What a session holds, as this user sees it. */
export function useTurnItems(state: CoworkSessionState | undefined): {
  items: readonly CoworkItem[];
  questionCount: number;
} {
  const showsCost = useFeatureEnabled('context_engine_2026_06_13_terminal_cost_display');
  const all = state?.items;
  return useMemo(() => {
    // Keeps the order in which the map was filled. With a question and a token usage in it and the
    // flag off, one item is left and `questionCount` is 1.
    const items = all
      ? Array.from(all.values()).filter(({ type }) => showsCost || type !== 'coworkTokenUsage')
      : noItems;
    return { items, questionCount: items.filter(({ type }) => type === 'userMessage').length };
  }, [all, showsCost]);
}

/** The same as rows, and the plan that is being carried out. */
export function useTurnGroups(
  state: CoworkSessionState | undefined,
  items: readonly CoworkItem[],
  sentItem: CoworkItem | undefined,
) {
  const plan = unfinishedPlan(state?.currentPlan);
  const planStepByItem = state?.planStepByItem;
  return useMemo(() => {
    // An item just sent stands last, in a copy: `items` belongs to the caller.
    const shown = sentItem ? [...items, sentItem] : items;
    const folded = foldUnderPlans(shown, planStepByItem ?? new Map(), plan);
    return { plan, itemsByPlan: folded.byPlan, groups: groupTurnItems(shown, folded.ids) };
  }, [items, sentItem, plan, planStepByItem]);
}
