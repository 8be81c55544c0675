/*
 * Turns viewer log events into product events about a single preview: its start, and then success,
 * rejection, failure or cancellation. The logger asks outcomeOf what an event means and drops
 * those without an outcome. The rest are filled in from the session record, whose id ties the
 * events of one preview together.
 */
import { eventBuilder } from '#analytics/events/event-builder.ts';
import type { QepEvent } from '#services/product-logging/contract.ts';
import { PreviewErrorType } from '../errors/file-preview-error.ts';
import { FilePreviewLifecycleEvent as Step } from './lifecycle-event.ts';
import type { PreviewSessionRecord } from './preview-session.ts';
import type { FileViewerLogger, ViewerLogEvent } from './viewer-logger.ts';

const filePreviewEvent = eventBuilder('preview', 'file');

/** Of all that the viewer logs, product events tell how each look at a file begins and how it ends. */
export function createFileViewerLogger(
  reportQepEvent: (event: QepEvent) => void,
): FileViewerLogger {
  return {
    log(event, session) {
      // Events without a session are dropped here too, as there would be no file or id to report.
      const outcome = session && outcomeOf(event, session);
      if (!outcome) return;
      const { extra } = session;
      // May have a fraction, which is cut off below to keep the difference whole: a start of
      // 1000.7 and a time of 1500 give 500. Without a start, no duration is reported.
      const start = extra.page_start_ts;
      reportQepEvent(
        filePreviewEvent({
          ...outcome,
          actionScreen: 'vesk',
          fileType: session.file_extension,
          fileSize: session.file_preview_size ?? 0,
          previewType: extra.preview_type,
          startType: 'initial',
          actionId: session.file_preview_session_id,
          contentIdentifier: session.file_id,
          timeSinceStartMs: start === undefined ? undefined : Date.now() - Math.trunc(start),
          validationTraceId: extra.validation_trace_id,
        }),
      );
    },
  };
}

interface Outcome {
  eventState: 'start' | 'success' | 'rejected' | 'failed' | 'canceled';
  previewFailureReason?: 'unimplemented' | 'network_error' | 'rendering_error';
}

function outcomeOf(event: ViewerLogEvent, { extra }: PreviewSessionRecord): Outcome | undefined {
  switch (event) {
    case Step.FilePreviewAttemptStarted:
      return { eventState: 'start' };
    case Step.FilePreviewRenderSucceeded:
      return { eventState: 'success' };
    case Step.FilePreviewSupportDenied:
      return { eventState: 'rejected', previewFailureReason: 'unimplemented' };
    case Step.FilePreviewDownloadFailed:
      return { eventState: 'failed', previewFailureReason: 'network_error' };
    // The error code separates files that the viewer won't show, such as those with a password,
    // from real failures. Both keep the reason rendering_error.
    case Step.FilePreviewRenderFailed: {
      const isRefusal = refusals.has(extra.error_code);
      const eventState = isRefusal ? 'rejected' : 'failed';
      return { eventState, previewFailureReason: 'rendering_error' };
    }
    // An end means cancelled unless the session's last event has already told the outcome. A start
    // followed directly by the end gives "start" and "canceled"; with a success as the last event,
    // the end adds nothing.
    case Step.FilePreviewSessionEnded:
      return outcomes.has(extra.last_event) ? undefined : { eventState: 'canceled' };
    default:
      return undefined;
  }
}

/**
 * Holds unknown values so that any error code can be looked up, even a missing one, which then
 * counts as a failure.
 */
const refusals: ReadonlySet<unknown> = new Set([
  PreviewErrorType.PasswordProtected,
  PreviewErrorType.NestedFiletypeNotSupported,
]);

/** Steps that have told the outcome already. */
const outcomes: ReadonlySet<unknown> = new Set([
  Step.FilePreviewSupportDenied,
  Step.FilePreviewDownloadFailed,
  Step.FilePreviewRenderFailed,
  Step.FilePreviewRenderSucceeded,
]);
