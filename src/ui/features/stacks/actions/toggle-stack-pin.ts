import type { Stack } from '#api/records/stack.ts';
import { getp } from '#mesh/services.ts';
import { SerialQueue } from '#runtime/storage/serial-queue.ts';
import { firstPinnedSortKey, unpinnedSortKey } from '#stack-model/sort-keys.ts';
import { isStackPinned, stackUpdateTarget } from '#stack-model/stack.ts';
import { isTemporaryId } from '#stack-model/temporary-ids.ts';
import { type StackDetails, stackDetails } from '../detail/stack-details.ts';
import { changeListed, pinnedStacksKey, showInStackLists } from '../lists/list-pages.ts';

export interface PinRequest {
  stack: Stack | null | undefined;
  /** Whether the cloud is told by the stack's share id, if it has one. */
  useV2: boolean;
  /** Names the stack while it is only being made: the pin makes it. */
  mutationRequestId?: string | undefined;
}

/** Pins a stack before all others, or takes the pin away. Fails when the cloud refuses. */
export async function toggleStackPin(
  { stack, useV2, mutationRequestId }: PinRequest,
  details: StackDetails = stackDetails,
): Promise<void> {
  const shareId = stack?.sharing_id;
  // The cloud knows nothing yet of one that waits for it.
  if (!useV2 || !stack || !shareId || isTemporaryId(shareId)) {
    await getp('stacks').togglePinStack(stackUpdateTarget(stack?.namespace_id, mutationRequestId));
    return;
  }
  await changeListed(details.client, () => pinListed(stack, shareId, details));
}

async function pinListed(stack: Stack, shareId: string, details: StackDetails): Promise<void> {
  const isPinned = !isStackPinned(stack);
  const pinned = details.client.getQueryData<Stack[]>(pinnedStacksKey) ?? [];
  const sortKey = isPinned ? firstPinnedSortKey(pinned) : unpinnedSortKey(pinned);
  const userData = { is_pinned: isPinned, pinned_sort_key: sortKey };
  const withPin = (one: Stack): Stack => ({ ...one, user_data: { ...one.user_data, ...userData } });
  const shown = details.showUserData(shareId, userData);
  const undoInLists = await showInStackLists(details.client, shareId, {
    change: withPin,
    changePinned: (stacks) => {
      const others = stacks.filter(({ sharing_id }) => sharing_id !== shareId);
      return isPinned ? [withPin(stack), ...others] : others;
    },
  });
  try {
    const argument = { stack_id: shareId, is_pinned: isPinned, sort_key: sortKey };
    await sendInTurn(shareId, () => getp('hvk-api').callApiV2('stacksPinStack', argument));
    shown.confirm();
  } catch (error) {
    shown.undo();
    undoInLists();
    throw error;
  } finally {
    void details.invalidateStackCaches(shareId);
  }
}

/** Pins of one stack reach the cloud in the user's order, or an older one would come last. */
function sendInTurn<Result>(shareId: string, send: () => Promise<Result>): Promise<Result> {
  const queue = turns.get(shareId) ?? new SerialQueue();
  turns.set(shareId, queue);
  return queue.add(send);
}

const turns = new Map<string, SerialQueue>();
