/*
 * Shows why a preview failed, under the host's header, and passes the failure on to the logs and
 * to the host. Both reports are made in effects, so they happen after the page has been drawn and
 * not during rendering. The host may answer by putting something else in the viewer's place, in
 * which case what is drawn here is seen only briefly.
 */
import { useEffect } from 'react';
import { PreviewActionContext } from '../logging/action-context.ts';
import { FilePreviewLifecycleEvent } from '../logging/lifecycle-event.ts';
import { useLogLifecycleEvent } from '../logging/use-lifecycle-log.ts';
import { useViewerErrorNotice } from '../logging/use-viewer-error-notice.ts';
import { ContentHeader, type PreviewHeader } from '../preview/content-frame.tsx';
import type { FileConfig } from '../preview/renderer-props.ts';
import { useCurrentFileInfo } from '../state/current-file.ts';
import type { PreviewKey } from '../state/preview-key.ts';
import { type FilePreviewError, PreviewErrorCategory } from './file-preview-error.ts';
import { PreviewErrorView } from './preview-error-view.tsx';

export interface PreviewErrorProps {
  error: FilePreviewError;
  /** Undefined when the preview failed before the file was known. */
  previewKey: PreviewKey | undefined;
  /** "" when the preview failed before its session began. */
  previewSessionId: string;
  fileConfig: FileConfig;
  /** What the host puts above previews. */
  header?: PreviewHeader | undefined;
  /** Lets the host show something in the place of the viewer. */
  onRenderFailed: ((error: FilePreviewError) => void) | undefined;
}

/** Tells why a file isn't shown, and logs that. */
export function PreviewError(props: PreviewErrorProps) {
  const { error, previewKey, previewSessionId, fileConfig, header, onRenderFailed } = props;
  const log = useLogLifecycleEvent();
  const noteError = useViewerErrorNotice();
  // Runs again for another error object or session, so the error has to stay the same object
  // between renders or one failure is logged several times.
  useEffect(() => {
    noteError(PreviewActionContext.PreviewError);
    log(previewSessionId, failureEvents[error.lifecycle], { error_code: error.type });
  }, [noteError, log, previewSessionId, error]);
  // React runs the effects of a component in their order, so the failure is logged before the host
  // hears of it and can take this page away.
  useEffect(() => onRenderFailed?.(error), [error, onRenderFailed]);
  const fileMetadata = useCurrentFileInfo();
  return (
    <ContentHeader header={header}>
      <PreviewErrorView
        error={error}
        previewKey={previewKey}
        fileConfig={fileConfig}
        fileMetadata={fileMetadata}
      />
    </ContentHeader>
  );
}

/**
 * Render and Unknown share one event; what sets them apart in the log, if anything, is the
 * error_code sent along.
 */
const failureEvents = {
  [PreviewErrorCategory.Support]: FilePreviewLifecycleEvent.FilePreviewSupportDenied,
  [PreviewErrorCategory.Download]: FilePreviewLifecycleEvent.FilePreviewDownloadFailed,
  [PreviewErrorCategory.Render]: FilePreviewLifecycleEvent.FilePreviewRenderFailed,
  [PreviewErrorCategory.Unknown]: FilePreviewLifecycleEvent.FilePreviewRenderFailed,
} as const;
