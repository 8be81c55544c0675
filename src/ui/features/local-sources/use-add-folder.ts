import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { isWithoutDisplay } from '#runtime/environment.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { systemFolderName } from './system-folder-name.ts';

const refusals = {
  duplicate: 'local_file_folder_already_added',
  covered_by_system_folder: 'local_file_folder_covered_by_system',
  covered_by_user_folder: 'local_file_folder_covered_by_user',
  permission_denied: 'local_file_folder_parent_permission_denied',
} as const;

/** Lets the user choose a folder, and tells why it wasn't added. Answers whether it was. */
export function useAddFolder(): () => Promise<boolean> {
  const { t } = useTranslation();
  return async () => {
    if (isWithoutDisplay()) {
      showSnackbar({ title: t('local_file_folder_needs_display') });
      return false;
    }
    const result = await getp('local-file-settings').openFolderPicker();
    if (result.status === 'added') return true;
    if (result.status === 'cancelled') return false;
    const isOwn = result.status === 'covered_by_user_folder';
    const parent = 'parentName' in result ? result.parentName : '';
    const parentName = isOwn ? parent : systemFolderName(parent);
    const { folderName } = result;
    showSnackbar({ title: t(refusals[result.status], { folderName, parentName }) });
    return false;
  };
}
