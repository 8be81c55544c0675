/*
 * Draws one picture or film of the results with its title, chapters, duplicates and actions. The
 * tile takes its width from the proportions of the loaded preview, so a row looks even although
 * its pictures differ. Hovering is kept here and passed on to both the actions and the chapter
 * strip. Opening goes through onOpen: plainly from the picture, or by way of openAt when a chapter
 * was chosen. The item also reports once it has been seen and counts whether it came with a
 * preview.
 */
import { useCallback, useEffect, useRef, useState } from 'react';
import type { SearchFilter } from '#api/search-filter.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { createMetrics } from '#runtime/metrics/metrics.ts';
import { Badge } from '#ui/design/badge/badge.tsx';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { visuallyHidden } from '#ui/design/element/visually-hidden.css.ts';
import { Copy, Stack } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import {
  HighlightedTitle,
  handleResultKeys,
  isDesktopLocalFileResult,
  moveBetweenResults,
  ResultActions,
  ResultConnectorIcon,
  useVideoTranscriptState,
} from '#ui/features/results/entry.ts';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import type { PageResult } from '../driver/page-result.ts';
import { SelectableResult } from '../selection/selectable-result.tsx';
import { ChapterThumbnailStrip } from './chapter-thumbnail-strip.tsx';
import { matchingChapters } from './chapters.ts';
import { MediaListViewContent } from './media-list-view-content.tsx';
import { MediaPicture } from './media-picture.tsx';
import * as styles from './multimedia-result-item.css.ts';
import { PotentialDuplicatesMenu } from './potential-duplicates-menu.tsx';
import type { useMediaActions } from './use-media-actions.ts';
import { useOnVisible } from './use-on-visible.ts';

export interface MultimediaResultItemProps {
  result: PageResult;
  query: string;
  activeFilters: readonly SearchFilter[];
  /** "strip": one low row. "list": the texts stand beside the picture. */
  view: 'grid' | 'strip' | 'list';
  /**
   * Comes from the parent, so that the items share one set instead of calling the hook for
   * themselves.
   */
  actions: ReturnType<typeof useMediaActions>;
  onOpen: (result: PageResult, options?: { skipJumpToFirstMatch?: boolean }) => void;
  onShownResult: (result: PageResult) => void;
  thumbScrubberVttUrl?: string | undefined;
  /** The item's place on the page. */
  position: number;
}

const metrics = createMetrics('search-results');

