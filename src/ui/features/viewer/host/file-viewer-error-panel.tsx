import { FileLock, FileWarning, Image } from 'lucide-react';
import { useTranslation } from '#i18n/use-translation.ts';
import { openExternalUrl } from '#runtime/service-clients/open-external-url.ts';
import { Button } from '#ui/design/button/button.tsx';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Close } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import * as styles from './host.css.ts';

export type HostErrorKind = keyof typeof panels;

export interface FileViewerErrorPanelProps {
  kind: HostErrorKind;
  sharedLinkUrl: string;
  onClose: () => void;
}

/** In place of a file that can't be shown: why, and the way to it. */
export function FileViewerErrorPanel({ kind, sharedLinkUrl, onClose }: FileViewerErrorPanelProps) {
  const { t } = useTranslation();
  const { Illustration, title, message, action } = panels[kind];
  return (
    <div className={styles.frame}>
      <div className={styles.panelBar}>
        <IconButton variant="borderless" iconSize={18} aria-label={t('close')} onClick={onClose}>
          <UIIcon src={Close} />
        </IconButton>
      </div>
      <div className={styles.panel} role="alert">
        <Illustration className={styles.illustration} aria-hidden size={32} strokeWidth={1.5} />
        <h2 className={styles.panelTitle}>{t(title)}</h2>
        <p className={styles.panelMessage}>{t(message)}</p>
        <Button variant="primary" onClick={() => openExternalUrl(sharedLinkUrl)}>
          {t(action)}
        </Button>
      </div>
    </div>
  );
}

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
  generic: {
    Illustration: Image,
    title: 'generic_error_message',
    message: 'file_viewer_generic_error_message',
    action: 'file_viewer_open_in_havlund',
  },
} as const;
