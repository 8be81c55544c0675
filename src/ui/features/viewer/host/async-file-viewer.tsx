import { type ReactNode, useCallback, useEffect, useState } from 'react';
import { crashReporterClient } from '#runtime/errors/crash-reporter.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { isHavlundFileLink, sharedLinkFileName } from '#stack-model/link-titles.ts';
import { latePart } from '#ui/page/late-part.tsx';
import { useWhenCloudIsBack } from '#ui/page/queries/cloud-is-back.ts';
import { offerAnotherTry } from './another-try.ts';
import type { FileViewerProps } from './file-viewer.tsx';
import type { FileViewerErrorPanelProps, HostErrorKind } from './file-viewer-error-panel.tsx';
import * as styles from './host.css.ts';

const log = tagged('AsyncFileViewer');

const loadViewer = () => import('./file-viewer.tsx');

const placeholder = () => <div className={styles.frame} aria-busy="true" />;

const FileViewer = latePart<FileViewerProps>(
  async () => (await loadViewer()).FileViewer,
  placeholder,
);
const FileViewerErrorPanel = latePart<FileViewerErrorPanelProps>(
  async () => (await import('./file-viewer-error-panel.tsx')).FileViewerErrorPanel,
  placeholder,
);

export interface AsyncFileViewerProps {
  /** The file's shared link. For any other address nothing is drawn. */
  url: string | undefined;
  /** With its ending, which decides how some files are shown. */
  fileName: string | undefined;
  onClose: () => void;
  /** Any text that is another one when the file has changed: who looks at it sees it as it is then. */
  revision?: string;
  /** Where it was opened, for the logs. */
  sourceContext: string;
  toolbarPlacement?: 'top' | 'bottom';
  /** Draws another toolbar in place of the usual one; null leaves it out. */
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

/** For a link that somebody may click: what shows its file is then there. */
export function prepareFileViewer(url: string | undefined): void {
  if (!isPreviewableLink(url)) return;
  FileViewer.prepare();
  const prepare = async () => (await loadViewer()).prepareViewer(sharedLinkFileName(url));
  // What fails here fails again where it's needed.
  prepare().catch(() => {});
}

type ViewedFileProps = Omit<AsyncFileViewerProps, 'url' | 'fileName'> &
  Omit<ToolbarProps, 'onClose'>;

function ViewedFile({
  sharedLinkUrl,
  fileName,
  onClose,
  revision,
  sourceContext,
  toolbarPlacement = 'bottom',
  renderToolbar,
}: ViewedFileProps) {
  const [failure, setFailure] = useState<{ type: string; of: string }>();
  const reportError = useCallback(
    ({ type }: { type: string }) => {
      const text = `File Viewer error: ${type}`;
      log.errorRemoteNoPii(text);
      crashReporterClient.captureMessage(text, 'error');
      setFailure({ type, of: sharedLinkUrl });
    },
    [sharedLinkUrl],
  );
  // Another file is another try, and so is the same one when somebody comes back to it.
  if (failure && failure.of !== sharedLinkUrl) setFailure(undefined);
  const reason = failure?.of === sharedLinkUrl ? failure.type : undefined;
  const mayPass = reason !== undefined && !lastingReasons.has(reason);
  const tryAgain = useCallback(() => setFailure(undefined), []);
  useWhenCloudIsBack(mayPass ? tryAgain : undefined);
  useEffect(() => {
    if (!mayPass) return;
    const takeBack = offerAnotherTry(sharedLinkUrl, tryAgain);
    window.addEventListener('online', tryAgain);
    return () => {
      takeBack();
      window.removeEventListener('online', tryAgain);
    };
  }, [mayPass, sharedLinkUrl, tryAgain]);
  if (reason !== undefined) {
    const kind = kindsByType[reason] ?? 'generic';
    const toolbarProps = { sharedLinkUrl, fileName, onClose };
    return <FileViewerErrorPanel kind={kind} renderToolbar={renderToolbar} {...toolbarProps} />;
  }
  return (
    <FileViewer
      sharedLinkUrl={sharedLinkUrl}
      fileName={fileName}
      onClose={onClose}
      revision={revision}
      sourceContext={sourceContext}
      toolbarPlacement={toolbarPlacement}
      reportError={reportError}
      renderToolbar={renderToolbar}
    />
  );
}

const kindsByType: Readonly<Record<string, HostErrorKind>> = {
  file_not_provided: 'no_access',
  file_damaged: 'file_damaged',
  file_too_large: 'file_too_large',
  unsupported_preview_type: 'unsupported_preview_type',
  password_protected: 'password_protected',
  office_file_password_protected: 'password_protected',
  file_encrypted: 'file_encrypted',
  file_uploading: 'file_uploading',
  user_offline: 'user_offline',
  no_extension: 'no_extension',
};

/** Another look at the same file would end there, too. */
const lastingReasons: ReadonlySet<string> = new Set([
  'file_damaged',
  'file_too_large',
  'unsupported_preview_type',
  'office_file_password_protected',
  'file_encrypted',
  'no_extension',
]);
