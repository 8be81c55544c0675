import { useSetAtom } from 'jotai';
import { useCallback } from 'react';
import type { StackSection } from '#api/records/stack.ts';
import { t } from '#i18n/i18n.ts';
import { reportNonFatalError } from '#runtime/errors/report.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { unsyncSectionModalStateAtom, useCurrentStack } from '#ui/features/stacks/entry.ts';

const log = tagged('synced-section');

/** What the user was about to do. */
export type UnsyncActionType = 'edit' | 'add' | 'remove';

export function isSyncedSection(section: StackSection | undefined): boolean {
  return section?.section_folder_sync_data?.folder_sync_enabled === true;
}

/**
 * Gives what every edit of a section by hand passes through, also that of many items at once. In a
 * section that follows a folder the edit waits until the user has agreed to end that.
 */
export function useSyncedSectionGuard() {
  const setDialog = useSetAtom(unsyncSectionModalStateAtom);
  const sharingId = useCurrentStack()?.sharing_id;
  return useCallback(
    (
      section: StackSection | undefined,
      action: () => void,
      actionType: UnsyncActionType = 'edit',
    ): void => {
      if (!isSyncedSection(section)) {
        action();
        return;
      }
      const sectionId = section?.id;
      if (!sharingId || !sectionId) {
        log.errorRemoteNoPii('Cannot unsync section: missing sharingId or section.id');
        const error = new Error('Synced section guard blocked: missing identifiers');
        reportNonFatalError(error, 'Cannot unsync synced section', { op: 'unsyncSectionGuard' });
        showSnackbar({ title: t('folder_sync_unsync_missing_ids') });
        return;
      }
      setDialog({ actionType, isOpen: true, pendingAction: action, sectionId, sharingId });
    },
    [setDialog, sharingId],
  );
}
