/*
 * Holds the state behind sharing a stack and hands out two ways to open the dialog, plus the
 * dialog itself as JSX. beginShareFlow turns away a stack whose share id is still temporary and
 * otherwise passes openShareModal to the step from useBeforeShareStep, while openShareModal opens
 * at once. The dialog counts as open while invitees is set, and its onClose clears that again.
 */
import { type ReactNode, useCallback, useState } from 'react';
import type { Stack } from '#api/records/stack.ts';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import { getStackShareId, isPublishedStack } from '#stack-model/stack.ts';
import { isTemporaryId } from '#stack-model/temporary-ids.ts';
import {
  refreshStackByShareId,
  type ShareMember,
  stackShareOpenEvent,
  useStackEventReporter,
} from '#ui/features/stacks/entry.ts';
import { latePart } from '#ui/page/late-part.tsx';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import { usePublicSharingAllowed } from '../access/public-sharing.ts';
import { tellMadeLater, useCopyStackLink } from '../link/use-copy-stack-link.ts';
import { useBeforeShareStep } from './pre-share-steps.tsx';

const surface = 'share_stack_modal';

/**
 * The dynamic import keeps the dialog's code out of what importing this hook loads at once.
 */
const ShareStackModal = latePart(
  async () => (await import('../dialog/share-stack-modal.tsx')).ShareStackModal,
);

export interface ShareStackFlow {
  openShareModal: (initialInvitees?: readonly ShareMember[]) => void;
  /** The same, after what the user has to know before their first sharing. */
  beginShareFlow: () => void;
  /** The dialog, which the caller has to draw somewhere. */
  shareModalJsx: ReactNode;
}

/** Every way to share a stack. */
export function useShareStackFlow(stack: Stack | undefined, useV2Apis = false): ShareStackFlow {
  const account = useAccount();
  const report = useStackEventReporter(stack);
  /** Who is in the field of the open dialog; undefined while it is closed. */
  const [invitees, setInvitees] = useState<readonly ShareMember[]>();
  // An empty list still counts as open: openShareModal() without invitees stores [], and only
  // undefined means closed.
  const isOpen = invitees !== undefined;
  const isPublicSharingAllowed = usePublicSharingAllowed(isOpen);
  const copyLink = useCopyStackLink(stack, surface);
  const beforeShare = useBeforeShareStep(stack);

  const openShareModal = useCallback(
    (initialInvitees: readonly ShareMember[] = []) => {
      // A call while the dialog is open does nothing, so it neither replaces the invitees nor
      // reports a second opening.
      if (!stack || isOpen) return;
      const shareId = getStackShareId(stack);
      // Who has a published stack also changes elsewhere.
      if (isPublishedStack(stack) && shareId) {
        // Not awaited: the dialog opens with the stack as it is now, and a failed refresh is only
        // logged.
        refreshStackByShareId(shareId).catch((error: unknown) =>
          reportLogOnlyError(ensureErrorObject(error), 'Failed to refresh a published stack'),
        );
      }
      setInvitees(initialInvitees);
      const where = { featureLine: 'stacks', actionSurfaceComponent: surface };
      report(stackShareOpenEvent({ ...where, isPublicSharingAllowed }));
    },
    [stack, isOpen, report, isPublicSharingAllowed],
  );

  const shareModalJsx = stack && account && invitees && (
    <ShareStackModal
      stack={stack}
      onClose={() => setInvitees(undefined)}
      copyLink={copyLink}
      isPublicSharingAllowed={isPublicSharingAllowed}
      initialInvitees={invitees}
      useV2Apis={useV2Apis}
    />
  );
  const beginShareFlow = () => {
    // A stack with a temporary share id does not reach the dialog on this path; tellMadeLater
    // takes over instead.
    if (isTemporaryId(getStackShareId(stack))) tellMadeLater(stack);
    else void beforeShare(openShareModal);
  };
  return { openShareModal, beginShareFlow, shareModalJsx };
}
