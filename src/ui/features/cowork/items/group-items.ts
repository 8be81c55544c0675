import {
  isThinkingItem,
  type MessageItem,
  type ThinkingItem,
} from '#chat-model/cowork/item-kinds.ts';
import type { CoworkItem } from '#chat-model/cowork/session-state.ts';

/** Rows of the log that stand together. */
export type TurnItemGroup = { key: string } & (
  | { item: MessageItem }
  | { thinking: readonly ThinkingItem[] }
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
  let thinking: ThinkingItem[] = [];
  const endThinking = () => {
    const [first] = thinking;
    if (first) groups.push({ key: `thinking-${first.id}`, thinking });
    thinking = [];
  };
  for (const item of items) {
    if (!isThinkingItem(item)) {
      endThinking();
      groups.push({ key: item.id, item });
    } else if (!foldedIds.has(item.id)) thinking.push(item);
  }
  endThinking();
  return groups;
}
