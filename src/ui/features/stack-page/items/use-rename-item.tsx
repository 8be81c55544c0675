/*
 * Turns a request to rename an item into a modal and, once a name is given, into a change of the
 * stack. The returned function first checks that the user may edit, then passes the guard, which
 * decides when the modal is shown. The modal hands the typed name to renameItem, and a snackbar
 * confirms it.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import type { DetailItem } from '#stack-model/detail/detail-entry.ts';
import { itemDisplayTitle } from '#stack-model/link-titles.ts';
import { stackFieldId } from '#stack-model/stack-field.ts';
import { showModal } from '#ui/design/modal/show-modal.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import {
  stackItemRenameDismissEvent,
  stackItemRenameEvent,
  useStackEventReporter,
} from '#ui/features/stacks/entry.ts';
import { useStackPage } from '../page/stack-page-context.ts';
import { useItemGuard } from '../sections/use-item-guard.ts';
import { restrictionOf } from './item-kind.ts';
import { RenameStackItemModal } from './rename-stack-item-modal.tsx';
import { useStackItemActions } from './use-stack-item-actions.ts';

/** Gives what asks the user for another name of an item, where they may give it one. */
export function useRenameItem(): (item: DetailItem) => void {
  const { t } = useTranslation();
  const { stack, shareId, mayEdit } = useStackPage();
  const report = useStackEventReporter(stack);
  const guard = useItemGuard();
  const { renameItem } = useStackItemActions();

  return (item) => {
    const id = item.api_file_id;
    // An item without an id can't be addressed by the change, so it is left alone like a
    // restricted one.
    if (!mayEdit || !id || restrictionOf(item)) return;
    // Counts the wish to rename, before the guard and the modal; saving and dismissing send their
    // own events.
    report(stackItemRenameEvent({ featureLine: 'stacks' }));
    guard.forItems([id], 'edit', () =>
      showModal((close) => (
        <RenameStackItemModal
          fieldId={stackFieldId(shareId, `item-name ${id}`)}
          name={itemDisplayTitle(item)}
          onClose={close}
          onDismiss={() => report(stackItemRenameDismissEvent({ featureLine: 'stacks' }))}
          onRename={async (name) => {
            // The next key is meant for the items.
            const notice = { title: t('stack_item_updated'), takesFocus: false };
            // On false nothing is added here: renameItem puts up its own message when the change
            // throws.
            if (await renameItem(id, name)) showSnackbar(notice);
          }}
        />
      )),
    );
  };
}
