import { useEffect, useMemo, useRef, useState } from 'react';
import type { Subscription } from 'rxjs';
import { get, getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { ChangeSummaryChunk, SummaryVote } from '#services/document-tracking/contract.ts';

const log = tagged('tracked-documents');

export interface ChangeSummaryState {
  /** The summary as Markdown. */
  summary?: string;
  /** True until the first word of the summary has come. */
  isLoading: boolean;
  /** True while more words are to come. */
  isStreaming: boolean;
  /** What has failed: the summary, or marking the changes as seen. */
  error?: 'summary' | 'markAsSeen';
  reviewVote?: SummaryVote | undefined;
}

const idle: ChangeSummaryState = { isLoading: false, isStreaming: false };

/** What has changed in a document since the user last saw it, once it is asked for. */
export function useDocumentChangeSummary(documentKey: string) {
  const [state, setState] = useState(idle);
  const request = useRef<Subscription | 'begun'>(undefined);
  const last = useRef<ChangeSummaryChunk>(undefined);

  const operations = useMemo(() => {
    const tracking = getp('document-tracking');
    const stop = () => {
      if (request.current !== 'begun') request.current?.unsubscribe();
      request.current = undefined;
    };
    const fail = (error: unknown) => {
      request.current = undefined;
      log.warnLocal('The changes of a document can’t be told', documentKey, error);
      setState({ ...idle, error: 'summary' });
    };
    return {
      stop,
      async requestSummary() {
        if (request.current) return;
        request.current = 'begun';
        setState({ ...idle, isLoading: true });
        try {
          const canSummarize = await tracking.canSummarizeChanges(documentKey);
          if (request.current !== 'begun') return;
          if (!canSummarize) return fail('There is no text');
        } catch (error) {
          return fail(error);
        }
        request.current = get('document-tracking')
          .generateSummary(documentKey)
          .subscribe({
            next(chunk) {
              last.current = chunk;
              const { text: summary, reviewVote } = chunk;
              setState({ summary, reviewVote, isLoading: false, isStreaming: true });
            },
            error: fail,
            complete() {
              request.current = undefined;
              setState((before) => ({ ...before, isLoading: false, isStreaming: false }));
            },
          });
      },
      /** Notes that the user has seen the changes. Answers whether that was stored. */
      async markAsSeen(): Promise<boolean> {
        stop();
        const { newVersion, newContentHash } = last.current ?? {};
        try {
          // What was written after the summary is news.
          await (newVersion !== undefined && newContentHash
            ? tracking.markVersionAsSeen(documentKey, newVersion, newContentHash)
            : tracking.markDocumentAsSeen(documentKey));
        } catch (error) {
          log.warnLocal('A document stays new', documentKey, error);
          setState((before) => ({ ...before, ...idle, error: 'markAsSeen' }));
          return false;
        }
        last.current = undefined;
        setState(idle);
        return true;
      },
      /** Stores the user's vote on the summary. Fails when it can't be stored. */
      async markSummaryReviewed(reviewVote: SummaryVote) {
        if (!last.current) return;
        const { oldVersion, newVersion } = last.current;
        await tracking.submitSummaryReview(documentKey, oldVersion, newVersion, reviewVote);
        setState((before) => ({ ...before, reviewVote }));
      },
    };
  }, [documentKey]);
  useEffect(() => operations.stop, [operations]);
  return { ...state, ...operations };
}
