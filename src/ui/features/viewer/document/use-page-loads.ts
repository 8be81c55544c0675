/*
 * Turns loads and failures of page pictures into log entries, reports and, if needed, an error for
 * the whole preview. A load is marked, logged and reported as a success. A failure is logged and
 * then either renews the preview or, when that was done too recently and nothing else can be seen,
 * sets the local error.
 */
import { useCallback, useRef } from 'react';
import {
  FilePreviewError,
  PreviewErrorCategory,
  PreviewErrorType,
} from '../errors/file-preview-error.ts';
import { PreviewPerfMark, previewPerfSession } from '../logging/preview-perf-session.ts';
import { getPreviewSession } from '../logging/preview-session.ts';
import { useRenderSucceededReporter } from '../logging/use-lifecycle-log.ts';
import type { RendererProps } from '../preview/renderer-props.ts';
import { renewPreview } from '../queries/cached-preview.ts';
import { useFileViewerContext } from '../state/file-viewer-context.ts';

/** Milliseconds. New addresses that don't work either aren't asked for again at once. */
const renewalPause = 60_000;

type Props = Pick<
  RendererProps,
  'previewKey' | 'previewSessionId' | 'onRenderSucceeded' | 'onPageImageError' | 'setLocalError'
>;

/**
 * Follows how the pictures of pages load. Their addresses end after an hour: the first failure gets new ones.
 *
 * @param isAllLost there is nothing else to see when a page fails
 */
export function usePageLoads(props: Props, isAllLost: boolean) {
  const { previewKey, previewSessionId, onRenderSucceeded, setLocalError } = props;
  const { onPageImageError } = props;
  const { logger } = useFileViewerContext();
  const reportSuccess = useRenderSucceededReporter(previewSessionId, onRenderSucceeded);
  // Negative infinity makes the first failure renew, however soon after the start it comes. A 0
  // would not, as performance.now() may still be below the pause.
  const renewedAt = useRef(Number.NEGATIVE_INFINITY);
  const log = useCallback(
    (fields: Readonly<Record<string, string>>) =>
      logger.log('doc_page_load', getPreviewSession(previewSessionId), fields),
    [logger, previewSessionId],
  );
  const onPictureLoad = useCallback(
    (_: number, durationMs: number) => {
      previewPerfSession.mark(PreviewPerfMark.FVSDK_FIRST_DOC_PAGE_ON_LOAD);
      log({ status: 'loaded', durationMs: String(Math.round(durationMs)) });
      reportSuccess();
    },
    [log, reportSuccess],
  );
  const onPictureError = useCallback(
    (pageIndex: number) => {
      if (!isAllLost) onPageImageError?.(pageIndex, 'error_load');
      log({ status: 'error', error: 'error_load' });
      // Say a failure at 5 seconds renews. Another at 20 is only 15 seconds later and goes on
      // below; one at 70 renews again. The time is stored before the call, so that failures
      // arriving while it runs don't start more renewals.
      if (performance.now() - renewedAt.current > renewalPause) {
        renewedAt.current = performance.now();
        void renewPreview(previewKey);
        return;
      }
      // With other pages to see, a single failed one must not replace the whole preview by an
      // error.
      if (!isAllLost) return;
      const { CalveroDataFetchFailure: type } = PreviewErrorType;
      setLocalError(new FilePreviewError(type, PreviewErrorCategory.Render, 'error_load'));
    },
    [log, previewKey, isAllLost, onPageImageError, setLocalError],
  );
  return { onPictureLoad, onPictureError };
}
