import { type QueryKey, useQuery, useQueryClient } from '@tanstack/react-query';
import { useAtomValue } from 'jotai';
import { useCallback, useEffect } from 'react';
import { ensureErrorObject } from '#runtime/errors/report.ts';
import { currentTimeAtom } from '#ui/features/calendar/entry.ts';
import { useWhenCloudIsBack } from '#ui/page/queries/cloud-is-back.ts';
import { isClientError } from '#ui/page/queries/query-client-options.ts';
import { isOfEarlierDay } from './clock.ts';

const dayMs = 24 * 60 * 60_000;
const longestRetryDelayMs = 60_000;

export interface DailyQuery<Data> {
  queryKey: QueryKey;
  queryFn: () => Promise<Data>;
  enabled: boolean;
  /** Keeps no answer: each visit asks again. */
  isAlwaysStale?: boolean;
  /** Called once for each time that the cloud is away. */
  onFailure: (error: Error) => void;
}

/**
 * What the cloud writes once a day, and may think about for minutes. It stays until the next day, on which
 * it is asked for again as soon as the page is seen; what there is stays on screen until then. When the
 * cloud is away it is asked until it is back.
 */
export function useDailyQuery<Data>({
  queryKey,
  queryFn,
  enabled,
  isAlwaysStale = false,
  onFailure,
}: DailyQuery<Data>) {
  const client = useQueryClient();
  const query = useQuery({
    queryKey,
    queryFn,
    enabled,
    staleTime: isAlwaysStale ? 0 : Number.POSITIVE_INFINITY,
    // The user comes back to the start page all day.
    gcTime: isAlwaysStale ? 0 : dayMs,
    refetchOnMount: isAlwaysStale ? 'always' : true,
    refetchOnWindowFocus: false,
    refetchOnReconnect: false,
    retry: (_, error) => !isClientError(error),
    retryDelay: (failures) => Math.min(5000 * 2 ** failures, longestRetryDelayMs),
    meta: { persistent: !isAlwaysStale },
  });
  const { data, dataUpdatedAt, failureReason, refetch } = query;

  const now = useAtomValue(currentTimeAtom);
  const today = new Date(now).toDateString();
  const isOutdated = data !== undefined && isOfEarlierDay(dataUpdatedAt, now);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each day once
  useEffect(() => {
    if (enabled && isOutdated) void refetch({ cancelRefetch: false });
  }, [enabled, isOutdated, today, refetch]);

  const hasFailed = failureReason !== null;
  // biome-ignore lint/correctness/useExhaustiveDependencies: further attempts fail for the same reason
  useEffect(() => {
    if (hasFailed) onFailure(ensureErrorObject(failureReason));
  }, [hasFailed]);

  /** Asks again at once, whatever is under way. */
  const retry = useCallback(async () => {
    await client.cancelQueries({ queryKey, exact: true });
    await refetch();
  }, [client, queryKey, refetch]);
  // The next attempt may be a minute away.
  useWhenCloudIsBack(hasFailed ? retry : undefined);
  return { ...query, isOutdated, hasFailed, retry };
}
