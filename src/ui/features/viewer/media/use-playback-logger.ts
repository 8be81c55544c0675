import { useCallback } from 'react';
import {
  buildVideoEventRecord,
  resolveVideoLoggingSession,
  type VideoEventName,
} from '../logging/video-event.ts';
import type { RendererProps } from '../preview/renderer-props.ts';
import { getFileExtension } from '../state/file-extensions.ts';
import { useFileViewerContext } from '../state/file-viewer-context.ts';
import type { Player } from './player/player.ts';

export type LogVideoAction = (
  event: VideoEventName,
  extra?: Readonly<Record<string, unknown>>,
) => void;

/** Logs what happens while a recording is played. It stays the same as long as the player does. */
export function usePlaybackLogger(
  player: Player,
  { previewSessionId, fileMetadata }: Pick<RendererProps, 'previewSessionId' | 'fileMetadata'>,
): LogVideoAction {
  const { logger } = useFileViewerContext('usePlaybackLogger');
  const videoFormat = getFileExtension(fileMetadata.file_name);
  return useCallback(
    (event, extra = {}) => {
      const session = resolveVideoLoggingSession(previewSessionId);
      if (!session) return;
      const videoDuration = (!player.isDisposed() && player.duration()) || undefined;
      const record = buildVideoEventRecord(
        { videoFormat, videoDuration, videoTruncated: false, extra },
        session,
      );
      logger.log(event, session, record);
    },
    [logger, player, previewSessionId, videoFormat],
  );
}
