/*
 * Shows a chip with the number of transcript matches and, on hover, a popover that lists them by
 * time. The chip, the popover's head and each row share one click handler, which reports the
 * click, writes the video atoms and then calls `onOpen`. The atoms are the only channel to the
 * preview: `onOpen` gets no arguments, so they must be written before it runs. Opening the popover
 * and scrolling in it are reported as well, the scrolling only once it has come to rest.
 */
import { useSetAtom } from 'jotai';
import { type MouseEvent, useEffect, useRef, useState } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import type { FileTypeInfo, TranscriptSegment } from '#api/search-result.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { Chip } from '#ui/design/chip/chip.tsx';
import { Transcript, Video } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Popover } from '#ui/design/popover/popover.tsx';
import { popoverMotion } from '#ui/design/popover/popover-motion.ts';
import { Text } from '#ui/design/text/text.tsx';
import { HighlightedTitle } from '../matches/highlighted-title.tsx';
import { extractHighlightTerms } from '../matches/marked-text.ts';
import { SnippetText } from '../matches/snippet-text.tsx';
import { formatMediaTimestamp } from '../texts/clock-times.ts';
import * as styles from './media.css.ts';
import { videoTranscriptAtoms } from './video-transcript-state.ts';

export interface TranscriptMatchesBadgeProps {
  title: string;
  fileTypeInfo?: FileTypeInfo | undefined;
  /**
   * Unsorted segments are fine, and either field of a segment may be missing; an empty list hides
   * the badge.
   */
  transcriptHighlights: { segments: readonly TranscriptSegment[] };
  query?: string | undefined;
  /** When the film was changed, in words. */
  updatedAt?: string | undefined;
  className?: string | undefined;
  /** Opens the film. Its preview finds in the video state where to begin. */
  onOpen: () => void;
}

/**
 * A segment with its gaps filled, so that sorting and display needn't deal with missing fields.
 */
interface Match {
  /** Seconds from the start of the film. */
  timestamp: number;
  /**
   * Still carries its highlight marks, from which `extractHighlightTerms` later takes the words.
   */
  matchedText: string;
}

/** How often a film says what was looked for, and on a closer look where. */
export function TranscriptMatchesBadge({
  title,
  fileTypeInfo,
  transcriptHighlights,
  query,
  updatedAt,
  className,
  onOpen,
}: TranscriptMatchesBadgeProps) {
  const { t } = useTranslation();
  const [isOpen, setIsOpen] = useState(false);
  const openAt = useOpenAt();
  const { report, reportScrolling } = useTranscriptEvents();
  // `map` makes a new array, so `sort` doesn't reorder the caller's segments. A missing start
  // counts as 0: starts of 65 and none become 0 and 65. Segments with equal times keep the order
  // they came in.
  const matches = transcriptHighlights.segments
    .map(
      ({ startTimeSeconds = 0, text = '' }): Match => ({
        timestamp: startTimeSeconds,
        matchedText: text,
      }),
    )
    .sort((one, other) => one.timestamp - other.timestamp);
  // Stands below the hooks, which have to run in the same order on each render, even when there is
  // nothing to show.
  if (matches.length === 0) return null;

  // The chip and the head pass only the event, so `index` is undefined and the film opens without
  // a chosen match. A row passes its place in the sorted `matches`, which is why the same array
  // goes to `openAt`.
  function open(event: MouseEvent, index?: number) {
    // What is around it may open something else.
    event.stopPropagation();
    report('click', 'vesk_transcript_match', { citationIndex: index });
    openAt(matches, index);
    // Last, so that what opens already finds the new values in the atoms.
    onOpen();
  }

  // Only opening is reported; closing just changes the state.
  function toggle(next: boolean) {
    if (next) report('open', 'vesk_transcript_popover');
    setIsOpen(next);
  }

  return (
    <Popover
      open={isOpen}
      onToggle={toggle}
      triggerStrategy="hover"
      placement="bottom-end"
      spacing="small"
      hasScrollLock={false}
      withMotion={popoverMotion}
    >
      <Popover.Trigger asChild>
        <Chip size="xsmall" className={className} onClick={open}>
          <Chip.Content>{matches.length}</Chip.Content>
          <Chip.IconAccessory>
            <UIIcon src={Transcript} />
          </Chip.IconAccessory>
        </Chip>
      </Popover.Trigger>
      <Popover.Overlay>
        <Popover.Content aria-label={title} maxWidth={327}>
          <div className={styles.matches} onScroll={reportScrolling}>
            <StylelessButton className={styles.matchesHead} onClick={open}>
              <HighlightedTitle title={title} query={query} />
              <Text variant="label" size="small" color="subtle" className={styles.line}>
                <UIIcon src={Video} size="small" />
                {fileTypeInfo?.displayName}
                {updatedAt && <span>{updatedAt}</span>}
              </Text>
            </StylelessButton>
            {matches.map(({ timestamp, matchedText }, index) => (
              <StylelessButton
                key={timestamp}
                className={styles.match}
                onClick={(event) => open(event, index)}
              >
                <Text variant="label" size="small" color="subtle" className={styles.line}>
                  <span>{formatMediaTimestamp(timestamp)}</span>
                  <span>
                    {t('match_number_of_total', {
                      numerator: index + 1,
                      denominator: matches.length,
                    })}
                  </span>
                </Text>
                <SnippetText textToHighlight={matchedText} textSize="medium" color="standard" />
              </StylelessButton>
            ))}
          </div>
        </Popover.Content>
      </Popover.Overlay>
    </Popover>
  );
}

