import { useIntl } from 'react-intl';
import { useTranslation } from '#i18n/use-translation.ts';
import { openExternalUrl } from '#runtime/service-clients/open-external-url.ts';
import { fileExtension, fileNameWithoutExtension, shownFileName } from '#runtime/text/file-name.ts';
import { formatFileSize } from '#runtime/text/file-size.ts';
import { Button } from '#ui/design/button/button.tsx';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Close, Search } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { useCurrentFile } from '../state/current-file.ts';
import * as styles from './file-viewer-toolbar.css.ts';
import { useViewerHandles } from './viewer-handles.tsx';

export interface FileViewerToolbarProps {
  onClose: () => void;
  sharedLinkUrl: string;
  fileName: string;
}

/** Above or below a file: what it is, and the ways out. */
export function FileViewerToolbar({ onClose, sharedLinkUrl, fileName }: FileViewerToolbarProps) {
  const { t } = useTranslation();
  const intl = useIntl();
  const { onFindInDoc } = useViewerHandles();
  const { file_name: name = '', size = 0 } = useCurrentFile().root.metadata ?? {};
  const extension = fileExtension(name).toUpperCase();
  return (
    <div className={styles.toolbar}>
      <IconButton variant="borderless" iconSize={18} aria-label={t('close')} onClick={onClose}>
        <UIIcon src={Close} />
      </IconButton>
      <span className={styles.name}>{shownFileName(fileNameWithoutExtension(fileName))}</span>
      {extension && size > 0 && (
        <span className={styles.kind}>
          {extension} · {formatFileSize(size, t)}
        </span>
      )}
      <span className={styles.space} />
      {onFindInDoc && (
        <IconButton
          variant="borderless"
          iconSize={18}
          aria-label={intl.formatMessage({
            id: 'gddc5d',
            defaultMessage: 'Search in this document',
          })}
          onClick={onFindInDoc}
        >
          <UIIcon src={Search} />
        </IconButton>
      )}
      <Button variant="opacity" onClick={() => openExternalUrl(sharedLinkUrl)}>
        {t('open_preview')}
      </Button>
    </div>
  );
}
