/*
 * Turns the items of stacks into flat records that can be searched. It takes two passes: the first
 * notes for each link which stacks hold it, and the second builds the records from that. Callers
 * are expected to pass stacks that `isValidStack` accepts; nothing here checks them again.
 */
import type { Stack, StackItem } from '#api/records/stack.ts';
import { itemDisplayTitle } from '#stack-model/link-titles.ts';
import { isStackArchived } from '#stack-model/stack.ts';
import type { StackItemRecord } from './model.ts';
import { stackItemId } from './row-ids.ts';

/** A stack that can be found by its name. */
export function isValidStack(stack: Stack): boolean {
  // An empty name counts as none.
  return Boolean(stack.namespace_id && stack.stack_data?.name) && !isStackArchived(stack);
}

/** The links of all stacks. Each names all stacks that have it. */
export function toStackItemRecords(
  validStacks: readonly Stack[],
  itemsByNamespace: Readonly<Record<string, readonly StackItem[]>>,
): StackItemRecord[] {
  // Items with the same link get the very same list, so changing it in one record changes it in
  // the others.
  const stacksByUrl = new Map<string, StackItemRecord['stackIds']>();
  const items = validStacks.flatMap((stack) => {
    const namespaceId = stack.namespace_id ?? '';
    const stackItems = (itemsByNamespace[namespaceId] ?? []).filter(
      (item) => item['.tag'] !== 'other',
    );
    // The set makes a stack count once even if it holds the link twice. With a link twice in A and
    // once in B, the list is A, B, but three records come out.
    for (const url of new Set(stackItems.flatMap(({ url }) => url ?? []))) {
      const stacks = stacksByUrl.get(url) ?? [];
      stacks.push({ name: stack.stack_data?.name ?? '', namespaceId });
      stacksByUrl.set(url, stacks);
    }
    return stackItems;
  });
  // Has to wait until all stacks are counted, or items of the first stack would miss later ones.
  return items.flatMap((item) => toRecord(item, stacksByUrl) ?? []);
}

function toRecord(
  item: StackItem,
  stacksByUrl: ReadonlyMap<string, StackItemRecord['stackIds']>,
): StackItemRecord | undefined {
  const { name, url, description, creator } = item;
  // Such an item gives no record, but its link, if it has one, has already counted for its stack.
  if (!name || !url) return undefined;
  return {
    uuid: stackItemId(url),
    name: itemDisplayTitle(item),
    url,
    description: description
      ? {
          content: description.content,
          lastModifiedTime: description.last_modified_time_utc_sec,
          creatorEmail: description.creator_email,
        }
      : null,
    creator: creator
      ? {
          displayName: creator.display_name,
          email: creator.email,
          profilePhotoUrl: creator.profile_photo_url,
        }
      : null,
    parentSectionId: item.parent_section_id,
    sortKey: item.sort_key,
    lastModifiedTime: item.last_modified_time_utc_sec,
    stackIds: stacksByUrl.get(url) ?? [],
    custom_name: item.custom_name,
    metadata_title: item.metadata_title,
  };
}
