/** The steps of showing a file, in their order. */
export const FilePreviewLifecycleEvent = {
  FilePreviewAttemptStarted: 'file_preview_attempt_started',
  FilePreviewSupportConfirmed: 'file_preview_support_confirmed',
  FilePreviewSupportDenied: 'file_preview_support_denied',
  FilePreviewDownloadAttempted: 'file_preview_download_attempted',
  FilePreviewDownloadSucceeded: 'file_preview_download_succeeded',
  FilePreviewDownloadFailed: 'file_preview_download_failed',
  FilePreviewRenderSucceeded: 'file_preview_render_succeeded',
  FilePreviewRenderFailed: 'file_preview_render_failed',
  FilePreviewSessionEnded: 'file_preview_session_ended',
} as const;

/**
 * Shares its name with the object above, so one import serves as value and as type. The union is
 * derived from the object's values: a step added there is accepted here at once.
 */
export type FilePreviewLifecycleEvent =
  (typeof FilePreviewLifecycleEvent)[keyof typeof FilePreviewLifecycleEvent];

/** Whether a step may come after the last one. The first step and the end may come after any other. */
export function isInOrder(
  event: FilePreviewLifecycleEvent,
  last: FilePreviewLifecycleEvent | undefined,
): boolean {
  // Undefined for the first step and for the end, which therefore need no particular step before
  // them.
  const before = predecessors[event];
  // With `last` at download succeeded, render succeeded passes; with `last` at support confirmed
  // it doesn't. The same step twice in a row is refused, even the end.
  return event !== last && (before === undefined || before === last);
}

/**
 * Two outcomes of one step share a predecessor, so whichever is logged first shuts out the other.
 */
const predecessors: Readonly<
  Partial<Record<FilePreviewLifecycleEvent, FilePreviewLifecycleEvent>>
> = {
  file_preview_support_confirmed: 'file_preview_attempt_started',
  file_preview_support_denied: 'file_preview_attempt_started',
  file_preview_download_attempted: 'file_preview_support_confirmed',
  file_preview_download_succeeded: 'file_preview_download_attempted',
  file_preview_download_failed: 'file_preview_download_attempted',
  file_preview_render_succeeded: 'file_preview_download_succeeded',
  file_preview_render_failed: 'file_preview_download_succeeded',
};
