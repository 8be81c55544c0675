import type { FilePreviewLifecycleEvent } from './lifecycle-event.ts';
import type { PreviewSessionRecord } from './preview-session.ts';
import type { VideoEventName } from './video-event.ts';

/** What the viewer tells its host, which sends what it wants to know. */
export interface FileViewerLogger {
  /**
   * @param session whose `extra` has the fields of the event as well. Missing for what the user did
   *   outside of a preview.
   */
  log(
    event: ViewerLogEvent,
    session: PreviewSessionRecord | undefined,
    extra: Readonly<Record<string, unknown>>,
  ): void;
  logDuration?(record: DurationRecord): void;
}

export type ViewerLogEvent =
  | FilePreviewLifecycleEvent
  | VideoEventName
  | 'user_action'
  /** A step came when it couldn't: `current_event` names it. */
  | 'invalid_logging_order'
  | 'user_engaged_3_seconds_after_render_succeeded'
  | 'doc_page_load'
  /** The user has been told that something failed: `context` says in which part of the viewer. */
  | 'error_shown';

export interface DurationRecord {
  eventName: string;
  durationInMs: number;
  tags: Readonly<Record<string, string>>;
  session?: PreviewSessionRecord | undefined;
  shouldLogToHive?: boolean;
}
