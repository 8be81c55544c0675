import type { TranscriptSegment } from '#api/search-result.ts';
import type { PageResult } from '../driver/page-result.ts';

/** A part of a film. */
export interface Chapter {
  episodeIndex: number;
  /** Seconds from the start of the film, like `endTime`. */
  startTime?: number | undefined;
  endTime?: number | undefined;
  title?: string | undefined;
  /** What happens in it. The query's words may stand in "em" tags. */
  fullSummaryText?: string | undefined;
  /** Keywords for what is to be seen. */
  visuals?: readonly string[] | undefined;
}

/** Chapters that have something to do with the query. */
export function matchingChapters({ videoSummary }: PageResult): Chapter[] {
  return (videoSummary?.episodeSummaries ?? []).map(
    ({ summaryTextHighlightFragment, fullSummaryText, ...episode }, index) => ({
      episodeIndex: index,
      ...episode,
      fullSummaryText: summaryTextHighlightFragment || fullSummaryText,
    }),
  );
}

/** What is said in the film about the query, in its order. */
export function sortedHighlights({ transcriptHighlights }: PageResult): TranscriptSegment[] {
  return (transcriptHighlights?.segments ?? []).toSorted(
    (a, b) => (a.startTimeSeconds ?? 0) - (b.startTimeSeconds ?? 0),
  );
}
