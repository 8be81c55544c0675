/*
 * Sums up what a film or recording says about the query. Without highlights it falls back to the
 * opening words of the transcript, a single one is shown with its time, and several are reduced to
 * their count. The transcript is asked for on the fallback path alone, because the hook that loads
 * it sits in the component for that path.
 */
import type { TranscriptSegment } from '#api/search-result.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { Transcript } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { formatMediaTimestamp, SnippetText } from '#ui/features/results/entry.ts';
import type { PageResult } from '../driver/page-result.ts';
import * as styles from './chapters.css.ts';
import { useResultTranscript } from './use-result-transcript.ts';

export interface TranscriptMatchesSummaryProps {
  result: PageResult;
  /** What is said about the query, by time. */
  sortedHighlights: readonly TranscriptSegment[];
  onHighlightClick: (index: number) => void;
  /** Without a match the film's first words are shown. */
  showFallbackTranscript?: boolean;
}

/** What is said about the query, or how often. */
export function TranscriptMatchesSummary({
  result,
  sortedHighlights: [first, ...others],
  onHighlightClick,
  showFallbackTranscript = true,
}: TranscriptMatchesSummaryProps) {
  const { t } = useTranslation();
  if (!first) return showFallbackTranscript ? <FirstWords result={result} /> : null;
  if (others.length === 0) {
    // The index refers to `sortedHighlights`, and with one entry that can only be 0.
    return <TranscriptHighlight highlight={first} onClick={() => onHighlightClick(0)} />;
  }
  // `others` lacks the first highlight, hence the 1 that is added: of three highlights two are in
  // `others`, and the count says 3.
  return (
    <span className={styles.fact}>
      <UIIcon src={Transcript} size="small" />
      {t('media_transcript_matches', { count: others.length + 1 })}
    </span>
  );
}

/** The click also opens the film, as a click anywhere around it. */
export function TranscriptHighlight({
  highlight: { startTimeSeconds = 0, text = '' },
  onClick,
}: {
  highlight: TranscriptSegment;
  onClick: () => void;
}) {
  return (
    <StylelessButton className={styles.detail} onClick={onClick}>
      <span className={styles.fact}>
        {formatMediaTimestamp(startTimeSeconds)}
        <UIIcon src={Transcript} size="small" />
      </span>
      <SnippetText textToHighlight={text} numOfLines={2} />
    </StylelessButton>
  );
}

function FirstWords({ result }: { result: PageResult }) {
  const { transcript, isLoading } = useResultTranscript(result);
  // A failed request ends here as well: it leaves the list empty, so nothing is shown rather than
  // an error.
  if (isLoading || transcript.length === 0) return null;
  const text = transcript.map((segment) => segment.text).join(' ');
  return <SnippetText textToHighlight={text.slice(0, 300)} numOfLines={2} />;
}