/** Leaves word for the preview that opens next. */
function useOpenAt() {
  const setStartTime = useSetAtom(videoTranscriptAtoms.videoStartTime);
  const setGhostTerms = useSetAtom(videoTranscriptAtoms.ghostSearchTerms);
  const setShouldJump = useSetAtom(videoTranscriptAtoms.shouldJumpToFirstMatch);
  const setSearchTerm = useSetAtom(videoTranscriptAtoms.transcriptTabDefaultSearchTerm);
  const setHasTranscript = useSetAtom(videoTranscriptAtoms.openWithTranscriptTab);
  // With an index, the start, the marked words and the jump are set for that match. Without one,
  // or with one outside the array, only the transcript tab is asked for and the other atoms stay
  // as they are.
  return (matches: readonly Match[], index?: number) => {
    const match = index === undefined ? undefined : matches[index];
    if (match) {
      if (match.timestamp !== 0) setStartTime(match.timestamp);
      // Takes the words of all matches, not just the chosen one, so the others are marked in the
      // transcript too.
      setGhostTerms(extractHighlightTerms(matches.map(({ matchedText }) => matchedText)));
      setShouldJump(true);
      setSearchTerm('');
    }
    setHasTranscript(true);
  };
}

/**
 * Keeps the one pending scroll timer and hands out both reporting functions, so that every event
 * gets the same class and feature line.
 */
function useTranscriptEvents() {
  const { reportQepEvent, withActionSurface } = useAnalytics();
  // A ref, because it has to outlast renders without causing any. Clearing it while still
  // undefined does nothing.
  const scrollTimer = useRef<number>(undefined);
  // Reads the ref at unmount and so stops the latest timer; otherwise a scroll could be reported
  // after the badge is gone.
  useEffect(() => () => window.clearTimeout(scrollTimer.current), []);

  // `featureLine` comes after the spread, so a caller's properties can't replace it.
  function report(action: string, object: string, properties = {}) {
    reportQepEvent({
      class: 'vesk',
      action,
      object,
      properties: withActionSurface({ ...properties, featureLine: 'search' }),
    });
  }

  // Each scroll event restarts the wait of 500 ms. Events at 0, 200 and 400 ms give a single
  // report at about 900 ms.
  function reportScrolling() {
    window.clearTimeout(scrollTimer.current);
    scrollTimer.current = window.setTimeout(() => report('scroll', 'vesk_transcript_popover'), 500);
  }
  return { report, reportScrolling };
}
