import type { CoworkItem } from '#chat-model/cowork/session-state.ts';

type ItemOf<Type extends CoworkItem['type']> = Extract<CoworkItem, { type: Type }>;

/** Rows of the log that stand together. */
export type TurnItemGroup = { key: string } & (
  | { kind: 'thinking'; items: readonly CoworkItem[] }
  | { kind: 'notice'; item: ItemOf<'restrictedApiDeniedNotice'> }
  | { kind: 'plan_completed'; item: ItemOf<'plan_completed'> }
  | { kind: 'message'; item: ItemOf<'userMessage' | 'agentMessage' | 'plan'> }
);

/**
 * What an agent does between two messages makes one group.
 *
 * @param foldedIds items that stand elsewhere, such as below a step of a plan.
 */
export function groupTurnItems(
  items: readonly CoworkItem[],
  foldedIds: ReadonlySet<string> = new Set(),
): TurnItemGroup[] {
  const groups: TurnItemGroup[] = [];
  let thinking: CoworkItem[] = [];
  const endThinking = () => {
    const [first] = thinking;
    if (first) groups.push({ key: `thinking-${first.id}`, kind: 'thinking', items: thinking });
    thinking = [];
  };
  for (const item of items) {
    const key = item.id;
    switch (item.type) {
      case 'userMessage':
      case 'agentMessage':
      case 'plan':
        endThinking();
        groups.push({ key, kind: 'message', item });
        break;
      case 'restrictedApiDeniedNotice':
        endThinking();
        groups.push({ key, kind: 'notice', item });
        break;
      case 'plan_completed':
        endThinking();
        groups.push({ key, kind: 'plan_completed', item });
        break;
      default:
        if (!foldedIds.has(item.id)) thinking.push(item);
    }
  }
  endThinking();
  return groups;
}
