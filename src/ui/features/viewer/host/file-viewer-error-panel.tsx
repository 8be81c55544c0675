/*
 * Draws the page that stands in for the whole viewer once a file has failed: a toolbar, a picture,
 * two texts and a button. The kind chosen by AsyncFileViewer picks one entry of a table, and
 * everything that differs between failures comes from there. Types are shared with
 * async-file-viewer.tsx in both directions, but only as type imports, which vanish at run time, so
 * this panel can still be loaded late.
 */
import { FileClock, FileLock, FileWarning, Image, WifiOff } from 'lucide-react';
import { useTranslation } from '#i18n/use-translation.ts';
import { openExternalUrl } from '#runtime/service-clients/open-external-url.ts';
import { fileNameWithoutExtension, shownFileName } from '#runtime/text/file-name.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Close } from '#ui/design/icons/component-glyphs.ts';
import * as toolbarStyles from '../controls/file-viewer-toolbar.css.ts';
import { ToolbarIcon } from '../controls/toolbar-icon.tsx';
import type { AsyncFileViewerProps, ToolbarProps } from './async-file-viewer.tsx';
import * as styles from './host.css.ts';

/**
 * Taken from the keys of the table, so a new entry there is at once a valid kind. Removing one
 * makes the mapping in async-file-viewer.tsx fail to compile if it still names it.
 */
export type HostErrorKind = keyof typeof panels;

export interface FileViewerErrorPanelProps extends ToolbarProps {
  kind: HostErrorKind;
  /**
   * May be undefined but has to be passed, so a caller can't forget the host's own toolbar
   * unnoticed.
   */
  renderToolbar: AsyncFileViewerProps['renderToolbar'];
}

/** In place of a file that can't be shown: why, and the way to it. */
export function FileViewerErrorPanel({
  kind,
  renderToolbar,
  ...toolbarProps
}: FileViewerErrorPanelProps) {
  const { t } = useTranslation();
  // The lookup can't miss, because reasons without a panel have become 'generic' before they get
  // here. For example, 'office_file_password_protected' arrives as 'password_protected' and gets
  // the lock and the file_viewer_locked texts, while 'unknown' arrives as 'generic'.
  const { Illustration, title, message, action } = panels[kind];
  // A renderToolbar that returns null leaves the bar out; the plain one is drawn only when no
  // function was given. The button opens the shared link whatever the kind, and only its label
  // differs.
  return (
    <div className={styles.frame}>
      {renderToolbar ? renderToolbar(toolbarProps) : <Toolbar {...toolbarProps} />}
      <div className={styles.panel} role="alert">
        <Illustration className={styles.illustration} aria-hidden size={32} strokeWidth={1.5} />
        <h2 className={styles.panelTitle}>{t(title)}</h2>
        <p className={styles.panelMessage}>{t(message)}</p>
        <Button variant="primary" onClick={() => openExternalUrl(toolbarProps.sharedLinkUrl)}>
          {t(action)}
        </Button>
      </div>
    </div>
  );
}

/** The viewer's own needs what is known of the file, which may be nothing. */
function Toolbar({ fileName, onClose }: ToolbarProps) {
  const { t } = useTranslation();
  return (
    <div className={toolbarStyles.toolbar}>
      <ToolbarIcon label={t('close')} icon={Close} onClick={onClose} />
      <span className={toolbarStyles.name}>
        {shownFileName(fileNameWithoutExtension(fileName))}
      </span>
    </div>
  );
}

/**
 * The const assertion keeps the text keys as literal types instead of plain strings. Each entry
 * needs all four fields, since the panel reads them without a fallback.
 */
const panels = {
  no_access: {
    Illustration: FileLock,
    title: 'file_viewer_no_access_title',
    message: 'file_viewer_no_access_message',
    action: 'file_viewer_request_access',
  },
  file_too_large: {
    Illustration: FileWarning,
    title: 'file_viewer_file_too_large_title',
    message: 'file_viewer_file_too_large_message',
    action: 'file_viewer_open_in_havlund',
  },
  unsupported_preview_type: {
    Illustration: Image,
    title: 'file_viewer_unsupported_type_title',
    message: 'file_viewer_unsupported_type_message',
    action: 'file_viewer_open_in_havlund',
  },
  file_damaged: {
    Illustration: FileWarning,
    title: 'file_viewer_damaged_title',
    message: 'file_viewer_damaged_message',
    action: 'file_viewer_open_in_havlund',
  },
  password_protected: {
    Illustration: FileLock,
    title: 'file_viewer_locked_title',
    message: 'file_viewer_locked_message',
    action: 'file_viewer_open_in_havlund',
  },
  file_encrypted: {
    Illustration: FileLock,
    title: 'file_viewer_encrypted_title',
    message: 'file_viewer_encrypted_message',
    action: 'file_viewer_open_in_havlund',
  },
  file_uploading: {
    Illustration: FileClock,
    title: 'file_viewer_uploading_title',
    message: 'file_viewer_uploading_message',
    action: 'file_viewer_open_in_havlund',
  },
  user_offline: {
    Illustration: WifiOff,
    title: 'file_viewer_offline_title',
    message: 'file_viewer_offline_message',
    action: 'file_viewer_open_in_havlund',
  },
  no_extension: {
    Illustration: FileWarning,
    title: 'file_viewer_no_extension_title',
    message: 'file_viewer_no_extension_message',
    action: 'file_viewer_open_in_havlund',
  },
  generic: {
    Illustration: Image,
    title: 'generic_error_message',
    message: 'file_viewer_generic_error_message',
    action: 'file_viewer_open_in_havlund',
  },
} as const;
