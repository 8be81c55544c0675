import type { CoworkItem } from '#chat-model/cowork/session-state.ts';

/** Stands in the log by itself. All the rest is what the agent did on the way there. */
type OwnRowItem = Extract<CoworkItem, { type: keyof typeof ownRows }>;

/** Rows of the log that stand together. */
export type TurnItemGroup = { key: string } & (
  | { item: OwnRowItem }
  | { thinking: readonly CoworkItem[] }
);

const ownRows = {
  userMessage: true,
  agentMessage: true,
  plan: true,
  restrictedApiDeniedNotice: true,
  plan_completed: true,
} satisfies Partial<Record<CoworkItem['type'], true>>;

export function isOwnRow(item: CoworkItem): item is OwnRowItem {
  return Object.hasOwn(ownRows, item.type);
}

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
    if (first) groups.push({ key: `thinking-${first.id}`, thinking });
    thinking = [];
  };
  for (const item of items) {
    if (isOwnRow(item)) {
      endThinking();
      groups.push({ key: item.id, item });
    } else if (!foldedIds.has(item.id)) thinking.push(item);
  }
  endThinking();
  return groups;
}
