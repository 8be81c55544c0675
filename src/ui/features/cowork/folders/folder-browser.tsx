/*
 * Shows the entries of one folder as menu rows, and nests itself in a submenu for a directory, so
 * that each level reads its own path through `useDirectoryFiles`. A click on a file at any depth
 * reaches the same `onSelect`, which is handed down unchanged. Until there is data, the menu holds
 * a waiting row or a failure with a retry.
 */
import { useEffect } from 'react';
import { formatTimeAgo } from '#i18n/time-text.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { fileKindFromName, shownFileName } from '#runtime/text/file-name.ts';
import { Folder } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Menu } from '#ui/design/menu/menu.ts';
import { FileExtensionIcon } from '#ui/icons/file-types/file-extension-icon.tsx';
import type { CoworkFileTarget } from '../page/open-session.ts';
import { lookForSessions } from '../page/use-sessions.ts';
import { MenuFailure, MenuNote, MenuWaiting } from './menu-states.tsx';
import * as styles from './session-menu.css.ts';
import { type FolderEntry, useDirectoryFiles } from './use-directory-files.ts';

export interface FolderBrowserProps {
  directory: string;
  onSelect: (file: CoworkFileTarget) => void;
}

/** What is in a folder, and in those in it. The content of a menu. */
export function FolderBrowser({ directory, onSelect }: FolderBrowserProps) {
  const { t } = useTranslation();
  const { data, isError, isFetching, refetch } = useDirectoryFiles(directory);
  // Others may have renamed the session's folder, and perhaps made another one of its name.
  useEffect(lookForSessions, []);
  // The directory itself may be out of date when a read fails, so a retry looks up the sessions as
  // well as reading again.
  const retry = () => {
    lookForSessions();
    void refetch();
  };
  // Data is tested before the error, so rows that were read once stay when a later read fails.
  if (!data) {
    // The failure gives way to the waiting row while another request runs.
    return isError && !isFetching ? (
      <MenuFailure text={t('cowork_failed_to_load_files')} onRetry={retry} />
    ) : (
      <MenuWaiting label={t('cowork_loading_files')} />
    );
  }
  // An empty array is truthy, so an empty folder gets past the test above.
  if (data.length === 0) return <MenuNote>{t('cowork_no_files_yet')}</MenuNote>;
  return (
    <Menu.Segment>
      {data.map((entry) => (
        <Entry key={entry.filePath} entry={entry} onSelect={onSelect} />
      ))}
    </Menu.Segment>
  );
}

function Entry({ entry, onSelect }: Pick<FolderBrowserProps, 'onSelect'> & { entry: FolderEntry }) {
  const { fileName, filePath, isDirectory, modifiedAt } = entry;
  const name = <span className={styles.name}>{shownFileName(fileName)}</span>;
  if (isDirectory) {
    return (
      <Menu.Submenu
        withLeftAccessory={<UIIcon src={Folder} size="small" />}
        withTriggerContent={name}
      >
        <FolderBrowser directory={filePath} onSelect={onSelect} />
      </Menu.Submenu>
    );
  }
  // The icon goes by the raw file name, the title by its shown form. An entry without a time gets
  // no subtitle.
  return (
    <Menu.ActionItem
      withLeftAccessory={<FileExtensionIcon extension={fileKindFromName(fileName)} size={16} />}
      withTitle={name}
      withSubtitle={modifiedAt && formatTimeAgo(modifiedAt, { abbreviateDate: true })}
      onClick={() => onSelect(entry)}
    />
  );
}
