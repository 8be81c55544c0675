import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { SearchFolder } from '#services/settings/contract.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { systemFolderName } from './system-folder-name.ts';

const log = tagged('local-file-settings');

/** Has a folder searched or not. False, and a notice, when nothing changed. */
export function useToggleSystemFolder(): (
  folder: SearchFolder,
  isWanted: boolean,
) => Promise<boolean> {
  const { t } = useTranslation();
  return async ({ id, displayName }, isWanted) => {
    const isDone = await getp('local-file-settings')
      .toggleSystemDirEnabled(id, isWanted)
      .catch((error: unknown) => {
        log.errorRemoteNoPii('Failed to enable system directory in local file settings', error);
        return false;
      });
    if (!isDone) {
      const directory = systemFolderName(displayName);
      showSnackbar({ title: t('local_file_permission_denied', { directory }) });
    }
    return isDone;
  };
}
