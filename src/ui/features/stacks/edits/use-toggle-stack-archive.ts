/*
 * Flips a stack between archived and active and tells the user how it went. The wanted state is
 * worked out first, an event is reported, and the change goes through editStack, which shows it
 * early and takes it back on failure. Success brings a snackbar whose button calls the same
 * function for the opposite state. Failure is reported and ends in undefined instead of an error.
 */
import { useCallback, useState } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import type { Stack } from '#api/records/stack.ts';
import { t } from '#i18n/i18n.ts';
import { isStackArchived } from '#stack-model/stack.ts';
import { stackAnalyticsProperties } from '#stack-model/stack-analytics.ts';
import { getStackName } from '#stack-model/stack-summaries.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { stackArchiveEvent, stackUnarchiveEvent } from '../events/stack-events.ts';
import { editStack } from './edit-stack.ts';
import { showFailedAction } from './failed-action.ts';
import { reportStackFailure } from './report-failure.ts';
import { isAddressable } from './use-update-stack-look.ts';

/** Puts a stack into the archive or takes it out. Whoever shows the question keeps it open here. */
export function useToggleStackArchive(stack: Stack | null | undefined, useV2 = false) {
  const [isArchiveModalOpen, setIsArchiveModalOpen] = useState(false);
  const { reportQepEvent } = useAnalytics();
  // Without a namespace_id, a share id is enough only when useV2 is set.
  const isArchiveStacksEnabled = isAddressable(stack, useV2);

  /** @param isArchived the other way round when absent. */
  const toggleStackArchiveStatus = useCallback(
    async (isArchived?: boolean, isUndo = false): Promise<Stack | undefined> => {
      if (!stack || !isArchiveStacksEnabled) return undefined;
      const before = isStackArchived(stack);
      // An active stack gives before = false, so a call without an argument archives it. A given
      // value wins over the current state.
      const next = isArchived ?? !before;
      const event = next ? stackArchiveEvent : stackUnarchiveEvent;
      const properties = {
        ...stackAnalyticsProperties(stack),
        actionSurfaceComponent: 'stacks_dropdown',
        featureLine: 'stacks',
      };
      reportQepEvent(event(properties));
      const updates = [{ field: { '.tag': 'archive_update', is_archived: next } }];
      try {
        const changed = await editStack({ stack, useV2, updates });
        const values = { stackName: getStackName(stack) };
        // States the target outright, because this callback still holds the stack from before the
        // change. After archiving an active stack, working it out again from that stack would give
        // true once more, while !next gives false.
        const undo = () => void toggleStackArchiveStatus(!next, true);
        showSnackbar({
          title: next
            ? t('archived_stack_snackbar', values)
            : t('unarchived_stack_snackbar', values),
          buttons: isUndo ? undefined : [{ label: t('undo'), onClick: undo }],
        });
        return changed;
      } catch (error) {
        reportStackFailure(`Error ${next ? 'archiving' : 'unarchiving'} stack`, error);
        showFailedAction(next ? 'archive' : 'unarchive');
        return undefined;
      }
    },
    [stack, isArchiveStacksEnabled, useV2, reportQepEvent],
  );

  return {
    isArchiveStacksEnabled,
    isArchiveModalOpen,
    setIsArchiveModalOpen,
    toggleStackArchiveStatus,
  };
}
