import { useState } from 'react';
import { t } from '#i18n/i18n.ts';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { stopSectionFolderSync } from '#ui/features/stacks/entry.ts';

export interface UnsyncRequest {
  sharingId: string | undefined;
  sectionId: string | undefined;
  /** The place where the user asks for it, as reports call it. */
  caller: string;
  /** Called once the section follows its folder no longer. */
  onSuccess: () => void;
}

/** Without a question. A failure has told the user already. */
export function useUnsyncSection({ sharingId, sectionId, caller, onSuccess }: UnsyncRequest) {
  const [isUnsyncing, setIsUnsyncing] = useState(false);
  async function handleUnsync(): Promise<boolean> {
    if (!sharingId || !sectionId || isUnsyncing) return false;
    setIsUnsyncing(true);
    try {
      await stopSectionFolderSync(sharingId, sectionId);
    } catch (error) {
      reportLogOnlyError(ensureErrorObject(error), 'Failed to unsync folder', { op: caller });
      showSnackbar({ title: t('something_went_wrong') });
      return false;
    } finally {
      setIsUnsyncing(false);
    }
    onSuccess();
    return true;
  }
  return { handleUnsync, isUnsyncing };
}
