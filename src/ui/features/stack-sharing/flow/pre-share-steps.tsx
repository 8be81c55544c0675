import { useAtomValue } from 'jotai';
import { useCallback } from 'react';
import type { Stack } from '#api/records/stack.ts';
import { membersOf } from '#stack-model/stack.ts';
import { hideModal, showModal } from '#ui/design/modal/show-modal.ts';
import {
  noteStacksStep,
  readStacksOnboarding,
  stackItemsMapAtom,
  useCurrentStack,
} from '#ui/features/stacks/entry.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import { PreShareModal } from './pre-share-modal.tsx';

/** Does something, as a rule after the user was told what others will see. */
export type PreShareStep = (goOn: () => void) => Promise<void>;

/** Before a stack with content is shared for the first time. The user is told until they go on. */
export function useBeforeShareStep(stack: Stack | undefined): PreShareStep {
  const itemsMap = useAtomValue(stackItemsMapAtom);
  const hasItems = Boolean(itemsMap?.get(stack?.namespace_id ?? '')?.length);
  return useCallback(
    async (goOn) => {
      if (!hasItems || (await wasTold())) return goOn();
      const dialog = (
        <PreShareModal
          onClose={hideModal}
          onContinue={() => {
            hideModal();
            goOn();
            noteTold();
          }}
        />
      );
      showModal(dialog);
    },
    [hasItems],
  );
}

/** Before the user adds to the stack on the page, when others have it as well. Told once. */
export function useBeforeAddToSharedStackStep(): PreShareStep {
  const stack = useCurrentStack();
  const ownEmail = useAccount()?.email;
  const isShared = membersOf(stack).some(
    ({ subject }) => subject?.['.tag'] !== 'user' || subject.email !== ownEmail,
  );
  return useCallback(
    async (goOn) => {
      if (!isShared || (await wasTold())) return goOn();
      noteTold();
      const dialog = (
        <PreShareModal
          onClose={hideModal}
          onContinue={() => {
            // What goes on may show a dialog of its own.
            hideModal();
            goOn();
          }}
        />
      );
      showModal(dialog);
    },
    [isShared],
  );
}

async function wasTold(): Promise<boolean> {
  const state = await readStacksOnboarding().catch(() => undefined);
  return state?.seenStackSharingInfoModal === true;
}

const noteTold = () => noteStacksStep('seenStackSharingInfoModal');
