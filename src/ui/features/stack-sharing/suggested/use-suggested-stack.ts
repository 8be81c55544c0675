/*
 * Holds the two ways a suggested stack can end: promoted to a stack of the user's own, or archived
 * with a reason. Both send the change first and report their event only once it has succeeded. A
 * failure is logged and shown as a snackbar here, so callers need no error message of their own.
 */
import { useMutation } from '@tanstack/react-query';
import type { Stack } from '#api/records/stack.ts';
import { t } from '#i18n/i18n.ts';
import { getp } from '#mesh/services.ts';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import {
  editStack,
  suggestedStackDismissEvent,
  suggestedStackPromoteEvent,
  takeStackEverywhere,
  useStackEventReporter,
} from '#ui/features/stacks/entry.ts';

const featureLine = 'suggested_auto_stacks';

/** Keeps a stack that was only suggested: it becomes the user's own. */
export function usePromoteSuggestedStack(stack: Stack) {
  const report = useStackEventReporter(stack);
  return useMutation({
    async mutationFn() {
      // Throwing inside mutationFn sends this case through onError, like a failed request.
      if (!stack.namespace_id) throw new Error('Cannot promote stack without namespace_id');
      return getp('stacks').promoteSuggestedStack(stack.namespace_id);
    },
    // The mutation awaits this handler, so isPending stays true until the promoted stack has been
    // taken over.
    async onSuccess({ stack: promoted }) {
      showSnackbar({ title: t('stack_created_success') });
      // An answer without a stack still counts as success for the user, but there is nothing to
      // take over and no event is reported.
      if (!promoted) return;
      // Fields of the answer win over those of the old stack, and what the answer leaves out is
      // kept from the old one.
      await takeStackEverywhere({ ...stack, ...promoted });
      report(suggestedStackPromoteEvent({ featureLine, actionSurfaceComponent: featureLine }));
    },
    onError(error) {
      reportLogOnlyError(ensureErrorObject(error), 'Failed to promote suggested stack');
      showSnackbar({ title: t('stack_creation_failed') });
    },
  });
}

export interface DismissalReason {
  /** A code such as "NOT_RELEVANT_TO_ME". */
  reason: string;
  /** The user's own words count more. */
  freeformText?: string | undefined;
}

/** Puts a suggested stack away. Answers whether that worked; a failure has told the user already. */
export function useArchiveSuggestedStack(stack: Stack, useV2: boolean, veskActionSurface: string) {
  const report = useStackEventReporter(stack);
  // A failed edit becomes the answer false instead of a rejection, so the caller has to check the
  // result.
  return async ({ reason, freeformText }: DismissalReason): Promise<boolean> => {
    const field = { '.tag': 'lifecycle_update', lifecycle_update: { '.tag': 'archived' } };
    try {
      await editStack({ stack, useV2, updates: [{ field }] });
    } catch (error) {
      reportLogOnlyError(ensureErrorObject(error), 'Failed to archive suggested stack');
      showSnackbar({ title: t('something_went_wrong') });
      return false;
    }
    // An empty text falls back to the code: NOT_RELEVANT_TO_ME with "" reports NOT_RELEVANT_TO_ME,
    // with "too old" it reports "too old".
    const dismissSuggestedStackType = freeformText || reason;
    report(
      suggestedStackDismissEvent({ featureLine, veskActionSurface, dismissSuggestedStackType }),
    );
    return true;
  };
}
