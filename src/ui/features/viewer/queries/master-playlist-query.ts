import { PreviewPerfMark, previewPerfSession } from '../logging/preview-perf-session.ts';
import { isPlainMedia, mediaAddress } from '../media/player/media-address.ts';
import type { FeatureConfig } from '../state/feature-config.ts';
import { isRecordingContent } from '../state/is-recording-content.ts';
import { contentFetcher } from './content-fetcher.ts';
import { dataOf } from './fetch-outcome.ts';
import { createPreviewContentQuery } from './preview-content-query.ts';

/**
 * The list of a recording's qualities. Asked for while the player's code is on its way, which then finds it in the
 * browser's cache. Null for what is played as it is.
 */
export const masterPlaylistQuery = createPreviewContentQuery<
  string | null,
  { featureConfig: FeatureConfig }
>({
  name: 'master_playlist',
  async read({ previewMetadata: { content }, featureConfig }) {
    const isRecording = isRecordingContent(content);
    const address = isRecording ? mediaAddress(content, featureConfig) : undefined;
    if (!address || isPlainMedia(address)) return null;
    const outcome = await contentFetcher.fetchMasterPlaylist(address);
    previewPerfSession.mark(PreviewPerfMark.FVSDK_VIDEO_MASTER_PLAYLIST_LOADED);
    return dataOf(outcome);
  },
});
