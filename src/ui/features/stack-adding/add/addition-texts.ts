/*
 * Picks the message that tells the user how an addition goes: under way, done, failed, or done in
 * part. When one of the two counts is zero, the text names the other kind alone. Otherwise
 * `formOf` turns both counts into the ending of the text's key.
 */
import { t } from '#i18n/i18n.ts';

/** Folders become sections of their own. */
export interface AddedCounts {
  folders: number;
  items: number;
}

export function addingText(counts: AddedCounts): string {
  const { folders, items } = counts;
  // Items are tested first, so two zeros end here, with a count of 0.
  if (items === 0) return t('stack_add_snackbar_adding_folders', { count: folders });
  if (folders === 0) return t('stack_add_snackbar_adding_items', { count: items });
  return t(`stack_add_snackbar_adding_mixed_${formOf(counts)}`, { folders, items });
}

export function addedText(counts: AddedCounts): string {
  const { folders, items } = counts;
  if (items === 0) return t('stack_add_snackbar_added_folder', { count: folders });
  if (folders === 0) return t('stack_add_snackbar_added_item', { count: items });
  return t(`stack_add_snackbar_added_mixed_${formOf(counts)}`, { folders, items });
}

export function failedText(counts: AddedCounts): string {
  const { folders, items } = counts;
  if (items === 0) return t('stack_add_snackbar_failed_folders', { count: folders });
  if (folders === 0) return t('stack_add_snackbar_failed_items', { count: items });
  return t(`stack_add_snackbar_failed_mixed_${formOf(counts)}`, { folders, items });
}

export function partlyAddedText(added: AddedCounts, failed: AddedCounts): string {
  // The wording follows the totals, not what was added: 1 item added and 2 failed, without
  // folders, give `added: 1, count: 3`.
  const totalFolders = added.folders + failed.folders;
  const totalItems = added.items + failed.items;
  if (totalItems === 0) {
    return t('stack_add_snackbar_partial_folders', { added: added.folders, count: totalFolders });
  }
  if (totalFolders === 0) {
    return t('stack_add_snackbar_partial_items', { added: added.items, count: totalItems });
  }
  return t(
    `stack_add_snackbar_partial_mixed_${formOf({ folders: totalFolders, items: totalItems })}`,
    { addedFolders: added.folders, addedItems: added.items, totalFolders, totalItems },
  );
}

/** Some languages bend both nouns: there is a text for each pair. */
function formOf({ folders, items }: AddedCounts) {
  const folderForm = folders === 1 ? 'folder_1' : 'folder_multi';
  const itemForm = items === 1 ? 'item_1' : 'item_multi';
  // 1 folder and 3 items give `folder_1_item_multi`. Without `as const` the type would be plain
  // `string`, and the keys built from it would no longer be literal types.
  return `${folderForm}_${itemForm}` as const;
}
