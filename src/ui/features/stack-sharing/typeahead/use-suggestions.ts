import { useQuery } from '@tanstack/react-query';
import { useEffect, useState } from 'react';
import { tagged } from '#runtime/logging/logger.ts';
import {
  fetchPeopleSuggestions,
  type ShareMember,
  searchSharingTargets,
} from '#ui/features/stacks/entry.ts';

const log = tagged('SharingTypeahead');

/** Milliseconds without a key before the cloud is asked. */
const pauseMs = 200;
/** More than are shown: some of them are invited already. */
const askedFor = 20;

export type GetSharingMembers = (query: string) => Promise<readonly ShareMember[]>;

/** People whom the user often works with, or whose name or address begins like this. */
export async function getSharingMembers(query: string): Promise<readonly ShareMember[]> {
  return query ? searchSharingTargets(query, askedFor, true) : fetchPeopleSuggestions(askedFor);
}

/** Who fits what is typed. The last answer stays until the next has come. */
export function useSuggestions(query: string, find: GetSharingMembers) {
  const [asked, setAsked] = useState(query);
  useEffect(() => {
    const timer = setTimeout(() => setAsked(query), pauseMs);
    return () => clearTimeout(timer);
  }, [query]);
  const { data = [], isFetching } = useQuery({
    queryKey: ['sharingSuggestions', asked],
    async queryFn() {
      try {
        return await find(asked);
      } catch (error) {
        log.warnLocal('Failed to fetch sharing suggestions', error);
        // Without an error nobody would be found until the answer is old.
        throw error;
      }
    },
    placeholderData: (before) => before,
    retry: false,
  });
  return { suggestions: data, isLoading: isFetching || asked !== query };
}
