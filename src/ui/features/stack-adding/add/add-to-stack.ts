import type { Stack } from '#api/records/stack.ts';
import { t } from '#i18n/i18n.ts';
import { getp } from '#mesh/services.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { requireNonEmpty } from '#runtime/present-values.ts';
import { sleep } from '#runtime/sleep.ts';
import type { ItemKeyUpdate } from '#stack-model/item-sort-keys.ts';
import { isUsableShareId } from '#stack-model/stack.ts';
import { type NewStackLink, textOfLink } from '#stack-model/stack-edits.ts';
import { newTemporaryId } from '#stack-model/temporary-ids.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import type { SnackbarButton } from '#ui/design/snackbar/snackbar-toast.tsx';
import { keepForCopying, persistSortKeyRepairs, stackDetails } from '#ui/features/stacks/entry.ts';
import {
  type AddedCounts,
  addedText,
  addingText,
  failedText,
  partlyAddedText,
} from './addition-texts.ts';
import { sendLinks } from './send-links.ts';

const log = tagged('stack-adding');

export interface Addition {
  stack: Stack;
  /** Whether the cloud is told by the stack's share id, if it has one. */
  useV2: boolean;
  links: readonly NewStackLink[];
  /** Files and folders of the cloud storage that are added. */
  files?: readonly NewStackLink[];
  /** Folders that have become sections already, or failed to become one. */
  folders?: { added: number; failed: number };
  /** New keys of items that are there, so that the new ones find their place after them. */
  keyRepairs?: readonly ItemKeyUpdate[];
  /** Names what the user was doing, in reports about repaired sort keys. */
  repairOp?: string;
  /** Stand in the notice that all was added. */
  buttons?: readonly SnackbarButton[] | undefined;
}

export interface AdditionOutcome {
  itemsAdded: number;
  totalCount: number;
}

/**
 * Adds links to a stack. They show at once; what the cloud refuses goes again. The user is told how
 * many were added, so this never fails.
 */
export async function addToStack(addition: Addition): Promise<AdditionOutcome> {
  const { stack, useV2, links, files = [], folders = { added: 0, failed: 0 } } = addition;
  const totalCount = links.length + files.length;
  const total = { folders: folders.added + folders.failed, items: totalCount };
  if (total.folders + total.items === 0) return { itemsAdded: 0, totalCount };
  showAdding(total);

  let itemsAdded = 0;
  let isKept = false;
  const refused = new Set<number>();
  const lost: NewStackLink[] = [];
  if (totalCount > 0) {
    const namespaceId = requireNonEmpty(stack.namespace_id, 'stack.namespace_id');
    const shareId = stack.sharing_id ?? '';
    const withId = (link: NewStackLink) => ({ ...link, api_file_id: newTemporaryId() });
    const [newLinks, newFiles] = [links.map(withId), files.map(withId)];
    const rows = [...newLinks, ...newFiles];
    insertOptimisticStackItems(stack, rows);
    const repair = repairKeys(addition, namespaceId, shareId);
    itemsAdded = await sendLinks({
      namespaceId,
      links: newLinks,
      files: newFiles,
      shareId: useV2 && isUsableShareId(shareId) ? shareId : undefined,
      onResult(position, result) {
        const link = rows[position];
        const row = link?.api_file_id ?? '';
        if (result.status === 'failure') {
          if (link && result.isForGood) lost.push(link);
          else refused.add(position);
          stackDetails.removeTemporaryItems(shareId, [row]);
        } else if (result.status === 'kept') {
          isKept = true;
          stackDetails.noteKeptItems(shareId, [row]);
        } else if (result.serverId) {
          stackDetails.replaceTemporaryItemId(shareId, row, result.serverId, result.serverItem);
        }
      },
    });
    const isListed = useV2 && isUsableShareId(shareId) && files.length === 0;
    void refresh(namespaceId, repair, isListed ? 0 : buildSettings.stackItemsRefreshDelayMs);
  }

  // It may have taken a while to find them.
  if (lost.length > 0) keepForCopying(lost.map(textOfLink).join('\n'));
  const added = { folders: folders.added, items: itemsAdded };
  const failed = { folders: folders.failed, items: totalCount - itemsAdded };
  const isWhole = failed.folders + failed.items === 0;
  const isLeft = (position: number) => refused.has(position);
  const left = {
    links: links.filter((_, index) => isLeft(index)),
    files: files.filter((_, index) => isLeft(links.length + index)),
  };
  const retry = { label: t('retry'), onClick: () => void addAgain(addition, left) };
  const buttons = isWhole ? addition.buttons : refused.size > 0 && [retry];
  showSnackbar({
    title: isWhole && isKept ? t('sent_later') : outcomeText(added, failed),
    // Whoever adds one link after the other stays where they are.
    takesFocus: Boolean(buttons && buttons.length > 0),
    ...(buttons && { buttons }),
  });
  return { itemsAdded, totalCount };
}

/** What the cloud didn't take. It may have taken some files, although it answered with an error. */
async function addAgain(
  { stack, useV2, buttons }: Addition,
  left: Required<Pick<Addition, 'links' | 'files'>>,
): Promise<void> {
  const items = await getp('stacks')
    .listStackItems(stack.namespace_id ?? '', true)
    .then((answer) => answer.items)
    // Then it won't take them either, and the user is told that.
    .catch(() => []);
  const isMissing = ({ url, sort_key }: NewStackLink) =>
    !items.some((item) => item.url === url && item.sort_key === sort_key);
  const links = left.links.filter(isMissing);
  const files = left.files.filter(isMissing);
  await addToStack({ stack, useV2, links, files, buttons });
}

/** The notice stays until the next notice takes its place. */
export function showAdding(total: AddedCounts): void {
  showSnackbar({ title: addingText(total), showSpinner: true, timeoutMs: 0, takesFocus: false });
}

function outcomeText(added: AddedCounts, failed: AddedCounts): string {
  if (failed.folders + failed.items === 0) return addedText(added);
  return added.folders + added.items === 0 ? failedText(failed) : partlyAddedText(added, failed);
}

function insertOptimisticStackItems(stack: Stack, links: readonly NewStackLink[]): void {
  const rows = links.map(({ section_id, ...link }) => ({
    '.tag': 'shortcut',
    ...link,
    ...(section_id && { parent_section_id: section_id }),
  }));
  stackDetails.registerPendingAdds(stack.sharing_id ?? '', rows, stack);
}

async function repairKeys(
  { keyRepairs = [], repairOp = 'addItemsToStackAppend', useV2 }: Addition,
  namespaceId: string,
  shareId: string,
): Promise<void> {
  if (keyRepairs.length === 0) return;
  const shown = stackDetails.applyOptimisticItemUpdates(shareId, keyRepairs);
  await persistSortKeyRepairs({
    namespaceId,
    op: repairOp,
    repairedLinks: keyRepairs,
    cacheBehavior: 'callerOwnsCache',
    useV2Api: useV2 && isUsableShareId(shareId),
  });
  shown.confirm();
}

/** Has the items listed anew: pages and lists follow that. */
async function refresh(namespaceId: string, repair: Promise<void>, delayMs: number): Promise<void> {
  try {
    await repair;
    if (delayMs > 0) await sleep(delayMs);
    await getp('stacks').listStackItems(namespaceId, true);
  } catch (error) {
    log.warnRemoteNoPii('The items of a stack were not listed after an addition', error);
  }
}
