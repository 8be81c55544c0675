import { useQuery } from '@tanstack/react-query';
import { type RefObject, useCallback, useEffect, useId, useMemo, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { useAnnounced } from '#ui/design/announce/use-announced.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Spinner } from '#ui/design/progress/spinner.tsx';
import type { CoworkFileTarget } from '../page/open-session.ts';
import { useOpenOnTheWeb } from '../page/use-open-on-the-web.ts';
import { nameOfPath, type SelectedLines } from './active-file.ts';
import { FileDiffView } from './file-diff-view.tsx';
import { FileOpenError } from './file-open-error.tsx';
import { FilePreviewHeader } from './file-preview-header.tsx';
import { FileViewerPreview } from './file-viewer-preview.tsx';
import * as styles from './files.css.ts';
import { findMoved, type OpenedFile } from './find-moved.ts';
import { TextFilePreview } from './text-file-preview.tsx';
import { isMarkdownFileName, isTextFileName, longestEditableFile } from './text-files.ts';
import { useExternalFileChanges } from './use-external-file-changes.ts';

export interface FilePreviewPaneProps {
  /** Draw the pane with another key for another file. */
  file: CoworkFileTarget;
  /** Where it is now. */
  path: string;
  onClose: () => void;
  /** Gets undefined when nothing is selected. */
  onSelectLines: (lines: SelectedLines | undefined) => void;
  /** Gets where a file is when somebody has looked. */
  onFind: (file: CoworkFileTarget, place: OpenedFile) => void;
  /**
   * While there is something in here that would be lost, this holds a function that asks the user, and then
   * perhaps runs what it gets. The page calls it before it closes the file or opens another one.
   */
  leaveRef: RefObject<((leave: () => void) => void) | null>;
}

/** A file or folder of the session, beside the chat. */
export function FilePreviewPane({
  file,
  path,
  onClose,
  onSelectLines,
  onFind,
  leaveRef,
}: FilePreviewPaneProps) {
  const { t } = useTranslation();
  const { fileName, filePath, isDirectory } = file;
  const [showsChanges, setShowsChanges] = useState(false);
  const openOnTheWeb = useOpenOnTheWeb();
  const open = () => openOnTheWeb(path);
  // The keyboard stays where the file was chosen.
  useAnnounced(t('content_preview_alt_text', { title: fileName }));
  const { data, isError, refetch, isFetching } = useQuery({
    // Whoever opens the path again may get another file.
    queryKey: ['cowork-file', filePath, useId()],
    queryFn({ client, queryKey }) {
      const known = client.getQueryData<{ id: string }>(queryKey);
      const opened = { id: known?.id ?? '', path: filePath };
      return findMoved(opened, getp('cowork-agent').fileGetMetadata);
    },
    enabled: !isDirectory,
    // Asked once: a file that grows must not take its editor away.
    staleTime: Number.POSITIVE_INFINITY,
    gcTime: 0,
    retry: false,
  });
  const id = data?.id ?? '';
  const opened = useMemo(() => ({ id, path: filePath }), [id, filePath]);
  const isText = !isDirectory && isTextFileName(fileName);
  const isEditable = isText && data !== undefined && data.size <= longestEditableFile;
  // The editor looks for itself.
  const notePlace = useCallback((place: OpenedFile) => onFind(file, place), [file, onFind]);
  const { hasChanged } = useExternalFileChanges(
    opened,
    isEditable ? undefined : data?.rev,
    notePlace,
  );
  const present = data?.pathDisplay;
  useEffect(() => {
    if (present !== undefined) notePlace({ id, path: present });
  }, [notePlace, id, present]);
  useEffect(() => {
    if (!hasChanged) return;
    // The cloud may be away just now, or slower than the next look.
    const read = () => void refetch({ cancelRefetch: false });
    read();
    const timer = setInterval(read, buildSettings.coworkFileWatchMs);
    return () => clearInterval(timer);
  }, [hasChanged, refetch]);
  const header = {
    fileName: isDirectory ? fileName : nameOfPath(path),
    showsChanges,
    onToggleChanges: isText ? () => setShowsChanges(!showsChanges) : undefined,
    onOpenInHavlund: open,
    onClose,
  };

  if (isEditable) {
    return (
      <aside className={styles.pane} aria-label={t('cowork_file_preview_aria')}>
        <TextFilePreview
          opened={opened}
          header={header}
          isMarkdown={isMarkdownFileName(fileName)}
          onSelectLines={onSelectLines}
          onFind={notePlace}
          leaveRef={leaveRef}
        />
      </aside>
    );
  }
  return (
    <aside className={styles.pane} aria-label={t('cowork_file_preview_aria')}>
      <FilePreviewHeader {...header} />
      {isDirectory ? (
        <div className={styles.message}>
          {t('cowork_folder_preview_unavailable')}
          <Button variant="outline" size="small" onClick={open}>
            {t('cowork_open_in_havlund')}
          </Button>
        </div>
      ) : showsChanges ? (
        <FileDiffView opened={opened} fileName={fileName} />
      ) : data ? (
        <FileViewerPreview
          fileId={data.id}
          revision={data.rev}
          fileName={fileName}
          onClose={onClose}
          onOpenInHavlund={open}
        />
      ) : isError && !isFetching ? (
        <FileOpenError onRetry={refetch} />
      ) : (
        <div className={styles.message} role="status">
          <Spinner size="small" aria-valuetext={t('cowork_loading_file_preview')} />
        </div>
      )}
    </aside>
  );
}
