/** Moments in the life of a preview, by their names in the page's performance timeline. */
export const PreviewPerfMark = {
  START_SESSION: 'previews_start_session',
  CONTAINER_CODE_START: 'previews_container_code_start',
  CONTAINER_MOUNT: 'previews_container_mount',
  COLLECTION_VIEWER_CODE_START: 'previews_collection_viewer_code_start',
  COLLECTION_VIEWER_MOUNT: 'previews_collection_viewer_mount',
  SDK_FILE_VIEWER_CODE_START: 'previews_sdk_file_viewer_code_start',
  FVSDK_GET_CALVERO_DATA_START_START: 'previews_get_calvero_data_start',
  FVSDK_GET_CALVERO_DATA: 'previews_fvsdk_get_calvero_metadata',
  FVSDK_APP_MOUNT: 'previews_fvsdk_app_mount',
  FVSDK_RIGHT_RAIL_MOUNT: 'previews_fvsdk_right_rail_mount',
  FVSDK_TITLE_BAR_MOUNT: 'previews_fvsdk_title_bar_mount',
  PREVIEW_COMPONENT_MOUNT: 'preview_component_mount',
  PREVIEW_RENDERER_MOUNT: 'preview_renderer_mount',
  ASYNC_IMAGE_CONTAINER_MOUNT: 'previews_async_img_container_mount',
  FVSDK_IMAGE_CONTAINER_START: 'previews_fvsdk_img_container_start',
  FVSDK_IMAGE_CONTAINER_MOUNT: 'previews_fvsdk_img_container_mount',
  FVSDK_IMAGE_ON_LOAD: 'previews_fvsdk_img_onload',
  FVSDK_FULL_IMAGE_ON_LOAD: 'previews_fvsdk_full_img_onload',
  ASYNC_DOC_CONTAINER_MOUNT: 'previews_async_doc_container_mount',
  FVSDK_DOC_CONTAINER_START: 'previews_fvsdk_doc_container_start',
  FVSDK_DOC_CONTAINER_MOUNT: 'previews_fvsdk_doc_container_mount',
  FVSDK_FIRST_DOC_PAGE_ON_LOAD: 'previews_fvsdk_first_doc_page_onload',
  FVSDK_DOC_METADATA_LOAD: 'previews_fvsdk_doc_metadata_load',
  ASYNC_VIDEO_CONTAINER_MOUNT: 'previews_async_video_container_mount',
  FVSDK_VIDEO_CONTAINER_START: 'previews_fvsdk_video_container_start',
  FVSDK_VIDEO_CONTAINER_MOUNT: 'previews_fvsdk_video_container_mount',
  FVSDK_VIDEO_MASTER_PLAYLIST_LOADED: 'previews_fvsdk_video_master_playlist_loaded',
  FVSDK_VIDEO_PLAYER_READY: 'previews_fvsdk_video_player_ready',
  FVSDK_MARK_FCP: 'previews_fvsdk_mark_fcp',
  FVSDK_MARK_LCP: 'previews_fvsdk_mark_lcp',
  FVSDK_MARK_TTVC: 'previews_fvsdk_mark_ttvc',
} as const;

/**
 * The names of the marks themselves, not the keys of the object.
 */
export type PreviewPerfMark = (typeof PreviewPerfMark)[keyof typeof PreviewPerfMark];

/**
 * When the steps of the newest preview happened, counted from its start. Each counts once, the first time.
 */
export class PreviewPerfSession {
  /**
   * The only state kept here. The moments live in the window's performance timeline, so two
   * instances would share and clear the same marks.
   */
  readonly #start: PreviewPerfMark;

  constructor(start: PreviewPerfMark) {
    this.#start = start;
  }

  /**
   * Clearing comes first: old marks left in place would keep the new preview's steps from being
   * marked, since the first one of each name counts.
   */
  startLoggingSession(): void {
    this.endCurrentSession();
    performance.mark(this.#start);
  }

  /** Nothing is marked until the next start. */
  endCurrentSession(): void {
    // Clears by name, so marks that others set on the page stay. With the start gone, `mark` does
    // nothing.
    for (const name of Object.values(PreviewPerfMark)) performance.clearMarks(name);
  }

  /** @param startTime now, when it isn't given; counts like `performance.now()` */
  mark(name: PreviewPerfMark, startTime = performance.now()): void {
    // Does nothing before a start or for a step that is already marked. Calling it again, for
    // instance on a second mount, keeps the first time.
    if (this.getStartEntry() && !this.getPerfEntry(name)) performance.mark(name, { startTime });
  }

  getStartEntry(): PerformanceEntry | undefined {
    return this.getPerfEntry(this.#start);
  }

  getPerfEntry(name: PreviewPerfMark): PerformanceEntry | undefined {
    // Entries come sorted by their start time, so this is the earliest; undefined when there is
    // none.
    return performance.getEntriesByName(name, 'mark')[0];
  }

  /** Milliseconds from the start to each step, without the start itself. */
  getEventTimeline(): Partial<Record<PreviewPerfMark, number>> {
    // The 0 never reaches a result, because without a start `#steps` is empty.
    const start = this.getStartEntry()?.startTime ?? 0;
    const steps = this.#steps().filter(([name]) => name !== this.#start);
    // With the start at 1000 and a mount at 1250, the mount gets 250.
    return Object.fromEntries(steps.map(([name, time]) => [name, time - start]));
  }

  /** The same moments, the start included, as `performance.now()` gives them. */
  getEventTimelineWithStartTime(): Partial<Record<PreviewPerfMark, number>> {
    // For the same marks this gives 1000 for the start and 1250 for the mount.
    return Object.fromEntries(this.#steps());
  }

  /** Milliseconds. */
  getTimeSinceSessionStart(): number | undefined {
    const start = this.getStartEntry();
    // Undefined without a start. The entry is tested, not its time, so a start at 0 still gives a
    // number.
    return start && performance.now() - start.startTime;
  }

  /**
   * Follows the order in which the names are declared above, not the order in time.
   */
  #steps(): [PreviewPerfMark, number][] {
    const start = this.getStartEntry()?.startTime;
    // Compared with undefined because 0 is a valid start time.
    if (start === undefined) return [];
    return Object.values(PreviewPerfMark).flatMap((name) => {
      const time = this.getPerfEntry(name)?.startTime;
      // `mark` takes a time from its caller, which may lie before the start; such a step is left
      // out, so no difference is negative. One at the very start stays, with 0. The outer brackets
      // are what `flatMap` removes, leaving pairs of name and time.
      return time === undefined || time < start ? [] : [[name, time]];
    });
  }
}

/** The one of this window. */
export const previewPerfSession = new PreviewPerfSession(PreviewPerfMark.START_SESSION);
