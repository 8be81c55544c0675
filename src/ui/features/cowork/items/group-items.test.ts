/*
 * Checks how groupTurnItems cuts a turn into groups, alone and together with foldUnderPlans. Items
 * are written as short texts, "type id", and the groups are drawn back into one string, so that a
 * whole log compares in a line. In the second test, the ids that foldUnderPlans returns go into
 * the drawing, as they must leave the log when they stand below a step.
 */
import { expect, it } from 'vitest';
import type { CoworkItem } from '#chat-model/cowork/session-state.ts';
import { foldUnderPlans } from './fold-under-plans.ts';
import { groupTurnItems } from './group-items.ts';

/**
 * Every item gets the turn 'turn', which only plan_completed needs: it is the key under which
 * foldUnderPlans looks for the steps of that plan.
 */
const item = (text: string): CoworkItem => {
  const [type = '', id = ''] = text.split(' ');
  // Grouping reads nothing else.
  return { type, id, planStartTurnId: 'turn' } as unknown as CoworkItem;
};

/** "a" for an item of its own, "[b c]" for what the agent did. */
const draw = (items: CoworkItem[], folded?: ReadonlySet<string>) =>
  groupTurnItems(items, folded)
    .map((group) =>
      'item' in group ? group.item.id : `[${group.thinking.map(({ id }) => id).join(' ')}]`,
    )
    .join(' ');

it('what an agent does between two messages stands together', () => {
  const items = [
    ...['userMessage a', 'reasoning b', 'commandExecution c', 'webSearch d'],
    ...['restrictedApiDeniedNotice e', 'reasoning f', 'agentMessage g', 'coworkTokenUsage h'],
  ].map(item);
  // The notice e isn't a thinking item, so it ends the group like a message does. The last group,
  // h, has no message after it and still has to come out.
  expect(draw(items)).toBe('a [b c d] e [f] g [h]');
  // The string makes a set of the ids c and f. Without f nothing is left between e and g, and no
  // empty group may appear there.
  expect(draw(items, new Set('cf'))).toBe('a [b d] e g [h]');
});

it('what belongs to a plan stands below its steps, whether it goes on or is done', () => {
  const items = ['reasoning a', 'webSearch b', 'plan_completed c', 'webSearch d'].map(item);
  // The end of the plan, c, has a step too, but stays in the log because it is no thinking item.
  const steps = new Map([
    ['a', { planStartTurnId: 'turn', stepIndex: 1 }],
    ['b', { planStartTurnId: 'turn', stepIndex: 1 }],
    ['c', { planStartTurnId: 'turn', stepIndex: 1 }],
    ['d', { planStartTurnId: 'next', stepIndex: 0 }],
  ]);
  // No plan is current, so only the completed one of 'turn' takes items. The search d belongs to
  // 'next', which isn't shown, and stays in the log.
  const ofDone = foldUnderPlans(items, steps, undefined);
  expect(draw(items, ofDone.ids)).toBe('c [d]');
  expect(ofDone.byPlan.get('turn')?.[1]?.map(({ id }) => id)).toEqual(['a', 'b']);

  // Now 'next' is shown as well and takes d at step 0. Its list of steps can be empty, since
  // folding reads only startTurnId.
  const plan = { explanation: null, steps: [], startTurnId: 'next' };
  const both = foldUnderPlans(items, steps, plan);
  expect(draw(items, both.ids)).toBe('c');
  expect(both.byPlan.get('next')?.[0]?.map(({ id }) => id)).toEqual(['d']);
});
