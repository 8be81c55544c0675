import { useCallback } from 'react';
import { useFileViewerContext } from '../state/file-viewer-context.ts';

export interface VideoThumbnail {
  nsid: string | undefined;
  path: string | undefined;
  /** Seconds into the video. */
  thumbnailTimestamp: number;
}

/** Gives what makes a frame the picture that stands for a video. It never fails: the answer tells. */
export function useSetCustomVideoThumbnail(): (
  thumbnail: VideoThumbnail,
) => Promise<{ success: boolean; error?: unknown }> {
  const { apiV2ClientShim: api } = useFileViewerContext('useSetCustomVideoThumbnail');
  return useCallback(
    async ({ nsid, path, thumbnailTimestamp }) => {
      if (!nsid || !path) return { success: false, error: 'Invalid arguments' };
      const argument = {
        ns_id: nsid,
        file_path: path,
        thumbnail_timestamp: thumbnailTimestamp,
      };
      try {
        await api.setCustomVideoThumbnail(argument);
        return { success: true };
      } catch (error) {
        return { success: false, error };
      }
    },
    [api],
  );
}
