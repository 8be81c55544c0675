import { useTranslation } from '#i18n/use-translation.ts';
import type { DetailItem } from '#stack-model/detail/detail-entry.ts';
import type { NewStackLink } from '#stack-model/stack-edits.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { addToStack } from '#ui/features/stack-adding/entry.ts';
import { stackDetails, useStacksV2Apis } from '#ui/features/stacks/entry.ts';
import { askBeforeRemoval } from '../comments/ask-before-removal.ts';
import { useComments } from '../comments/comments-context.ts';
import { useStackPage } from '../page/stack-page-context.ts';
import { useItemGuard } from '../sections/use-item-guard.ts';
import type { ItemSelection } from './use-item-selection.ts';
import { useStackItemActions } from './use-stack-item-actions.ts';

export interface RemovalListeners {
  /** Called just before the items go. */
  onRemove: () => void;
  /** Called when the cloud has refused and the items are back. */
  onRefuse: () => void;
}

/**
 * Gives what takes items out of the page's stack, once the user has answered what has to be asked. Those
 * that were selected are so again when the cloud refuses. A notice offers the way back.
 */
export function useDeleteStackItems(
  selection: ItemSelection,
): (itemIds: readonly string[], listeners?: RemovalListeners) => void {
  const { t } = useTranslation();
  const { mayEdit, shareId } = useStackPage();
  const useV2 = useStacksV2Apis();
  const comments = useComments();
  const guard = useItemGuard();
  const { removeItems } = useStackItemActions();

  async function remove(itemIds: readonly string[], onRefuse?: () => void) {
    const selected = selection.read();
    const others = new Set([...selected].filter((id) => !itemIds.includes(id)));
    const areSelected = others.size < selected.size;
    if (areSelected) selection.select(others);
    const { stack, items = [] } = stackDetails.getStackPreviewCacheData(shareId) ?? {};
    const removed = items.filter(({ api_file_id = '' }) => itemIds.includes(api_file_id));
    if (!(await removeItems(itemIds))) {
      if (areSelected) selection.select(selected);
      onRefuse?.();
      return;
    }
    const undo = () => {
      const present = stackDetails.getStackPreviewCacheData(shareId)?.items ?? [];
      // A colleague who removed the same at that moment may have brought it back already.
      const isMissing = ({ url, sort_key }: DetailItem) =>
        !sort_key || !present.some((item) => item.url === url && item.sort_key === sort_key);
      const links = removed.filter(isMissing).map(toLink);
      if (stack) void addToStack({ stack, useV2, links });
    };
    showSnackbar({
      title:
        itemIds.length === 1
          ? t('item_deleted')
          : t('items_deleted_count', { count: itemIds.length }),
      ...(stack && { buttons: [{ label: t('undo'), onClick: undo }] }),
      // Or the next key would not reach the items.
      takesFocus: false,
    });
  }

  return (itemIds, listeners) => {
    if (!mayEdit || itemIds.length === 0) return;
    askBeforeRemoval(itemIds, comments, () =>
      guard.forItems(itemIds, 'remove', () => {
        listeners?.onRemove();
        void remove(itemIds, listeners?.onRefuse);
      }),
    );
  };
}

/** What makes the item again, in its old place. */
function toLink(item: DetailItem): NewStackLink {
  const { url = '', metadata_title, custom_name, sort_key, id_3p, branded_type } = item;
  const known = { metadata_title, custom_name, sort_key, id_3p, branded_type };
  return {
    url,
    ...(item.parent_section_id && { section_id: item.parent_section_id }),
    ...Object.fromEntries(Object.entries(known).filter(([, value]) => value)),
  };
}
