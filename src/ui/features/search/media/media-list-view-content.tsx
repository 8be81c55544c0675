/*
 * Draws the text side of a media result: name, facts, matching chapters and transcript passages. A
 * feature flag chooses between a chapter summary with a transcript summary, and a short plain list
 * of passages. Pressing a passage first stores its start and the search terms in the shared
 * transcript state, then asks the parent to open the preview. Chapters go another way: their start
 * time is handed to the parent directly.
 */
import type { ReactNode } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import {
  extractHighlightTerms,
  formatTimeAgo,
  PersonAvatar,
  ResultConnectorIcon,
  useVideoTranscriptState,
} from '#ui/features/results/entry.ts';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import type { PageResult } from '../driver/page-result.ts';
import { transcriptHighlightClickEvent } from '../search-page-events.ts';
import { type Chapter, sortedHighlights } from './chapters.ts';
import { MatchingChaptersSummary } from './matching-chapters-summary.tsx';
import * as styles from './multimedia-result-item.css.ts';
import { TranscriptHighlight, TranscriptMatchesSummary } from './transcript-matches-summary.tsx';

export interface MediaListViewContentProps {
  title: ReactNode;
  result: PageResult;
  episodeChapters: readonly Chapter[];
  hoveredChapterIndex: number | null;
  onOpen: () => void;
  /** Gets the seconds from the start of the film. */
  onChapterOpen: (startTime: number | undefined) => void;
}

/** So many passages are told before the rest is only counted. */
const shownHighlights = 2;

/** What is known of a picture or a film, and why it was found. */
export function MediaListViewContent({
  title,
  result,
  episodeChapters,
  hoveredChapterIndex,
  onOpen,
  onChapterOpen,
}: MediaListViewContentProps) {
  const { t } = useTranslation();
  const hasChapters = useFeatureEnabled('vesk_2026_01_20_episodic_video_summaries');
  // Everything below counts in this sorted order. The plain list is cut from its front, so an
  // index there is also the index in the full list.
  const highlights = sortedHighlights(result);
  const prepareHighlight = usePrepareHighlight();
  const openHighlight = (index: number) => {
    // Comes before `onOpen`, so that the start and the terms are already set when the preview is
    // asked for.
    prepareHighlight(highlights, index);
    onOpen();
  };
  const updater = result.lastModifier ?? result.creator;
  // The last ending of the title wins: "talk.final.mp4" gives "mp4". A title without one falls
  // back to the id of the file type.
  const type = /\.(\w+)$/.exec(result.title)?.[1] ?? result.fileTypeInfo?.id;
  const time = result.providerUpdateAtMs && formatTimeAgo(result.providerUpdateAtMs);
  // Missing facts are filtered out before drawing, so that no empty place is left between the
  // others.
  const facts = [
    updater?.displayName && (
      <span key="who" className={styles.fact}>
        <PersonAvatar person={updater} size="xsmall" hasNoOutline />
        {t('media_metadata_updated_by_label')} {updater.displayName}
      </span>
    ),
    time,
    type,
  ].filter(Boolean);

  return (
    <div className={styles.listContent}>
      <div className={styles.name}>
        <ResultConnectorIcon result={result} size={16} />
        {title}
      </div>
      <div className={styles.facts}>
        {facts.map((fact, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: each kind has its place
          <span key={index} className={styles.separatedFact}>
            {fact}
          </span>
        ))}
      </div>
      {hasChapters && (
        <MatchingChaptersSummary
          chapters={episodeChapters}
          hoveredChapterIndex={hoveredChapterIndex}
          onChapterDetailClick={({ startTime }) => onChapterOpen(startTime)}
        />
      )}
      {hasChapters || highlights.length === 0 ? (
        <TranscriptMatchesSummary
          result={result}
          sortedHighlights={highlights}
          onHighlightClick={openHighlight}
          showFallbackTranscript={episodeChapters.length === 0}
        />
      ) : (
        highlights
          .slice(0, shownHighlights)
          .map((highlight, index) => (
            <TranscriptHighlight
              key={highlight.startTimeSeconds}
              highlight={highlight}
              onClick={() => openHighlight(index)}
            />
          ))
      )}
      {!hasChapters && highlights.length > shownHighlights && (
        <strong className={styles.fact}>
          {t('plus_num_more', { count: highlights.length - shownHighlights })}
        </strong>
      )}
    </div>
  );
}

/** Leaves word for the preview that opens next: where to begin, and what to mark. */
function usePrepareHighlight() {
  const { reportSessionAwareQepEvent, withActionSurface } = useAnalytics();
  const video = useVideoTranscriptState();
  return (highlights: ReturnType<typeof sortedHighlights>, index: number) => {
    reportSessionAwareQepEvent(['search-session'], (ids) =>
      transcriptHighlightClickEvent(withActionSurface({ ...ids, citationIndex: index })),
    );
    // An index outside the list gives undefined here, and the two start times are then left
    // untouched.
    const startTime = highlights[index]?.startTimeSeconds;
    if (startTime) {
      video.setVideoStartTime(startTime);
      video.setTranscriptStartTime(startTime);
    }
    // The terms come from all passages, not just the pressed one, so the other matches can be
    // marked as well. A passage without text counts as empty.
    video.setGhostSearchTerms(extractHighlightTerms(highlights.map(({ text = '' }) => text)));
    video.setShouldJumpToFirstMatch(true);
    video.setTranscriptTabDefaultSearchTerm('');
    // Asks for the transcript tab, as the pressed passage is a piece of the transcript.
    video.setOpenWithTranscriptTab(true);
  };
}
