import type { DetailItem } from '#stack-model/detail/detail-entry.ts';
import { itemDisplayTitle } from '#stack-model/link-titles.ts';
import { hideModal, showModal } from '#ui/design/modal/show-modal.ts';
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
  const { stack, mayEdit } = useStackPage();
  const report = useStackEventReporter(stack);
  const guard = useItemGuard();
  const { renameItem } = useStackItemActions();

  return (item) => {
    const id = item.api_file_id;
    if (!mayEdit || !id || restrictionOf(item)) return;
    report(stackItemRenameEvent({ featureLine: 'stacks' }));
    guard.forItems([id], 'edit', () =>
      showModal(
        <RenameStackItemModal
          name={itemDisplayTitle(item)}
          onClose={hideModal}
          onDismiss={() => report(stackItemRenameDismissEvent({ featureLine: 'stacks' }))}
          onRename={(name) => void renameItem(id, name)}
        />,
      ),
    );
  };
}
