import { lazy, type ReactNode, Suspense, useCallback, useState } from 'react';
import { crashReporterClient } from '#runtime/errors/crash-reporter.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { isHavlundFileLink } from '#stack-model/link-titles.ts';
import { FileViewerErrorPanel, type HostErrorKind } from './file-viewer-error-panel.tsx';
import * as styles from './host.css.ts';

const log = tagged('AsyncFileViewer');

const FileViewer = lazy(async () => ({
  default: (await import('./file-viewer.tsx')).FileViewer,
}));

export interface AsyncFileViewerProps {
  /** The file's shared link. For any other address nothing is drawn. */
  url: string | undefined;
  /** With its ending, which decides how some files are shown. */
  fileName: string | undefined;
  onClose: () => void;
  /** Where it was opened, for the logs. */
  sourceContext: string;
  toolbarPlacement?: 'top' | 'bottom';
  /** In place of the usual toolbar; null leaves it out. */
  renderToolbar?: (props: ToolbarProps) => ReactNode;
}

export interface ToolbarProps {
  onClose: () => void;
  sharedLinkUrl: string;
  fileName: string;
}

/** A look at a shared file. Most of the viewer is loaded with the first one. */
export function AsyncFileViewer({ url, fileName, ...others }: AsyncFileViewerProps) {
  if (!isPreviewableLink(url) || !fileName) return null;
  return <ViewedFile sharedLinkUrl={url} fileName={fileName} {...others} />;
}

/** Whether the viewer takes the link. */
export function isPreviewableLink(url: string | undefined): url is string {
  return url?.startsWith('https:') === true && isHavlundFileLink(url);
}

type ViewedFileProps = Omit<AsyncFileViewerProps, 'url' | 'fileName'> &
  Omit<ToolbarProps, 'onClose'>;

function ViewedFile({
  sharedLinkUrl,
  fileName,
  onClose,
  sourceContext,
  toolbarPlacement = 'bottom',
  renderToolbar,
}: ViewedFileProps) {
  const [failure, setFailure] = useState<{ kind: HostErrorKind; of: string }>();
  const reportError = useCallback(
    ({ type }: { type: string }) => {
      const text = `File Viewer error: ${type}`;
      void log.errorRemoteNoPii(text);
      crashReporterClient.captureMessage(text, 'error');
      setFailure({ kind: kindsByType[type] ?? 'generic', of: sharedLinkUrl });
    },
    [sharedLinkUrl],
  );
  // Another file is another try.
  if (failure?.of === sharedLinkUrl) {
    const toolbarProps = { sharedLinkUrl, fileName, onClose };
    return <FileViewerErrorPanel kind={failure.kind} {...{ renderToolbar, ...toolbarProps }} />;
  }
  return (
    <Suspense fallback={<div className={styles.frame} aria-busy="true" />}>
      <FileViewer
        {...{ sharedLinkUrl, fileName, onClose, sourceContext, toolbarPlacement }}
        {...{ reportError, renderToolbar }}
      />
    </Suspense>
  );
}

const kindsByType: Readonly<Record<string, HostErrorKind>> = {
  file_not_provided: 'no_access',
  file_too_large: 'file_too_large',
  unsupported_preview_type: 'unsupported_preview_type',
};
