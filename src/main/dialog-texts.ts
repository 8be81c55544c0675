import type { DialogTexts } from '#host/host-options.ts';
import { t } from '#i18n/i18n.ts';

/** In the language that the user has chosen last. */
export function dialogTexts(): DialogTexts {
  return {
    cancel: t('cancel'),
    save: t('save'),
    replace: t('file_dialog_replace'),
    choose: t('file_dialog_choose'),
    chooseFolder: t('file_dialog_choose_folder'),
    name: t('name'),
    places: t('file_dialog_places'),
    contents: t('file_dialog_contents'),
    home: t('file_dialog_home'),
    computer: t('file_dialog_computer'),
    nameWithSlash: t('file_dialog_name_with_slash'),
    fileExists: t('file_dialog_file_exists', { name: '{name}' }),
    noPermission: t('file_dialog_no_permission'),
    folderIsGone: t('file_dialog_folder_is_gone'),
    noFolder: t('file_dialog_no_folder'),
  };
}
