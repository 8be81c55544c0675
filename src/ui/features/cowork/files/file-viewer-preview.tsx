/*
 * Asks for the preview link of one revision of a file, and hands it to the viewer. The link has
 * three states that lead through the branches: undefined while there is no answer, null when the
 * answer holds no link, and otherwise an address. Without an answer there is a spinner or an error
 * with a retry; an address that can't be previewed leads to a button that opens the file
 * elsewhere.
 */
import { keepPreviousData, useQuery } from '@tanstack/react-query';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Spinner } from '#ui/design/progress/spinner.tsx';
import { AsyncFileViewer, isPreviewableLink } from '#ui/features/viewer/entry.ts';
import { FileOpenError } from './file-open-error.tsx';
import * as styles from './files.css.ts';

export interface FileViewerPreviewProps {
  fileId: string;
  revision: string;
  fileName: string;
  onClose: () => void;
  onOpenInHavlund: () => void;
}

/** A file of any kind. Its address is the one for those who may see it anyway: nobody else gets access. */
export function FileViewerPreview({
  fileId,
  revision,
  fileName,
  onClose,
  onOpenInHavlund,
}: FileViewerPreviewProps) {
  const { t } = useTranslation();
  // For a new revision the former link stays until the next one arrives, so the viewer doesn't
  // give way to a spinner.
  const {
    data: url,
    isFetching,
    isError,
    refetch,
  } = useQuery({
    // Links can name a place, where another file may lie when this one has been moved.
    queryKey: ['cowork-file-link', fileId, revision],
    placeholderData: keepPreviousData,
    async queryFn() {
      const argument = { files: [fileId], actions: [] };
      const [answer] = await getp('hvk-api').callApiV2('sharingGetFileMetadataBatch', argument);
      // Null and not undefined, which the query library doesn't accept as a result.
      return answer?.result?.preview_url ?? null;
    },
    retry: false,
  });
  if (url === undefined) {
    // During another attempt the spinner shows instead of the old error.
    if (isError && !isFetching) return <FileOpenError onRetry={refetch} />;
    return (
      <div className={styles.message} role="status">
        <Spinner size="small" aria-valuetext={t('cowork_loading_file_preview')} />
      </div>
    );
  }
  // Null ends here, too, so the viewer below only gets links that passed this check.
  if (!isPreviewableLink(url ?? undefined)) {
    return (
      <div className={styles.message}>
        {t('cowork_no_content')}
        <Button variant="outline" size="small" onClick={onOpenInHavlund}>
          {t('cowork_open_in_havlund')}
        </Button>
      </div>
    );
  }
  return (
    <div className={styles.viewer}>
      <AsyncFileViewer
        url={url ?? undefined}
        fileName={fileName}
        revision={revision}
        onClose={onClose}
        sourceContext="cowork_file_preview"
        toolbarPlacement="top"
        renderToolbar={() => null}
      />
    </div>
  );
}
