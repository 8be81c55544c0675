import type { Stack, StackData, StackDataUpdate, StackItem } from '#api/records/stack.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { getStackShareId, isUsableShareId, stackUpdateTarget } from '#stack-model/stack.ts';
import {
  isShownAtOnce,
  withStackData,
  withStackDataUpdates,
} from '#stack-model/stack-data-updates.ts';
import { type StackDetails, stackDetails } from '../detail/stack-details.ts';
import { changeListed, showInStackLists } from '../lists/list-pages.ts';

const log = tagged('stacks-hooks');

export interface StackEdit {
  /** Absent for a stack that this edit makes. */
  stack: Stack | null | undefined;
  updates: readonly StackDataUpdate[];
  /** Whether the cloud is told by the stack's share id, if it has one. */
  useV2: boolean;
  /** Names the stack while it is only being made. */
  mutationRequestId?: string | undefined;
  /** How a stack that this edit makes came about. "manual" when absent. */
  creationTypeTag?: string | undefined;
}

/**
 * Changes a stack's own data. What can be told without the cloud shows at once in all pages and lists
 * of this window, and goes again when the cloud refuses: then this fails.
 */
export function editStack(edit: StackEdit, details: StackDetails = stackDetails): Promise<Stack> {
  return changeListed(details.client, () => editListed(edit, details));
}

async function editListed(edit: StackEdit, details: StackDetails): Promise<Stack> {
  const { stack, updates } = edit;
  const shareId = getStackShareId(stack) ?? '';
  const undo = await showUpdates(details, shareId, updates);
  let stackId = shareId;
  try {
    const changed = await sendStackUpdates(edit);
    confirmWhenSettled(shareId, undo);
    stackId = getStackShareId(changed) ?? shareId;
    await takeStackEverywhere(changed, { details });
    return changed;
  } catch (error) {
    undo.undo();
    throw error;
  } finally {
    if (isUsableShareId(stackId)) void details.invalidateStackCaches(stackId);
  }
}

async function showUpdates(
  details: StackDetails,
  shareId: string,
  updates: readonly StackDataUpdate[],
) {
  const shown = updates.filter(isShownAtOnce);
  for (const { field } of updates.filter((update) => !shown.includes(update))) {
    const tag = `"${field?.['.tag']}"`;
    log.warnLocal(`applyUpdatesToStack: unhandled field tag ${tag}, optimistic cache may be stale`);
  }
  if (!isUsableShareId(shareId) || shown.length === 0) return { confirm() {}, undo() {} };
  const change = (data: StackData = {}) => withStackDataUpdates(data, shown);
  const before = details.getStackPreviewCacheData(shareId)?.stack?.stack_data ?? {};
  const fields = Object.entries(change(before)).filter(
    ([name, value]) => value !== before[name as keyof StackData],
  );
  const inDetail = details.showStackData(shareId, Object.fromEntries(fields));
  const undoInLists = await showInStackLists(details.client, shareId, {
    change: (stack) => ({ ...stack, stack_data: change(stack.stack_data) }),
  });
  return {
    confirm: () => inDetail.confirm(),
    undo() {
      inDetail.undo();
      undoInLists();
    },
  };
}

async function sendStackUpdates(edit: StackEdit): Promise<Stack> {
  const { stack, updates, useV2, mutationRequestId, creationTypeTag } = edit;
  const shareId = stack?.sharing_id;
  if (stack && useV2 && isUsableShareId(shareId)) {
    const request = { stackId: shareId, updates: [...updates] };
    const answer = await getp('stacks').updateSharedStack(request);
    return answer.stack ?? withStackData(stack, updates);
  }
  const target = stackUpdateTarget(stack?.namespace_id, mutationRequestId);
  const answer = await getp('stacks').updateStackData(target, [...updates], creationTypeTag);
  return answer.stack;
}

/**
 * An edit stands over what the cloud says until that has answered it. The service keeps those that were made
 * without the cloud, and their callers don't wait.
 */
export function confirmWhenSettled(shareId: string, { confirm }: { confirm(): void }): void {
  getp('stacks').untilTextsSettled(shareId).then(confirm, confirm);
}

/** Puts a stack that was just loaded into the lists and pages of this window. */
export async function takeStackEverywhere(
  stack: Stack,
  {
    items,
    details = stackDetails,
  }: { items?: readonly StackItem[] | undefined; details?: StackDetails } = {},
): Promise<void> {
  const shareId = getStackShareId(stack);
  if (!isUsableShareId(shareId)) return;
  details.takeStack(shareId, stack, items);
  await showInStackLists(details.client, shareId, { change: (row) => ({ ...row, ...stack }) });
}

/** Loads a stack anew and puts it where it is shown. */
export async function refreshStackByShareId(shareId: string): Promise<void> {
  const { stack, items } = await getp('stacks').previewStack(shareId, { refresh: true });
  await takeStackEverywhere(stack, { items });
}
