/*
 * Decides what stands in the place of the preview: a loading state, an error page, nothing for a
 * moment, or the renderer chosen for the file. Around that choice it runs the session of the look
 * at the file, whose id the renderer and the error page need for their logs. Failures while
 * drawing are stored under the key of the file instead of in this component. The hooks all come
 * before the first return, as React needs them in the same order each time.
 */
import { useCallback, useEffect, useRef } from 'react';
import {
  FilePreviewError,
  PreviewErrorCategory,
  PreviewErrorType,
} from '../errors/file-preview-error.ts';
import { PreviewError } from '../errors/preview-error-module.ts';
import { usePreviewTimingLogs } from '../logging/painting/use-preview-timing-logs.ts';
import { PreviewPerfMark, previewPerfSession } from '../logging/preview-perf-session.ts';
import { getPreviewSession } from '../logging/preview-session.ts';
import {
  usePreviewSession,
  useSessionEnd,
  useSupportStep,
} from '../logging/use-preview-session.ts';
import { archiveContentsQuery } from '../queries/archive-contents-query.ts';
import { localErrorOf, useCurrentFile } from '../state/current-file.ts';
import { useFileViewerContext } from '../state/file-viewer-context.ts';
import { isArchiveEntryKey } from '../state/preview-key.ts';
import { PreviewType } from '../state/preview-type.ts';
import { useViewerStore } from '../state/viewer-store.ts';
import { ErrorBoundary } from './error-boundary.tsx';
import type {
  FileConfig,
  HostBranding,
  OverlayEditor,
  PreviewCallbacks,
  RendererProps,
} from './renderer-props.ts';
import { chooseRenderer } from './renderers.ts';
import { ViewerLoading } from './viewer-loading.tsx';

/** Milliseconds for which somebody looks at what was drawn until it counts. */
const engagedAfter = 3000;

export interface PreviewRendererProps {
  fileConfig: FileConfig;
  activeOverlayEditor: OverlayEditor | undefined;
  commentPlugin: RendererProps['commentPlugin'];
  renderOverlay: RendererProps['renderOverlay'];
  textHighlighters: RendererProps['textHighlighters'];
  activeTextHighlighter: RendererProps['activeTextHighlighter'];
  ssrDocJumpToPageIndex: number | undefined;
  callbacks: PreviewCallbacks;
  branding: HostBranding;
  playerControls: RendererProps['playerControls'];
  /** Pixels. */
  width: number;
  height: number;
}

/** Draws the file on screen with the renderer of its kind, and logs how that goes. */
export function PreviewRenderer({ callbacks, ...others }: PreviewRendererProps) {
  const file = useCurrentFile();
  const { previewKey, metadata, preview } = file;
  const { featureConfig } = useFileViewerContext();
  const store = useViewerStore();
  const { onPreviewSessionInitialized, onRenderSucceeded, onRenderFailed, onPageImageError } =
    callbacks;
  // The id may be undefined at first, and what follows has to cope with that: the error page waits
  // for it in one case, and the renderer always does.
  const previewSessionId = usePreviewSession(file, onPreviewSessionInitialized);
  // An active editor counts in the choice, so opening or closing one can change the renderer for
  // the same file.
  const Renderer = chooseRenderer({
    preview,
    featureConfig,
    fileName: metadata?.file_name,
    isEditing: others.activeOverlayEditor !== undefined,
  });
  const isReady = useSupportStep(previewSessionId, Renderer !== undefined);
  useSessionEnd(previewSessionId);
  usePreviewTimingLogs(preview.previewType);
  const reportSuccess = useEngagementLog(previewSessionId, onRenderSucceeded);
  // The empty list of dependencies makes this one mark for a mount, not one for each file.
  useEffect(() => previewPerfSession.mark(PreviewPerfMark.PREVIEW_RENDERER_MOUNT), []);
  // Kinds without an entry in the table give undefined, and one that isn't ready gives false;
  // neither sets a mark. Audio and video share a mark, so going from one to the other while ready
  // doesn't set it again.
  const containerMark = isReady && containerMarks[preview.previewType];
  useEffect(() => {
    if (containerMark) previewPerfSession.mark(containerMark);
  }, [containerMark]);
  useRefuseLockedArchive();
  // The setter is tied to the key it was made for, so a failure that comes late, after another
  // file was opened, is stored for the file it belongs to. It stays the same function while the
  // key does, so effects that depend on it don't run again.
  const setLocalError = useCallback(
    (error: FilePreviewError | undefined) => store.set(localErrorOf(previewKey), error),
    [store, previewKey],
  );

  // Only the archive's own failure is one for the host: the way out of a file in it stays.
  const failed = isArchiveEntryKey(previewKey) ? undefined : onRenderFailed;
  if (preview.previewType === PreviewType.Loading) return <ViewerLoading />;
  if (!Renderer || !previewKey || !metadata) {
    // Without a renderer, an error already known for the preview says more than the general one
    // and goes first.
    const error = preview.error ?? unsupported;
    // Until the look at the file has begun, there is nothing that its failure could be logged for.
    if (previewKey && metadata && file.root.file && !previewSessionId) return null;
    return (
      <PreviewError
        key={previewKey?.serialized}
        error={error}
        previewKey={previewKey}
        previewSessionId={previewSessionId ?? ''}
        fileConfig={others.fileConfig}
        header={others.branding.header}
        onRenderFailed={failed}
      />
    );
  }
  // This comes after the error page, which therefore doesn't wait for isReady. Below this line the
  // session id is certain to be a string.
  if (!isReady || !previewSessionId) return null;
  // The key mounts the boundary and the renderer anew for each file. Without it, a boundary that
  // has failed once would stay empty for the files after it.
  return (
    <ErrorBoundary key={previewKey.serialized} onError={setLocalError}>
      <Renderer
        {...others}
        previewKey={previewKey}
        previewMetadata={preview}
        previewSessionId={previewSessionId}
        fileInfo={file.root.file}
        fileMetadata={metadata}
        featureConfig={featureConfig}
        onRenderSucceeded={reportSuccess}
        onPageImageError={onPageImageError}
        setLocalError={setLocalError}
      />
    </ErrorBoundary>
  );
}