/** A picture or a film among the results. */
export function MultimediaResultItem({
  result,
  query,
  activeFilters,
  view,
  actions,
  onOpen,
  onShownResult,
  thumbScrubberVttUrl,
  position,
}: MultimediaResultItemProps) {
  const { t } = useTranslation();
  const ref = useRef<HTMLDivElement>(null);
  const [isPointed, setIsPointed] = useState(false);
  // Shared by the chapter strip, which sets it, and the texts of the list view, which only read
  // it.
  const [chapterIndex, setChapterIndex] = useState<number | null>(null);
  // Undefined until the preview has loaded. Until then clampRatio uses the usual ratio, and a
  // preview that fails counts as a square.
  const [ratio, setRatio] = useState<number>();
  const { setVideoStartTime, setOpenWithTranscriptTab } = useVideoTranscriptState();
  const hasChapters = useFeatureEnabled('vesk_2026_01_20_episodic_video_summaries');
  const showsDuplicates = useFeatureEnabled('vesk_2026_05_11_group_similar_images');
  // Without the feature the list is empty, which also keeps the scrubber address from the chapter
  // strip below.
  const chapters = hasChapters ? matchingChapters(result) : [];
  usePreviewCounts(result);
  // Stays the same function while the result and the callback do, so that a mere render, as on
  // hovering, gives useOnVisible nothing new.
  const show = useCallback(() => onShownResult(result), [onShownResult, result]);
  // The negative margin leaves out the lowest tenth of the viewport, so a tile that just peeks in
  // from below doesn't count as shown.
  useOnVisible(ref, show, { rootMargin: '0px 0px -10% 0px' });

  const openAt = (seconds: number | undefined) => {
    // A chapter may have no usable time, and then nothing opens. Zero is a valid start and passes.
    if (seconds === undefined || !Number.isFinite(seconds)) return;
    // The start time and the transcript tab are set before onOpen, so they are in place when the
    // viewer opens. The option then keeps the jump to the first match from replacing the chosen
    // moment.
    setVideoStartTime(seconds);
    setOpenWithTranscriptTab(true);
    onOpen(result, { skipJumpToFirstMatch: true });
  };
  const picture = (
    <MediaPicture
      result={result}
      badge={result.ocrResult?.matchedOnOcr && <Badge tone="subtle">{t('ocr_match_label')}</Badge>}
      thumbScrubberVttUrl={thumbScrubberVttUrl}
      vttFetchPosition={position}
      onLoad={({ width, height }) => {
        // A preview of 800 by 400 gives 2. The new state changes the flex values of the tile, so
        // the row is laid out again once the picture is there.
        setRatio(width / height);
        metrics.recordCountRemote('multimedia-get-preview-url-success', 1, tagsOf(result));
      }}
      onError={() => setRatio(1)}
    />
  );
  const { relatedDocuments = [] } = result;
  // A stack holds links that others can open as well.
  const addToStack = isDesktopLocalFileResult(result) ? undefined : actions.addToStack;

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: only shows what can be done
    <div
      ref={ref}
      data-x-uuid={result.uuid}
      className={styles.tile({ view })}
      style={
        view === 'list'
          ? undefined
          : {
              // A grid fills its rows. In a strip, one picture alone would get all of the page.
              flexGrow: view === 'grid' ? clampRatio(ratio) : 0,
              flexBasis: widthOf(ratio, view),
            }
      }
      onMouseEnter={() => setIsPointed(true)}
      onMouseLeave={() => setIsPointed(false)}
    >
      <SelectableResult
        result={result}
        activeFilters={activeFilters}
        place={view === 'list' ? 'margin' : 'corner'}
      >
        <div className={styles.card({ view })}>
          <StylelessButton
            data-result-id={result.uuid}
            className={styles.opener({ view })}
            onClick={() => onOpen(result)}
            onKeyDown={(event) => {
              // With another key, they lead back to the last page.
              const step = event.altKey ? undefined : steps.get(event.key);
              // Right and left move the focus by one result. The event still goes on to
              // handleResultKeys, which deals with copying and stacking.
              if (step) moveBetweenResults(step);
              handleResultKeys(event, {
                copy: () => void actions.copyLink(result),
                addToStack: addToStack && (() => addToStack(result)),
              });
            }}
          >
            <span className={visuallyHidden}>{result.title}</span>
            {picture}
          </StylelessButton>
          {view === 'list' ? (
            <MediaListViewContent
              title={<HighlightedTitle title={result.title} query={query} />}
              result={result}
              episodeChapters={chapters}
              hoveredChapterIndex={chapterIndex}
              onOpen={() => onOpen(result)}
              onChapterOpen={openAt}
            />
          ) : (
            <div className={styles.name}>
              <ResultConnectorIcon result={result} size={14} />
              <HighlightedTitle title={result.title} query={query} textSize="small" />
            </div>
          )}
          {view !== 'strip' && (
            <ChapterThumbnailStrip
              chapters={chapters}
              hoveredChapterIndex={chapterIndex}
              onChapterHover={setChapterIndex}
              onChapterClick={({ startTime }) => openAt(startTime)}
              isParentHovered={isPointed}
              thumbScrubberVttUrl={chapters.length > 0 ? thumbScrubberVttUrl : undefined}
              vttFetchPosition={position}
            />
          )}
          {view !== 'strip' && showsDuplicates && relatedDocuments.length > 0 && (
            <PotentialDuplicatesMenu
              result={result}
              relatedDocuments={relatedDocuments}
              onCurrentResultClick={() => onOpen(result)}
            />
          )}
          <ResultActions
            isOverlay
            showResultActions={isPointed}
            className={styles.actions}
            displayedActions={[
              {
                key: 'copy',
                title: t('copy_link'),
                icon: <UIIcon src={Copy} />,
                onClick: () => void actions.copyLink(result),
              },
              {
                key: 'stack',
                title: t('add_to_stack'),
                icon: <UIIcon src={Stack} />,
                hidden: !addToStack,
                // The action is hidden for local files, and the optional call covers the same
                // case, in which addToStack is undefined.
                onClick: () => addToStack?.(result),
              },
            ]}
          />
        </div>
      </SelectableResult>
    </div>
  );
}

/** Pictures stand side by side. */
const steps: ReadonlyMap<string, 1 | -1> = new Map([
  ['ArrowRight', 1],
  ['ArrowLeft', -1],
]);

/** Before the picture is there, most are like this. */
const usualRatio = 1.5;
/**
 * In pixels, the same as the heights of the opener style. There is no entry for the list, because
 * its tiles get no inline width.
 */
const heights = { grid: 168, strip: 96 };

/** Very wide and very high pictures are cut instead of leaving no room to others. */
function clampRatio(ratio = usualRatio): number {
  // A panorama of 3 counts as 2 and a tall picture of 0.5 as 0.75. A missing ratio becomes 1.5.
  return Math.min(Math.max(ratio, 0.75), 2);
}

function widthOf(ratio: number | undefined, view: 'grid' | 'strip'): number {
  // Height times ratio gives the width at which the picture is hardly cropped. Before loading that
  // is 168 × 1.5 = 252 in a grid and 96 × 1.5 = 144 in a strip. Within the limits, a grid tile
  // starts between 126 and 336.
  return Math.round(heights[view] * clampRatio(ratio));
}

function usePreviewCounts(result: PageResult): void {
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each result
  useEffect(() => {
    const name = result.previewUrl ? 'has-preview-url' : 'no-preview-url';
    metrics.recordCountRemote(`multimedia-result-${name}`, 1, tagsOf(result));
  }, [result.uuid]);
}

function tagsOf({ brandedType }: PageResult) {
  // Also replaces an empty string, so the tag always has a value.
  return { brandedType: brandedType || 'unknown' };
}
