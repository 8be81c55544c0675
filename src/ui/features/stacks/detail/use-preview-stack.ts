import { useQuery } from '@tanstack/react-query';
import { useEffect, useRef } from 'react';
import type { Stack } from '#api/records/stack.ts';
import { getEnvironmentContext } from '#runtime/environment.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { MetricTags } from '#runtime/metrics/metric-record.ts';
import type { Metrics } from '#runtime/metrics/metrics.ts';
import type { DetailItem } from '#stack-model/detail/detail-entry.ts';
import { isUsableShareId } from '#stack-model/stack.ts';
import { recordTiming } from '#ui/shell/start/record-timing.ts';
import { fetchStackPreview, isRetryableStackError } from './load-stack.ts';
import { stackDetails } from './stack-details.ts';
import { stackDetailQuery } from './use-stack-detail.ts';

const log = tagged('stack-preview');

/** All tries, the first included. */
const mostTries = 5;
const noItems: readonly DetailItem[] = [];

export interface PreviewStackOptions {
  enabled?: boolean;
  /** Asks the cloud even when this device has the stack. */
  refresh?: boolean;
  /** Asks the cloud as well, for a link that it has to resolve anew. */
  forceTamsel?: boolean;
  /** Counts how stacks load, together with the facts in `metricsTags`. */
  metrics?: Metrics;
  metricsTags?: { doRivizorer: boolean; teamId: string };
}

export interface PreviewedStack {
  /** Null when there is no such stack, or none for this user. */
  stack: Stack | null;
  items: readonly DetailItem[];
  isLoading: boolean;
  isError: boolean;
  error: Error | null;
  refetch: () => unknown;
  /** Whether the stack is stored anywhere: one that is only being made isn't. */
  stackInCache: boolean;
}

/** Of all that is counted while a stack loads. */
export function previewMetricsTags(
  facts: PreviewStackOptions['metricsTags'],
  stackInCache: boolean,
): MetricTags {
  return {
    isInternal: facts?.doRivizorer ?? false,
    stackInCache,
    surface: getEnvironmentContext()?.surface ?? 'desktop',
    version: getEnvironmentContext()?.version ?? 'unknown',
    teamID: facts?.teamId || 'no-team',
  };
}

/**
 * Loads a stack and follows it.
 *
 * @param caller names the page in the logs.
 */
export function usePreviewStack(
  shareId: string,
  options: PreviewStackOptions,
  caller: string,
): PreviewedStack {
  const { enabled = true, refresh = false, forceTamsel = false, metrics, metricsTags } = options;
  const isForced = refresh || forceTamsel;
  const tries = useRef({ shareId, count: 0 });

  const query = useQuery({
    ...stackDetailQuery(shareId),
    async queryFn() {
      if (tries.current.shareId !== shareId) tries.current = { shareId, count: 0 };
      tries.current.count += 1;
      recordTiming('usePreviewStack queryFn start');
      const mayBeOutdated = stackDetails.startReading(shareId);
      try {
        const request = { bypassCache: isForced, forceTamsel };
        const detail = await fetchStackPreview(stackDetails, shareId, request);
        recordTiming('usePreviewStack success');
        if (metrics && metricsTags) {
          const tags = previewMetricsTags(metricsTags, Boolean(detail.stack?.namespace_id));
          metrics.recordStatRemote('preview_stack_success', tries.current.count, tags);
        }
        return detail;
      } catch (error) {
        // Whoever else shows the stack has to learn that it is gone.
        if (isForced && !isRetryableStackError(error) && !mayBeOutdated(null)) {
          stackDetails.change(shareId, () => ({ stack: null, items: [] }));
        }
        throw error;
      }
    },
    enabled: enabled && isUsableShareId(shareId),
    refetchOnMount: isForced ? 'always' : true,
    retry: (failures, error) => failures < mostTries - 1 && isRetryableStackError(error),
    retryDelay: (failures) => Math.min(5 * 2 ** failures, 30) * 1000,
  });

  const { data, error, isError, isFetching, errorUpdatedAt, refetch } = query;
  // biome-ignore lint/correctness/useExhaustiveDependencies: each failure is told of once.
  useEffect(() => {
    if (!error) return;
    log.errorRemoteNoPii('previewStack failed after retries', { caller }, error);
    if (!metrics || !metricsTags) return;
    const tags = { ...previewMetricsTags(metricsTags, false), hasRetriesLeft: false };
    metrics.recordCountRemote('preview_stack_error', 1, tags);
  }, [errorUpdatedAt]);

  const isGone = isForced && isError && !isRetryableStackError(error);
  const stack = (!isGone && data?.stack) || null;
  return {
    stack,
    items: (!isGone && data?.items) || noItems,
    isLoading: isFetching && !isError && !stack,
    isError,
    error,
    refetch,
    stackInCache: Boolean(stack?.namespace_id),
  };
}
