import { useCallback } from 'react';
import { hideModal, showModal } from '#ui/design/modal/show-modal.ts';
import { useBeforeAddToSharedStackStep } from '#ui/features/stack-sharing/entry.ts';
import type { EditedStack } from '#ui/features/stacks/entry.ts';
import { AddContentDialog } from '../dialog/add-content-dialog.tsx';

export interface AddDialogOptions {
  /** The default section when absent. */
  sectionId?: string;
}

/** Gives what opens the dialog that collects things for the page's stack. */
export function useAddContentDialog(edited: EditedStack): (options?: AddDialogOptions) => void {
  const beforeAdding = useBeforeAddToSharedStackStep();
  return useCallback(
    ({ sectionId } = {}) => {
      void beforeAdding(() =>
        showModal(<AddContentDialog edited={edited} sectionId={sectionId} onClose={hideModal} />),
      );
    },
    [edited, beforeAdding],
  );
}
