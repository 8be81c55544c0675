import { useTranslation } from '#i18n/use-translation.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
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
 * that were selected are so again when the cloud refuses.
 */
export function useDeleteStackItems(
  selection: ItemSelection,
): (itemIds: readonly string[], listeners?: RemovalListeners) => void {
  const { t } = useTranslation();
  const { mayEdit } = useStackPage();
  const comments = useComments();
  const guard = useItemGuard();
  const { removeItems } = useStackItemActions();

  async function remove(itemIds: readonly string[], onRefuse?: () => void) {
    const selected = selection.read();
    const others = new Set([...selected].filter((id) => !itemIds.includes(id)));
    const areSelected = others.size < selected.size;
    if (areSelected) selection.select(others);
    if (!(await removeItems(itemIds))) {
      if (areSelected) selection.select(selected);
      onRefuse?.();
    } else if (areSelected) {
      showSnackbar({
        title: t('items_deleted_count', { count: itemIds.length }),
        // Or the next key would not reach the items.
        takesFocus: false,
      });
    }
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
