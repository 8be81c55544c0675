/*
 * Names the events of audio and video playback and turns each one into a flat record for the log.
 * A caller first resolves the session from its id and gets undefined while a field that the record
 * relies on is absent; with a session in hand, it joins the event to it. The joining step checks
 * nothing again, so it relies on a session that has passed the first one.
 */
import {
  FilePreviewError,
  PreviewErrorCategory,
  PreviewErrorType,
} from '../errors/file-preview-error.ts';
import { PreviewType } from '../state/preview-type.ts';
import { getPreviewSession, type PreviewSessionRecord } from './preview-session.ts';

/** What happens while a recording is played. The texts stand in logs. */
export const VideoEventName = {
  PlayerRendered: 'player_rendered',
  FirstClickPlay: 'first_click_play',
  MediaError: 'media_error',
  ChangePlaybackRate: 'change_playback_rate',
  ChangeVideoQuality: 'change_video_quality',
  ClosePreview: 'close_preview',
  TimeToBuffer: 'time_to_buffer',
  TimeToLoad: 'time_to_load',
  SeekVideo: 'seek_video',
  VideoStartsPlaying: 'video_starts_playing',
  VideoResumesPlaying: 'video_resumes_playing',
  VideoStalled: 'video_stalled',
  VideoStalledResume: 'video_stalled_resume',
  VideoPaused: 'video_paused',
  ScrubberThumbnailsLoaded: 'scrubber_thumbnails_loaded',
  ScrubberThumbnailsFailed: 'scrubber_thumbnails_failed',
  HoverScrubberThumbnailsSucceeded: 'hover_scrubber_thumbnails_succeeded',
  HoverScrubberThumbnailsFailed: 'hover_scrubber_thumbnails_failed',
  HoverTranscriptButton: 'hover_transcript_button',
  ClickTranscriptButton: 'click_transcript_button',
  AudioWaveformLoaded: 'audio_waveform_loaded',
  AudioWaveformFailed: 'audio_waveform_failed',
  VideoPlaybackSmoothness: 'video_playback_smoothness',
  VideoMetadataLoaded: 'video_metadata_loaded',
  TimeToFirstFrame: 'time_to_first_frame',
  StallsPerSecondOfPlayback: 'num_stalls_per_second_playback',
  TotalStallDurationOverTotalPlaybackDuration: 'total_stall_duration_over_total_playback_duration',
  DroppedVideoFrames: 'dropped_video_frames',
  VideoProgress2Percent: 'video_progress_2_percent',
  VideoProgress1Second: 'video_progress_1_second',
  DroppedVideoFramesOverTotalVideoFrames: 'dropped_video_frames_over_total_video_frames',
  NetworkBandwidthBytesPerSecond: 'network_bandwidth_bytes_per_second',
  PlayDurationMs: 'play_duration_ms',
  HasMultipleAudioTracks: 'has_multiple_audio_tracks',
} as const;

/**
 * The union of the texts, not of the keys: 'seek_video' fits and 'SeekVideo' doesn't. It follows
 * from `as const` above, without which it would widen to string.
 */
export type VideoEventName = (typeof VideoEventName)[keyof typeof VideoEventName];

export interface VideoEvent {
  /** The ending of the file. */
  videoFormat: string;
  /** Seconds. */
  videoDuration: number | undefined;
  /** Only a part of the recording can be played. */
  videoTruncated: boolean;
  extra: Readonly<Record<string, unknown>>;
}

/**
 * The look at a recording that its events belong to. Undefined when it isn't known well enough; events are
 * left out then.
 */
export function resolveVideoLoggingSession(
  previewSessionId: string | undefined,
): PreviewSessionRecord | undefined {
  // An empty id counts as none and is never looked up.
  const session = previewSessionId ? getPreviewSession(previewSessionId) : undefined;
  if (!session) return undefined;
  const { preview_type, source_context } = session.extra;
  const { file_preview_session_id, file_viewer_session_id, device_type } = session;
  // Tested for truth rather than for undefined, so an empty text is as good as missing.
  const needed = [file_preview_session_id, file_viewer_session_id, device_type, source_context];
  if (!preview_type || needed.some((value) => !value)) return undefined;
  // Comes after the test for missing fields: a session without a type gives undefined quietly,
  // while one known to be of another type throws, since only a caller's mistake leads here.
  if (preview_type !== PreviewType.Video && preview_type !== PreviewType.Audio) {
    throw new FilePreviewError(
      PreviewErrorType.InvalidLoggingSession,
      PreviewErrorCategory.Unknown,
      "Can't log video events for non-audio/video previews.",
    );
  }
  return session;
}

/**
 * Type and source come from the session's `extra`, the ids and the device from the session itself.
 * The event's own `extra` stays nested, so a key in it such as `file_id` can't overwrite the
 * session's field.
 */
export function buildVideoEventRecord(event: VideoEvent, session: PreviewSessionRecord) {
  return {
    file_viewer_session_id: session.file_viewer_session_id,
    file_preview_session_id: session.file_preview_session_id,
    video_format: event.videoFormat,
    video_duration_seconds: event.videoDuration,
    video_truncated: event.videoTruncated,
    source_context: session.extra.source_context,
    device_type: session.device_type,
    preview_type: session.extra.preview_type,
    file_id: session.file_id,
    extra: event.extra,
  };
}
