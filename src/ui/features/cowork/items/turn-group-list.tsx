import { shallowEqual } from 'fast-equals';
import { memo, type ReactNode } from 'react';
import type { ThinkingItem } from '#chat-model/cowork/item-kinds.ts';
import type { FoldedItems } from './fold-under-plans.ts';
import type { TurnItemGroup } from './group-items.ts';
import { AgentMessage, ApiNotice, ProposedPlan, UserMessage } from './messages.tsx';
import { PlanCard } from './plan-card.tsx';
import { ThinkingSection } from './thinking-section.tsx';
import * as styles from './turn-group-list.css.ts';

export interface TurnGroupListProps {
  groups: readonly TurnItemGroup[];
  /** The place of the first group to draw. */
  firstShown: number;
  /** The agent is at work, and the last group grows. */
  isRunning: boolean;
  itemsByPlan: FoldedItems['byPlan'];
  /** What follows the groups, such as the plan that is being carried out. */
  children: ReactNode;
}

/** What was said and done in a session. */
export function TurnGroupList({
  groups,
  firstShown,
  isRunning,
  itemsByPlan,
  children,
}: TurnGroupListProps) {
  return (
    <div role="log" aria-live="polite" className={styles.list}>
      {groups.slice(firstShown).map((group, place) => (
        <Group
          key={group.key}
          group={group}
          isGrowing={isRunning && firstShown + place === groups.length - 1}
          stepItems={
            'item' in group && group.item.type === 'plan_completed'
              ? itemsByPlan.get(group.item.planStartTurnId)
              : undefined
          }
        />
      ))}
      {children}
    </div>
  );
}

interface GroupProps {
  group: TurnItemGroup;
  isGrowing: boolean;
  /** For a plan: what the agent did for each of its steps. */
  stepItems: readonly (readonly ThinkingItem[])[] | undefined;
}

const none: readonly (readonly ThinkingItem[])[] = [];

/** Each frame groups all items again, but only what changed draws anew. */
const Group = memo(function Group({ group, isGrowing, stepItems = none }: GroupProps) {
  if ('thinking' in group) {
    return <ThinkingSection items={group.thinking} isStreaming={isGrowing} />;
  }
  const { item } = group;
  switch (item.type) {
    case 'userMessage':
      return <UserMessage item={item} />;
    case 'agentMessage':
      return <AgentMessage text={item.text} isStreaming={isGrowing} />;
    case 'plan':
      return <ProposedPlan id={item.id} text={item.text} isStreaming={isGrowing} />;
    case 'restrictedApiDeniedNotice':
      return <ApiNotice />;
    case 'plan_completed':
      return <PlanCard steps={item.steps} itemsByStep={stepItems} />;
  }
}, isSame);

function isSame(before: GroupProps, after: GroupProps): boolean {
  if (before.isGrowing !== after.isGrowing) return false;
  const [one, other] = [before, after].map(({ group, stepItems = none }) =>
    'item' in group ? [group.item, ...stepItems.flat()] : group.thinking,
  );
  return shallowEqual(one, other);
}
