/*
 * Shows a row of small film frames, one button per chapter, and tells the parent which chapter is
 * pointed at or pressed. The hovered index lives in the parent and comes back as a prop, which
 * decides what is dimmed. Only the timer that delays the end of a hover is kept here. The frames
 * are looked up by the chapter's start time in the scrubber's data.
 */
import { type KeyboardEvent, type MouseEvent, useEffect, useRef } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { ScrubberTile } from '../scrubber/scrubber-tile.tsx';
import { useScrubberFrames } from '../scrubber/use-scrubber-frames.ts';
import * as styles from './chapters.css.ts';
import type { Chapter } from './chapters.ts';

export interface ChapterThumbnailStripProps {
  chapters: readonly Chapter[];
  hoveredChapterIndex: number | null;
  onChapterHover: (index: number | null) => void;
  onChapterClick: (chapter: Chapter) => void;
  onFirstThumbnailLoad?: (() => void) | undefined;
  /** The pointer is on the card around the strip. */
  isParentHovered?: boolean;
  thumbScrubberVttUrl?: string | undefined;
  vttFetchPosition?: number | undefined;
}

const maxThumbnails = 8;

/** Milliseconds in which the pointer may go to the next one. */
const hoverEndMs = 200;

/** One frame of each chapter. */
export function ChapterThumbnailStrip({
  chapters,
  hoveredChapterIndex,
  onChapterHover,
  onChapterClick,
  onFirstThumbnailLoad,
  isParentHovered = false,
  thumbScrubberVttUrl,
  vttFetchPosition,
}: ChapterThumbnailStripProps) {
  const { t } = useTranslation();
  const { getThumbnail } = useScrubberFrames(thumbScrubberVttUrl, vttFetchPosition);
  const hoverEnd = useRef<ReturnType<typeof setTimeout>>(undefined);
  // A timer still running at unmount would otherwise call the parent after the strip is gone. The
  // hooks stand before the early return so that their order stays the same when chapters arrive.
  useEffect(() => () => clearTimeout(hoverEnd.current), []);
  if (chapters.length === 0) return null;

  const hover = (index: number) => {
    // Cancels the pending end of the hover. Without this, moving from one thumbnail to the next
    // would clear the new index 200 ms later.
    clearTimeout(hoverEnd.current);
    onChapterHover(index);
  };
  const endHover = () => {
    clearTimeout(hoverEnd.current);
    hoverEnd.current = setTimeout(() => onChapterHover(null), hoverEndMs);
  };
  const remaining = chapters.length - maxThumbnails;
  // With no chapter pointed at, all dim together while the card is hovered; with index 2 pointed
  // at, all but that one dim.
  const isDimmed = (index: number) =>
    hoveredChapterIndex === null ? isParentHovered : hoveredChapterIndex !== index;

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: only hears that the pointer has left
    <div className={styles.strip} onMouseLeave={endHover}>
      {chapters.slice(0, maxThumbnails).map((chapter, index) => {
        if (index === maxThumbnails - 1 && remaining > 0) {
          return (
            <span
              key={chapter.episodeIndex}
              className={styles.rest}
              data-is-dimmed={isDimmed(index)}
            >
              {t('media_chapter_thumbnail_remaining', { count: remaining })}
            </span>
          );
        }
        // Compared with undefined further down, because 0 is a valid start for the first chapter.
        const { startTime } = chapter;
        return (
          <StylelessButton
            key={chapter.episodeIndex}
            aria-label={t('media_chapter_thumbnail_alt', { number: index + 1 })}
            className={styles.thumbnail}
            data-is-dimmed={isDimmed(index)}
            onMouseEnter={() => hover(index)}
            onFocus={() => hover(index)}
            onBlur={endHover}
            {...pressable(() => onChapterClick(chapter))}
          >
            <ScrubberTile
              entry={startTime === undefined ? undefined : getThumbnail(startTime)}
              onLoad={index === 0 ? onFirstThumbnailLoad : undefined}
            />
          </StylelessButton>
        );
      })}
    </div>
  );
}

/** For a button in a card that does something else when it is pressed. */
export function pressable(press: () => void) {
  return {
    onClick(event: MouseEvent) {
      event.stopPropagation();
      press();
    },
    onKeyDown(event: KeyboardEvent) {
      // Keeps the card from acting on the key too. The default action isn't prevented, so a button
      // still turns the key into a click, which `onClick` handles.
      if (event.key === 'Enter' || event.key === ' ') event.stopPropagation();
    },
  };
}
