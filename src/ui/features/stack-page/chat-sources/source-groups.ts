import type { ConversationMessage } from '#chat-model/conversation.ts';
import type { DescribedStackItem } from '#chat-model/stack-sources.ts';
import { isStackItemSummarizable } from '#ui/features/stack-sharing/entry.ts';

export interface SourceGroups<Item> {
  /** What the chat can answer from. */
  used: Item[];
  /** What it could as well, in a stack that the user only looks at. */
  available: Item[];
  unavailable: Item[];
}

export function groupSources<Item extends DescribedStackItem>(
  items: readonly Item[],
  { isMember, documentIds }: { isMember: boolean; documentIds: ReadonlySet<string> },
): SourceGroups<Item> {
  const groups: SourceGroups<Item> = { used: [], available: [], unavailable: [] };
  for (const item of items) {
    if (!isStackItemSummarizable(item)) groups.unavailable.push(item);
    else if (isMember || documentIds.has(item.uuid ?? '')) groups.used.push(item);
    else groups.available.push(item);
  }
  return groups;
}

/** What the user has given the assistant to read in this conversation. */
export function documentIdsOf(messages: readonly ConversationMessage[]): ReadonlySet<string> {
  return new Set(
    messages.flatMap(({ messageType }) =>
      messageType.case === 'userMessage'
        ? (messageType.value.attachments ?? []).flatMap(({ uuid }) => uuid ?? [])
        : [],
    ),
  );
}
