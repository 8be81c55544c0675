import { queryOptions, useQuery } from '@tanstack/react-query';
import { useCallback } from 'react';
import { getp } from '#mesh/services.ts';
import { queryClient } from '#ui/page/queries/query-client.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';

/** Letters. */
export const longestTuningPrompt = 500;

const metadataKey = 'VESK_MEETING_PREP_TUNING_PROMPT';

const tuningQuery = (accountId = '') =>
  queryOptions({
    queryKey: ['meetingPrepTuning', accountId],
    queryFn: async () =>
      (await getp('user-metadata').getUserMetadata([metadataKey]))[metadataKey] ?? '',
  });

/** What the user wants in all their meeting briefs otherwise than others. */
export function useMeetingPrepTuning() {
  const query = tuningQuery(useAccount()?.account_id);
  const { data, isError, refetch } = useQuery(query, queryClient);
  const hydrated = data !== undefined;
  const [key, accountId] = query.queryKey;
  /** Fails when the cloud doesn't take it. */
  const setPrompt = useCallback(
    async (text: string) => {
      if (!hydrated) return;
      const prompt = text.slice(0, longestTuningPrompt);
      await getp('user-metadata').setUserMetadata({ [metadataKey]: prompt });
      // An answer that is on its way may still have the former one.
      await queryClient.cancelQueries({ queryKey: [key, accountId] });
      queryClient.setQueryData([key, accountId], prompt);
    },
    [hydrated, key, accountId],
  );
  return {
    /** Empty until the prompt has been loaded. */
    tuningPrompt: data ?? '',
    /** True once the prompt has been loaded: only then can it be changed. */
    hydrated,
    /** The prompt can't be loaded now, so nobody should wait for it. */
    hasFailed: isError && !hydrated,
    setPrompt,
    clearPrompt: useCallback(() => setPrompt(''), [setPrompt]),
    /** Looks up what the user has wished for on another machine. */
    refetch,
  };
}
