/*
 * Makes the function through which the playback of a file is logged. A call looks up the logging
 * session, gathers the file's format, the player's duration and whether the video is truncated,
 * and hands the record to the viewer's logger.
 */
import { useCallback, useEffect, useRef } from 'react';
import {
  buildVideoEventRecord,
  resolveVideoLoggingSession,
  type VideoEventName,
} from '../logging/video-event.ts';
import type { RendererProps } from '../preview/renderer-props.ts';
import { truncationQuery } from '../queries/truncation-query.ts';
import { getFileExtension } from '../state/file-extensions.ts';
import { useFileViewerContext } from '../state/file-viewer-context.ts';
import type { Player } from './player/player.ts';

export type LogVideoAction = (
  event: VideoEventName,
  extra?: Readonly<Record<string, unknown>>,
) => void;

type PlaybackPreview = Pick<
  RendererProps,
  'previewSessionId' | 'fileMetadata' | 'previewKey' | 'previewMetadata'
>;

/** Logs what happens while a recording is played. It stays the same as long as the player does. */
export function usePlaybackLogger(
  player: Player,
  { previewSessionId, fileMetadata, previewKey, previewMetadata }: PlaybackPreview,
): LogVideoAction {
  const { logger } = useFileViewerContext('usePlaybackLogger');
  const { data: isTruncated = false } = truncationQuery.useQuery({ previewKey, previewMetadata });
  const videoTruncated = useRef(isTruncated);
  // Runs after each render, so the callback reads the newest answer of the query without being
  // made anew. As a dependency, the answer would change the function and restart the effects that
  // depend on it.
  useEffect(() => {
    videoTruncated.current = isTruncated;
  });
  const videoFormat = getFileExtension(fileMetadata.file_name);
  return useCallback(
    (event, extra = {}) => {
      const session = resolveVideoLoggingSession(previewSessionId);
      if (!session) return;
      // A disposed player isn't asked. Its false, like a duration of 0 or NaN, becomes undefined.
      const videoDuration = (!player.isDisposed() && player.duration()) || undefined;
      const record = buildVideoEventRecord(
        { videoFormat, videoDuration, videoTruncated: videoTruncated.current, extra },
        session,
      );
      logger.log(event, session, record);
    },
    [logger, player, previewSessionId, videoFormat],
  );
}
