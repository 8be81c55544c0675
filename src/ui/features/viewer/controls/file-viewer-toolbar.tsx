/*
 * Draws the bar with the close button, the file's name as a link, its kind and size, and the
 * buttons for searching, turning pages and opening the file. The name and the address come from
 * props, the kind and size from the current file's root metadata. The search button depends on
 * whether a find handler has been registered among the viewer's handles.
 */
import { useIntl } from 'react-intl';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { openExternalUrl } from '#runtime/service-clients/open-external-url.ts';
import { fileExtension, fileNameWithoutExtension, shownFileName } from '#runtime/text/file-name.ts';
import { formatFileSize } from '#runtime/text/file-size.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Close, Search } from '#ui/design/icons/component-glyphs.ts';
import { Link } from '#ui/design/text/link.tsx';
import { Truncate } from '#ui/design/truncate/truncate.tsx';
import { stackItemOpenEvent } from '#ui/features/stacks/entry.ts';
import { useCurrentFile } from '../state/current-file.ts';
import * as styles from './file-viewer-toolbar.css.ts';
import { PageButtons } from './page-buttons.tsx';
import { ToolbarIcon } from './toolbar-icon.tsx';
import { useViewerHandles } from './viewer-handles.tsx';

export interface FileViewerToolbarProps {
  onClose: () => void;
  /**
   * Used twice: by the link on the name and by the button at the end of the bar.
   */
  sharedLinkUrl: string;
  fileName: string;
}

/**
 * Kept outside the component so that each render passes the same object.
 */
const tooltipAbove = { placement: 'top' } as const;

/** Above or below a file: what it is, and the ways out. */
export function FileViewerToolbar({ onClose, sharedLinkUrl, fileName }: FileViewerToolbarProps) {
  const { t } = useTranslation();
  const { reportQepEvent } = useAnalytics();
  const intl = useIntl();
  // Undefined when the preview offers no search, and then the button is left out.
  const { onFindInDoc } = useViewerHandles();
  // Read from the root, so within an archive the kind and size are those of the archive itself.
  // Until there is metadata the defaults '' and 0 keep the label away. A file of size 0 has no
  // label either, even with an extension.
  const { file_name: name = '', size = 0 } = useCurrentFile().root.metadata ?? {};
  const extension = fileExtension(name).toUpperCase();
  return (
    <div className={styles.toolbar}>
      <ToolbarIcon label={t('close')} icon={Close} onClick={onClose} />
      <Link
        className={styles.name}
        variant="monochromatic"
        hasNoUnderline
        href={sharedLinkUrl}
        target="_blank"
        rel="noreferrer"
        onClick={() => {
          // Only reports. The default action isn't prevented, so the link still opens its new tab.
          reportQepEvent(stackItemOpenEvent({ actionType: 'user_input' }));
        }}
      >
        <Truncate location={0.5} observeParent tooltipControlProps={tooltipAbove}>
          {shownFileName(fileNameWithoutExtension(fileName))}
        </Truncate>
      </Link>
      {extension && size > 0 && (
        <span className={styles.kind}>
          {extension} · {formatFileSize(size, t)}
        </span>
      )}
      <span className={styles.space} />
      {onFindInDoc && (
        <ToolbarIcon
          label={intl.formatMessage({ id: 'gddc5d', defaultMessage: 'Search in this document' })}
          icon={Search}
          onClick={onFindInDoc}
        />
      )}
      <PageButtons />
      <Button variant="opacity" onClick={() => openExternalUrl(sharedLinkUrl)}>
        {t('open_preview')}
      </Button>
    </div>
  );
}
