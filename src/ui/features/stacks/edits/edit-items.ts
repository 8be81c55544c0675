import type { Stack } from '#api/records/stack.ts';
import { getp } from '#mesh/services.ts';
import { requireNonEmpty } from '#runtime/present-values.ts';
import { isUsableShareId } from '#stack-model/stack.ts';
import type { StackItemEdit } from '#stack-model/stack-edits.ts';
import { type ShownChange, type StackDetails, stackDetails } from '../detail/stack-details.ts';
import { confirmWhenSettled } from './edit-stack.ts';

export interface StackItemRequest {
  stack: Stack;
  /** Whether the cloud is told by the stack's share id, if it has one. */
  useV2: boolean;
}

/**
 * Changes links of a stack: only the fields that an edit names. Shows it at once, and takes it back
 * when the cloud refuses: then this fails.
 */
export function editStackItems(
  { stack, useV2, edits }: StackItemRequest & { edits: readonly StackItemEdit[] },
  details: StackDetails = stackDetails,
): Promise<void> {
  const { sharing_id: shareId = '', namespace_id } = stack;
  return settle(details, shareId, details.applyOptimisticItemUpdates(shareId, edits), () => {
    const updates = [...edits];
    const service = getp('stacks');
    if (useV2 && isUsableShareId(shareId)) {
      return service.updateStackItemsV2({ stackId: shareId, updates });
    }
    const namespaceId = requireNonEmpty(namespace_id, 'stack.namespace_id');
    const [edit, ...others] = updates;
    return edit && others.length === 0
      ? service.updateStackItem(namespaceId, edit, { hideSnackbarOnError: true })
      : service.updateStackItemsBatch(namespaceId, updates);
  });
}

/** Deletes links of a stack in the same way. One that fails comes back to its place. */
export function deleteStackItems(
  { stack, useV2, itemIds }: StackItemRequest & { itemIds: readonly string[] },
  details: StackDetails = stackDetails,
): Promise<void> {
  const { sharing_id: shareId = '', namespace_id } = stack;
  return settle(details, shareId, details.applyOptimisticItemDeletes(shareId, itemIds), () =>
    useV2 && isUsableShareId(shareId)
      ? getp('stacks').deleteStackItemsV2({ stackId: shareId, itemIds: [...itemIds] })
      : getp('stacks').deleteStackItems(requireNonEmpty(namespace_id, 'stack.namespace_id'), [
          ...itemIds,
        ]),
  );
}

async function settle(
  details: StackDetails,
  shareId: string,
  shown: ShownChange,
  send: () => Promise<void>,
): Promise<void> {
  try {
    await send();
    confirmWhenSettled(shareId, shown);
  } catch (error) {
    shown.undo();
    // The cloud may have stored it all the same.
    if (isUsableShareId(shareId)) void details.invalidateStackCaches(shareId);
    throw error;
  }
}