/** When the code of a kind is needed, for the kinds whose code is large. */
const containerMarks: Readonly<Partial<Record<PreviewType, PreviewPerfMark>>> = {
  [PreviewType.Audio]: PreviewPerfMark.ASYNC_VIDEO_CONTAINER_MOUNT,
  [PreviewType.CloudDoc]: PreviewPerfMark.ASYNC_DOC_CONTAINER_MOUNT,
  [PreviewType.Image]: PreviewPerfMark.ASYNC_IMAGE_CONTAINER_MOUNT,
  [PreviewType.SsrDoc]: PreviewPerfMark.ASYNC_DOC_CONTAINER_MOUNT,
  [PreviewType.Video]: PreviewPerfMark.ASYNC_VIDEO_CONTAINER_MOUNT,
};

/**
 * One object serves all files, so the error page gets the same error at every render and not a new
 * one each time.
 */
const unsupported = new FilePreviewError(
  PreviewErrorType.UnsupportedPreviewType,
  PreviewErrorCategory.Support,
);

/** Gives what to call when a file is on screen: who still looks at it after a while is logged. */
function useEngagementLog(
  previewSessionId: string | undefined,
  onRenderSucceeded: (() => void) | undefined,
): () => void {
  const { logger } = useFileViewerContext();
  // A ref keeps the timer between renders without causing one. The effect below stops it when the
  // session changes or the component goes away, so a file that was left early isn't logged.
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each look has its own time.
  useEffect(() => () => clearTimeout(timer.current), [previewSessionId]);
  return useCallback(() => {
    // A renderer may report more than once, and each report starts the wait again: after reports
    // at 0 and 2 seconds, the log entry comes at 5 seconds, and only once.
    clearTimeout(timer.current);
    timer.current = setTimeout(() => {
      // The session is looked up when the time is over, so the entry carries its state at that
      // moment.
      const session = getPreviewSession(previewSessionId ?? '');
      logger.log('user_engaged_3_seconds_after_render_succeeded', session, {});
    }, engagedAfter);
    // The host is told at once; only the log entry waits.
    onRenderSucceeded?.();
  }, [logger, previewSessionId, onRenderSucceeded]);
}

/** Nobody can open a file in an archive that needs a password. */
function useRefuseLockedArchive(): void {
  const { previewKey, root } = useCurrentFile();
  const store = useViewerStore();
  const isEntry = isArchiveEntryKey(previewKey);
  // The question is about the archive, not the entry, so it takes the key and preview of the root.
  // For a file outside an archive no argument is given.
  const { data } = archiveContentsQuery.useQuery(
    isEntry && root.previewKey
      ? { previewKey: root.previewKey, previewMetadata: root.preview }
      : undefined,
  );
  // While the answer is on its way, data is undefined and the entry counts as not locked, so the
  // refusal can come after drawing has begun.
  const isLocked = isEntry && data?.isPasswordProtected === true;
  useEffect(() => {
    if (!isLocked) return;
    const { PasswordProtectedArchivesNotSupported: type } = PreviewErrorType;
    const error = new FilePreviewError(type, PreviewErrorCategory.Support);
    // The error is stored for the entry, not for the archive, so each entry of a locked archive
    // gets its own when it's opened.
    store.set(localErrorOf(previewKey), error);
  }, [isLocked, previewKey, store]);
}
