/*
 * Starts requests for the contents of the current file as soon as its preview data is known, and
 * logs how long they took. The hook picks the moment, and a switch over the preview type picks the
 * query. The results aren't returned: they are left to the queries and the content fetcher, which
 * hold them for whoever asks next. The playlist runs beside this and isn't part of the measured
 * time.
 */
import { useEffect, useRef } from 'react';
import { fitBoxOfAspectRatio, type Size, widthToViewportShare } from '../image/image-fit.ts';
import { usePrefetchTimings } from '../logging/prefetch-timings.ts';
import { archiveContentsQuery } from '../queries/archive-contents-query.ts';
import { contentFetcher } from '../queries/content-fetcher.ts';
import { hasPages } from '../queries/document-data.ts';
import { docPageChunkRange, documentPagesQuery } from '../queries/document-pages-query.ts';
import { linkFileQuery } from '../queries/link-file-query.ts';
import { masterPlaylistQuery } from '../queries/master-playlist-query.ts';
import { textFileQuery } from '../queries/text-file-query.ts';
import { transcriptQuery } from '../queries/transcript-query.ts';
import { waveformQuery } from '../queries/waveform-query.ts';
import { webPageQuery } from '../queries/web-page-query.ts';
import { useCurrentFile } from '../state/current-file.ts';
import type { FeatureConfig } from '../state/feature-config.ts';
import { useFileViewerContext } from '../state/file-viewer-context.ts';
import type { PreviewKey } from '../state/preview-key.ts';
import type { PreviewState } from '../state/preview-state.ts';
import { PreviewType } from '../state/preview-type.ts';

/** Gets the contents of the file on screen while the code that draws them is still on its way. */
export function usePrefetchContent(room: Size): void {
  const { previewKey, preview } = useCurrentFile();
  const logTimings = usePrefetchTimings();
  const { featureConfig, isLoggedIn } = useFileViewerContext();
  // The request should start once for a file, not again whenever the room is resized or the
  // preview object is replaced. So these values are kept in a ref and not listed as dependencies
  // of the effect that reads them.
  const latest = useRef({ preview, room, featureConfig, isLoggedIn });
  // It has no dependencies and stands before the other effect on purpose: React runs effects in
  // order, so the ref is up to date when the request below reads it.
  useEffect(() => {
    latest.current = { preview, room, featureConfig, isLoggedIn };
  });
  const isKnown = preview.content !== undefined;
  useEffect(() => {
    // When the content arrives, isKnown turns from false to true and the effect runs again; later
    // changes of the content for the same key don't start it.
    if (!previewKey || !isKnown) return;
    const start = performance.now();
    prefetchPlaylist(previewKey, latest.current);
    void prefetchPreviewContent(previewKey, latest.current).then(() =>
      logTimings(start, performance.now()),
    );
  }, [previewKey, isKnown, logTimings]);
}

/** Nothing waits for it: the player asks for it, too. */
function prefetchPlaylist(
  previewKey: PreviewKey,
  { preview, featureConfig }: { preview: PreviewState; featureConfig: FeatureConfig },
): void {
  // Only the setting decides here. The type of the preview isn't looked at, so the query is asked
  // for every kind of file.
  if (!featureConfig.player_preload) return;
  void masterPlaylistQuery.prefetchQuery({ previewKey, previewMetadata: preview, featureConfig });
}

/** What fails here fails again where it's needed, and is told there. */
async function prefetchPreviewContent(
  previewKey: PreviewKey,
  { preview, room, isLoggedIn }: { preview: PreviewState; room: Size; isLoggedIn: boolean },
): Promise<unknown> {
  const argument = { previewKey, previewMetadata: preview };
  const ofTranscript = { ...argument, isTranscriptEditEnabled: isLoggedIn };
  switch (preview.previewType) {
    case PreviewType.Archive:
      return archiveContentsQuery.prefetchQuery(argument);
    case PreviewType.Audio:
      // Both start at once, and the measured time lasts until the slower one is done.
      return Promise.all([
        transcriptQuery.prefetchQuery(ofTranscript),
        waveformQuery.prefetchQuery(argument),
      ]);
    case PreviewType.Video:
      return transcriptQuery.prefetchQuery(ofTranscript);
    case PreviewType.Excel:
    case PreviewType.RawHTML:
      return webPageQuery.prefetchQuery(argument);
    case PreviewType.Image:
      return prefetchImagePreview(preview, room);
    case PreviewType.Linkfile:
      return linkFileQuery.prefetchQuery(argument);
    case PreviewType.CloudDoc:
    case PreviewType.SsrDoc:
      // Without pages there is nothing to ask for. Otherwise just the chunk at 0 is fetched,
      // however long the document is.
      if (!hasPages(preview)) return undefined;
      return documentPagesQuery.prefetchQuery({ ...argument, pageRange: docPageChunkRange(0) });
    case PreviewType.Text:
      return textFileQuery.prefetchQuery(argument);
    default:
      return undefined;
  }
}

/** The one of several images that the preview will show. */
async function prefetchImagePreview(
  { content, dimensions }: PreviewState,
  room: Size,
): Promise<unknown> {
  if (content?.['.tag'] !== 'image' || !content.default_src) return undefined;
  // Without both sides, or with one of 0, there is no aspect ratio to fit into the room, so the
  // full picture is taken, or the default one if that is missing.
  if (!dimensions?.width || !dimensions.height) {
    return contentFetcher.fetchImage(content.full_size_src || content.default_src);
  }
  const box = fitBoxOfAspectRatio(room, dimensions.width / dimensions.height);
  // A picture isn't counted as wider than it is: in a box of 1200 pixels, one of 800 counts as
  // 800. The browser picks from the source set by this width, so it has to match the width at
  // which the preview draws, or a second file would be loaded.
  const width = Math.min(box.width, dimensions.width);
  return contentFetcher.fetchImage(content.default_src, {
    srcSet: content.src_set,
    sizes: `${widthToViewportShare(width)}vw`,
  });
}
