/*
 * Sums up the matching chapters in little space: either the time range and summary of one chapter,
 * or a count. The parent holds the hovered index, so pointing at a thumbnail elsewhere changes
 * what is shown here. The detail becomes a button only when a click handler is given.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { Video } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { formatMediaTimestamp, SnippetText } from '#ui/features/results/entry.ts';
import { pressable } from './chapter-thumbnail-strip.tsx';
import * as styles from './chapters.css.ts';
import type { Chapter } from './chapters.ts';

export interface MatchingChaptersSummaryProps {
  chapters: readonly Chapter[];
  hoveredChapterIndex: number | null;
  onChapterDetailClick?: ((chapter: Chapter) => void) | undefined;
}

/** The chapter that is pointed at, or the only one; else how many there are. */
export function MatchingChaptersSummary({
  chapters,
  hoveredChapterIndex,
  onChapterDetailClick,
}: MatchingChaptersSummaryProps) {
  const { t } = useTranslation();
  // An index past the end of the list gives undefined and so falls back like no hover at all.
  const hovered = hoveredChapterIndex === null ? undefined : chapters[hoveredChapterIndex];
  // With three chapters and no hover this stays undefined and the count is shown; with one chapter
  // its detail is there from the start.
  const chapter = hovered ?? (chapters.length === 1 ? chapters[0] : undefined);
  if (chapter)
    return <ChapterDetail chapter={chapter} onChapterDetailClick={onChapterDetailClick} />;
  if (chapters.length === 0) return null;
  return (
    <span className={styles.fact}>
      <UIIcon src={Video} size="small" />
      {t('media_matching_chapters', { count: chapters.length })}
    </span>
  );
}

export interface ChapterDetailProps {
  chapter: Chapter;
  onChapterDetailClick?: ((chapter: Chapter) => void) | undefined;
}

export function ChapterDetail({ chapter, onChapterDetailClick }: ChapterDetailProps) {
  const { t } = useTranslation();
  // A missing end takes the value of the start, so a chapter with only `startTime` 65 is shown as
  // a range from 65 to 65 seconds.
  const { startTime = 0, endTime = startTime, fullSummaryText = '' } = chapter;
  const content = (
    <>
      <span className={styles.fact}>
        <UIIcon src={Video} size="small" />
        {t('media_chapter_time_range', {
          startTime: formatMediaTimestamp(startTime),
          endTime: formatMediaTimestamp(endTime),
        })}
      </span>
      <SnippetText textToHighlight={fullSummaryText} numOfLines={2} />
    </>
  );
  // Without a handler there is nothing to press, so no button is put in the tab order.
  if (!onChapterDetailClick) return <div className={styles.detail}>{content}</div>;
  return (
    <StylelessButton className={styles.detail} {...pressable(() => onChapterDetailClick(chapter))}>
      {content}
    </StylelessButton>
  );
}
