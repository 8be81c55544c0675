import { useSetAtom } from 'jotai';
import { useMemo } from 'react';
import { showModal } from '#ui/design/modal/show-modal.ts';
import { useBeforeAddToSharedStackStep } from '#ui/features/stack-sharing/entry.ts';
import { type EditedStack, useAutoPromoteSuggestedStack } from '#ui/features/stacks/entry.ts';
import { AddLinkModal } from '../dialog/add-link-modal.tsx';
import { AddStackItemModal } from '../dialog/add-stack-item-modal.tsx';
import type { IncomingFiles } from '../files/dropped-files.ts';
import { waitingFilesAtom } from '../files/waiting-files.ts';

export interface AddDialogs {
  /** Collects found things, links and files. Given files are looked at at once. */
  addContent: (options?: { sectionId?: string; files?: IncomingFiles }) => void;
  /** Adds one link, which may be there already. */
  addLink: (options?: { sectionId?: string; initialUrl?: string }) => void;
}

/**
 * Gives what opens the dialogs that add to the page's stack. Where others have the stack too, the user is
 * told before the first one.
 */
export function useAddDialogs(edited: EditedStack): AddDialogs {
  const beforeAdding = useBeforeAddToSharedStackStep();
  // Dialogs stand outside of the page: they can't know its stack.
  const promote = useAutoPromoteSuggestedStack();
  const setWaitingFiles = useSetAtom(waitingFilesAtom);
  return useMemo(() => {
    const common = { edited, onAdded: () => void promote() };
    return {
      addContent({ sectionId, files } = {}) {
        void beforeAdding(() => {
          // A dialog that is open already stays as it is and takes them.
          setWaitingFiles(files && { files });
          showModal((close) => (
            <AddStackItemModal {...common} sectionId={sectionId} onClose={close} />
          ));
        });
      },
      addLink(options) {
        void beforeAdding(() =>
          showModal((close) => <AddLinkModal {...common} {...options} onClose={close} />),
        );
      },
    };
  }, [edited, beforeAdding, promote, setWaitingFiles]);
}

/** The first of them alone. */
export function useAddStackItemModal(edited: EditedStack): AddDialogs['addContent'] {
  return useAddDialogs(edited).addContent;
}
