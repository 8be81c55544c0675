/*
 * Draws one chapter as a head with two separate buttons, one for the chapter itself and one that
 * opens or closes its body. The row keeps no state: the parent decides what is expanded and
 * active, and both presses go back to it. A chapter without a title shows its summary in the head,
 * and the body then leaves the summary out so that it does not appear twice.
 */
import type { ReactNode } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { ChevronDown } from '#ui/design/icons/component-glyphs.ts';
import { ChevronUp, Video } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { formatMediaTimestamp } from '#ui/features/results/entry.ts';
import type { Chapter } from '../media/chapters.ts';
import * as styles from './preview.css.ts';

export interface TranscriptChapterRowProps {
  chapter: Chapter;
  isExpanded: boolean;
  /** The film is playing this chapter. */
  isActive: boolean;
  onToggleExpanded: () => void;
  /**
   * A press on the head, apart from the expand button, which is its sibling and so does not set
   * this off.
   */
  onClick: () => void;
  /** The chapter's texts with the matches marked. */
  highlightedTitle?: ReactNode;
  /**
   * Used only in the expanded body of a chapter that has both a title and a summary. When it is
   * left out, the plain summary stands there.
   */
  highlightedSummary?: ReactNode;
}

export function TranscriptChapterRow({
  chapter,
  isExpanded,
  isActive,
  onToggleExpanded,
  onClick,
  highlightedTitle,
  highlightedSummary,
}: TranscriptChapterRowProps) {
  const { t } = useTranslation();
  // A chapter without a start time is shown as starting at 0.
  const { title, fullSummaryText, startTime = 0, endTime, visuals = [] } = chapter;
  // Compared with undefined and not by truth, so an end at 0 is still formatted. With no end
  // known, the range stops after the dash.
  const end = endTime === undefined ? '' : formatMediaTimestamp(endTime);
  return (
    <div className={styles.chapter} data-is-active={isActive}>
      <div className={styles.chapterHead}>
        <StylelessButton className={styles.chapterButton} onClick={onClick}>
          <UIIcon src={Video} size="small" className={styles.chapterIcon} />
          <span>
            <span className={styles.chapterTitle}>
              {highlightedTitle ?? (title || fullSummaryText)}
            </span>
            <span className={styles.time}>{`${formatMediaTimestamp(startTime)} - ${end}`}</span>
          </span>
        </StylelessButton>
        <IconButton
          variant="transparent"
          size="small"
          aria-expanded={isExpanded}
          aria-label={t(isExpanded ? 'transcript_chapter_collapse' : 'transcript_chapter_expand')}
          onClick={onToggleExpanded}
        >
          <UIIcon src={isExpanded ? ChevronUp : ChevronDown} size="small" />
        </IconButton>
      </div>
      {isExpanded && (
        <div className={styles.chapterBody}>
          {title && fullSummaryText && (highlightedSummary ?? fullSummaryText)}
          {visuals.length > 0 && (
            <span className={styles.visuals}>
              {visuals.map((visual) => (
                <span key={visual} className={styles.visual}>
                  {visual}
                </span>
              ))}
            </span>
          )}
        </div>
      )}
    </div>
  );
}
