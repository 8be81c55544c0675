/*
 * Draws the chapters and spoken lines of a film under a search bar, marks the matches and
 * highlights what is playing. The film's time comes from shared state and drives both the
 * highlight and the scrolling; a press on a row sends a seek request, which the hook bound to the
 * video element carries out. One list of matches, from the typed query or else from the words of
 * the search that led here, feeds the counter, the stepping and the marks, so all three agree on
 * which match is current.
 */
import { type ReactNode, type RefObject, useEffect, useMemo, useRef, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import type { Transcript } from '#services/transcripts/contract.ts';
import { Button } from '#ui/design/button/button.tsx';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { Skeleton } from '#ui/design/skeleton/skeleton.tsx';
import { formatMediaTimestamp, useVideoTranscriptState } from '#ui/features/results/entry.ts';
import type { Chapter } from '../media/chapters.ts';
import * as styles from './preview.css.ts';
import { TranscriptChapterRow } from './transcript-chapter-row.tsx';
import {
  searchTranscriptAndChapters,
  searchTranscriptTerms,
  type TranscriptMatch,
} from './transcript-search.ts';
import { TranscriptSearchBar } from './transcript-search-bar.tsx';
import { useRequestVideoSeek } from './use-video-time-sync.ts';

export interface TranscriptViewProps {
  segments: readonly Transcript[];
  chapters: readonly Chapter[];
  isLoading: boolean;
  isError: boolean;
  onRetry: () => void;
}

/** What is said in a film, in step with it. A press on a line leads the film there. */
export function TranscriptView({
  segments,
  chapters,
  isLoading,
  isError,
  onRetry,
}: TranscriptViewProps) {
  const { t } = useTranslation();
  const { currentVideoTime, ghostSearchTerms, shouldJumpToFirstMatch, setShouldJumpToFirstMatch } =
    useVideoTranscriptState();
  const seek = useRequestVideoSeek();
  const [query, setQuery] = useState('');
  const [isSearching, setIsSearching] = useState(false);
  // May lie past the end once the matches get fewer, so it is clamped where it is read.
  const [matchIndex, setMatchIndex] = useState(0);
  // Index of the one open chapter, undefined when all are closed. Opening another closes the one
  // before.
  const [expanded, setExpanded] = useState<number>();
  // The view renders again as the film's time moves; the memo keeps the whole transcript from
  // being searched each time.
  const matches = useMemo(() => {
    const film = {
      transcript: segments.map(({ text, startTimeSeconds }) => ({
        text,
        startTime: startTimeSeconds,
      })),
      chapters,
    };
    // A typed query takes over as soon as it has one letter. Since the search wants three, one or
    // two letters show no marks at all and do not bring the marked words back.
    return query
      ? searchTranscriptAndChapters({ query, ...film })
      : searchTranscriptTerms({ terms: ghostSearchTerms, ...film });
  }, [segments, chapters, query, ghostSearchTerms]);
  // With index 5 and three matches this is the third one. With none the index is -1, which gives
  // undefined.
  const current = matches[Math.min(matchIndex, matches.length - 1)];
  const listRef = useRef<HTMLDivElement>(null);
  const scrollToMatch = (index: number) => {
    setMatchIndex(index);
    // After the mark has moved there.
    requestAnimationFrame(() =>
      listRef.current?.querySelector('[data-is-current]')?.scrollIntoView({ block: 'center' }),
    );
  };

  useFollowFilm(listRef, currentVideoTime);

  const hasMatches = matches.length > 0;
  // The request to jump stays up until there are matches, which may come only after the transcript
  // has loaded. It is lowered before scrolling, so later changes of the matches do not pull the
  // user back to the first one.
  useEffect(() => {
    if (!shouldJumpToFirstMatch || !hasMatches) return;
    setShouldJumpToFirstMatch(false);
    setMatchIndex(0);
    requestAnimationFrame(() =>
      listRef.current?.querySelector('[data-is-current]')?.scrollIntoView({ block: 'center' }),
    );
  }, [shouldJumpToFirstMatch, hasMatches, setShouldJumpToFirstMatch]);

  // The returns for loading and failure come after all the hooks, whose order must not change
  // between renders.
  if (isLoading) {
    return Array.from({ length: 6 }, (_, index) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: they are all alike
      <Skeleton.Text key={index} />
    ));
  }
  if (isError) {
    return (
      <div role="alert" className={styles.failure}>
        {t('something_went_wrong')}
        <Button variant="opacity" size="small" onClick={onRetry}>
          {t('retry')}
        </Button>
      </div>
    );
  }

  // The start belongs to the range and the end does not: at 20 seconds a line from 10 to 20 is
  // over and one from 20 is active. Without an end the range stays open. The time is -1 before the
  // film is known, so nothing that starts at 0 or later is active then.
  const isIn = (start = 0, end = Number.POSITIVE_INFINITY) =>
    currentVideoTime >= start && currentVideoTime < end;
  // Goes round at both ends. From the first of four matches, one step back gives (0 - 1 + 4) % 4 =
  // 3, the last; adding the length keeps the remainder from being negative.
  const step = (by: number) =>
    hasMatches && scrollToMatch((matchIndex + by + matches.length) % matches.length);
  const mark = (text: string, place: Partial<TranscriptMatch>) =>
    markMatches(
      text,
      matches.filter((match) => isAt(match, place)),
      current,
    );

  return (
    <div ref={listRef}>
      <TranscriptSearchBar
        isSearchVisible={isSearching}
        searchQuery={query}
        onSearchQueryChange={(next) => {
          setQuery(next);
          // The old place means nothing among the new matches, so the count starts at the first.
          setMatchIndex(0);
        }}
        onOpenSearch={() => setIsSearching(true)}
        matchCount={matches.length}
        currentMatchIndex={Math.min(matchIndex, Math.max(matches.length - 1, 0))}
        onPrevMatch={() => step(-1)}
        onNextMatch={() => step(1)}
        hasGhostTerms={ghostSearchTerms.length > 0}
      />
      {chapters.map((chapter, itemIndex) => {
        const { title, fullSummaryText = '', startTime = 0, endTime } = chapter;
        // The search files matches in an untitled chapter's summary under the title. The head
        // therefore marks the title or, failing that, the summary, so that the positions fit the
        // text they are applied to.
        const place = { itemType: 'chapter', itemIndex } as const;
        return (
          <TranscriptChapterRow
            key={chapter.episodeIndex}
            chapter={chapter}
            isActive={isIn(startTime, endTime)}
            isExpanded={expanded === itemIndex}
            onToggleExpanded={() => setExpanded(expanded === itemIndex ? undefined : itemIndex)}
            onClick={() => seek(startTime)}
            highlightedTitle={mark(title || fullSummaryText, { ...place, chapterField: 'title' })}
            highlightedSummary={mark(fullSummaryText, { ...place, chapterField: 'summary' })}
          />
        );
      })}
      {segments.map(({ text, startTimeSeconds, endTimeSeconds }, itemIndex) => (
        <StylelessButton
          key={startTimeSeconds}
          className={styles.segment}
          data-is-active={isIn(startTimeSeconds, endTimeSeconds)}
          onClick={() => seek(startTimeSeconds)}
        >
          <span className={styles.time}>{formatMediaTimestamp(startTimeSeconds)}</span>
          <span>{mark(text, { itemType: 'transcript', itemIndex })}</span>
        </StylelessButton>
      ))}
    </div>
  );
}

