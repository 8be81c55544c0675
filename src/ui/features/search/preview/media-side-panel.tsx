/*
 * Shows transcript and details of a result in two tabs, or the details alone when there is nothing
 * to read along. Transcript and chapters come from two separate requests, whose states together
 * decide whether the transcript tab exists. Effects then pick the tab, first by what the result
 * has and then by a request in the shared transcript state, and put the panel back to its top.
 */
import { useQuery } from '@tanstack/react-query';
import { useEffect, useRef, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { Button } from '#ui/design/button/button.tsx';
import { useVideoTranscriptState } from '#ui/features/results/entry.ts';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import type { PageResult } from '../driver/page-result.ts';
import { useResultTranscript } from '../media/use-result-transcript.ts';
import { isVideoResult } from '../scrubber/use-scrubber-thumbs.ts';
import * as styles from './preview.css.ts';
import { ResultDetails } from './result-details.tsx';
import { TranscriptView } from './transcript-view.tsx';

export interface MediaSidePanelProps {
  result: PageResult;
  onSummarize?: ((result: PageResult) => void) | undefined;
}

/** Beside a picture or a film: what is said in it, and what is known of it. */
export function MediaSidePanel({ result, onSummarize }: MediaSidePanelProps) {
  const { t } = useTranslation();
  const { openWithTranscriptTab, setOpenWithTranscriptTab } = useVideoTranscriptState();
  const spoken = useResultTranscript(result);
  const summaries = useEpisodeSummaries(result);
  // A disabled query is not fetching, so pictures, or films without the feature, do not wait here.
  // After a failed transcript there is no waiting either, so that its error shows at once.
  const isWaitingForChapters = summaries.isFetching && !summaries.isError && !spoken.isError;
  const isLoading = spoken.isLoading || isWaitingForChapters;
  // The query may still hold older data after a failed fetch, so the error is checked first. The
  // transcript then shows without chapters.
  const chapters = summaries.isError ? [] : (summaries.data ?? []);
  // Films without a word have none.
  const hasTranscript =
    isVideoResult(result) &&
    (isLoading || spoken.isError || spoken.transcript.length + chapters.length > 0);
  // A starting value that the effect below corrects. If loading ends with neither words nor
  // chapters, the same effect leads back to the details.
  const [tab, setTab] = useState<'transcript' | 'info'>('info');
  const [isScrolled, setIsScrolled] = useState(false);
  const scrollerRef = useRef<HTMLDivElement>(null);

  // biome-ignore lint/correctness/useExhaustiveDependencies: each result begins with its own tab
  useEffect(() => setTab(hasTranscript ? 'transcript' : 'info'), [result.uuid, hasTranscript]);
  // A request to open the transcript waits until there is one, and is then cleared so that it
  // works once. This effect must come after the one that sets the default tab, or that one would
  // have the last word.
  useEffect(() => {
    if (!openWithTranscriptTab || !hasTranscript) return;
    setOpenWithTranscriptTab(false);
    setTab('transcript');
  }, [openWithTranscriptTab, hasTranscript, setOpenWithTranscriptTab]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another content begins at its top
  useEffect(() => {
    // Set by hand, since a panel that is already at its top sends no scroll event.
    setIsScrolled(false);
    void scrollerRef.current?.scrollTo(0, 0);
  }, [tab, result.uuid]);

  const renderTab = (name: typeof tab, label: string) => (
    <Button
      size="small"
      variant={tab === name ? 'opacity' : 'borderless'}
      aria-pressed={tab === name}
      onClick={() => setTab(name)}
    >
      {label}
    </Button>
  );
  // The keys give each result its own details and transcript view, so nothing typed or unfolded in
  // one is carried to the next. The shadow under the tabs is limited to the transcript.
  return (
    <aside className={styles.sidePanel} aria-label={t('details')}>
      <div className={styles.panelHead} data-is-scrolled={tab === 'transcript' && isScrolled}>
        {hasTranscript ? (
          <>
            {renderTab('transcript', t('transcript'))}
            {renderTab('info', t('details'))}
          </>
        ) : (
          <strong className={styles.heading}>{t('details')}</strong>
        )}
      </div>
      <div
        ref={scrollerRef}
        className={styles.panelBody}
        onScroll={({ currentTarget }) => setIsScrolled(currentTarget.scrollTop > 0)}
      >
        {tab === 'info' ? (
          <ResultDetails key={result.uuid} result={result} onSummarize={onSummarize} />
        ) : (
          <TranscriptView
            key={result.uuid}
            segments={spoken.transcript}
            chapters={chapters}
            isLoading={isLoading}
            isError={spoken.isError}
            onRetry={() => void spoken.refetch()}
          />
        )}
      </div>
    </aside>
  );
}

/** The chapters of a film. Without them the transcript stands alone. */
function useEpisodeSummaries(result: PageResult) {
  // With the feature off, no request is made and data stays undefined, which the panel treats as
  // no chapters.
  const isEnabled = useFeatureEnabled('vesk_2026_01_20_episodic_video_summaries');
  return useQuery({
    queryKey: ['episodeSummaries', result.uuid],
    queryFn: async () => {
      const summary = await getp('hvk-api').fetchVideoFullSummary({ entity_uuid: result.uuid });
      // A missing summary becomes an empty list, because a query function must not return
      // undefined.
      return summary?.episodeSummaries ?? [];
    },
    enabled: isEnabled && isVideoResult(result),
  });
}
