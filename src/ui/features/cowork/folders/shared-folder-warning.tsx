/*
 * Turns a sharing status into a status line: nothing while there is no cause to warn, a spinner
 * while the answer is awaited, and a warning sign with text once the folder is shared or the check
 * has failed. It keeps no state of its own, so the caller decides by the status it passes what is
 * seen. The switch has a case for each status and no default, so a new status needs its own case.
 */
import { TranslatedText } from '#i18n/translated-text.tsx';
import { useTranslation } from '#i18n/use-translation.ts';
import { Warning } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Spinner } from '#ui/design/progress/spinner.tsx';
import * as styles from './folder-picker.css.ts';
import type { FolderSharingStatus } from './use-folder-sharing-status.ts';

export interface SharedFolderWarningProps {
  sharing: FolderSharingStatus;
  /** Named where nobody can tell whether the folder is shared. */
  folderName: string;
}

/** Others would see at once what the agent changes. */
export function SharedFolderWarning({ sharing, folderName }: SharedFolderWarningProps) {
  const { t } = useTranslation();
  const components = { strong: <strong /> };
  switch (sharing.status) {
    case 'idle':
    case 'not-shared':
      return null;
    case 'checking':
      return (
        <div className={styles.warning} role="status">
          <Spinner size="xsmall" aria-hidden />
          {/* Else it would be said for each folder that the arrow keys pass. */}
          <span aria-hidden="true">{t('cowork_checking_sharing_status')}</span>
        </div>
      );
    // A failed check warns too, since it leaves open whether others see the changes. Only the
    // shared status carries a folder name, so the text for a failure takes the one from the props.
    case 'shared':
    case 'error':
      return (
        <div className={styles.warning} role="status">
          <UIIcon src={Warning} width={16} height={16} className={styles.warningSign} />
          <span>
            {sharing.status === 'shared' ? (
              <TranslatedText
                i18nKey="cowork_shared_folder_warning"
                components={components}
                values={{ folderName: sharing.folderName }}
              />
            ) : (
              <TranslatedText
                i18nKey="cowork_shared_folder_warning_unknown"
                components={components}
                values={{ folderName }}
              />
            )}
          </span>
        </div>
      );
  }
}