/** What is being said comes into view, unless the user has scrolled away from what was said before. */
function useFollowFilm(listRef: RefObject<HTMLElement | null>, time: number): void {
  // The line that was active last, kept through pauses between lines when none is.
  const last = useRef<Element>(undefined);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the film moves the mark
  useEffect(() => {
    // Chapter rows carry the same attribute; the segment class keeps them out.
    const active = listRef.current?.querySelector(`.${styles.segment}[data-is-active=true]`);
    if (!active || active === last.current) return;
    // Asked of the previous line before it is replaced, because that line tells whether the user
    // is still reading along. The first active line is always followed.
    const isFollowing = !last.current || isInView(last.current);
    last.current = active;
    // Moves only as far as needed, and not at all if the line is already in full view.
    if (isFollowing) active.scrollIntoView({ block: 'nearest' });
  }, [time, listRef]);
}

/**
 * Partly visible is enough: in a panel from 100 to 500, a line from 90 to 110 counts. Without a
 * panel around it the element counts as in view.
 */
function isInView(element: Element): boolean {
  const { top, bottom } = element.getBoundingClientRect();
  const scroller = element.closest(`.${styles.panelBody}`)?.getBoundingClientRect();
  return !scroller || (bottom > scroller.top && top < scroller.bottom);
}

/**
 * Compares the text a match lies in, not its position there. Spoken lines have no chapter field on
 * either side, so those compare as equal.
 */
function isAt(match: TranscriptMatch, place: Partial<TranscriptMatch>): boolean {
  return (
    match.itemType === place.itemType &&
    match.itemIndex === place.itemIndex &&
    match.chapterField === place.chapterField
  );
}

/** Matches that lie within one that is marked already are passed over. */
function markMatches(
  text: string,
  matches: readonly TranscriptMatch[],
  current: TranscriptMatch | undefined,
): ReactNode {
  // Needs the matches in ascending order of position. For "the cat sat" with a match at 4 of
  // length 3, the pieces are "the ", the marked "cat" and the remaining " sat".
  const pieces: ReactNode[] = [];
  // How far the text has been put out already.
  let end = 0;
  for (const match of matches) {
    const { matchIndex, matchLength } = match;
    if (matchIndex < end) continue;
    pieces.push(
      text.slice(end, matchIndex),
      <mark
        key={matchIndex}
        className={styles.mark}
        data-is-current={match === current || undefined}
      >
        {text.slice(matchIndex, matchIndex + matchLength)}
      </mark>,
    );
    end = matchIndex + matchLength;
  }
  return [...pieces, text.slice(end)];
}
