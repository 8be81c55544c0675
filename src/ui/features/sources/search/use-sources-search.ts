import { useQuery } from '@tanstack/react-query';
import { useAtomValue } from 'jotai';
import { useEffect, useRef, useState } from 'react';
import type { SearchFilter } from '#api/search-filter.ts';
import { type ChatSource, getChatSourceUuid } from '#chat-model/chat-source.ts';
import { isValidUrl } from '#runtime/text/address.ts';
import { recommendedSourcesAtom } from './recommended-sources.ts';
import { searchSources } from './search-sources.ts';

/** Rows of each kind that are offered at most. */
const mostRecommended = 4;
const mostFound = 10;
/** Milliseconds between two searches while the user types. */
const searchInterval = 1000;
/** Shorter queries find too much to be worth waiting for. */
const shortestQuery = 3;

export interface SourcesSearchOptions {
  query: string;
  /** The apps that are searched. When empty, all are. */
  apps: readonly SearchFilter[];
  /** Sources that aren't offered again. */
  existingSourcesUUIDs: ReadonlySet<string>;
  isSearchResultSupported: (source: ChatSource) => boolean;
  /** Called with each query that is searched. */
  onSearch?: ((query: string) => void) | undefined;
}

export interface SourcesSearch {
  usable: readonly ChatSource[];
  /** Documents that were found but that the assistant can't read. */
  unusable: readonly ChatSource[];
  isLoading: boolean;
  isUrl: boolean;
}

/** What can be added as a source, for the query as it is typed. */
export function useSourcesSearch({
  query: typed,
  apps,
  existingSourcesUUIDs,
  isSearchResultSupported,
  onSearch,
}: SourcesSearchOptions): SourcesSearch {
  const query = typed.trim();
  const isUrl = query !== '' && isValidUrl(query);
  const searched = useThrottled(query, searchInterval);
  // biome-ignore lint/correctness/useExhaustiveDependencies: it hears of each query once
  useEffect(() => {
    if (searched) onSearch?.(searched);
  }, [searched]);
  const { data: found = [], isFetching } = useQuery({
    queryKey: ['sources-search', searched, apps.map(({ id }) => id)],
    queryFn: () => searchSources(searched, apps),
    enabled: searched !== '' || apps.length > 0,
    staleTime: 60_000,
    retry: false,
  });
  const recommended = useAtomValue(recommendedSourcesAtom(query)) ?? [];

  const isNew = (source: ChatSource) => {
    const uuid = getChatSourceUuid(source);
    return uuid !== undefined && !existingSourcesUUIDs.has(uuid);
  };
  const isAnswered = searched === query;
  const results: readonly ChatSource[] = isAnswered ? found : [];
  const unusable = results.filter((source) => !isSearchResultSupported(source)).slice(0, mostFound);
  const usable = results.filter((source) => isSearchResultSupported(source) && isNew(source));
  if (isUrl) return { usable, unusable, isLoading: !isAnswered || isFetching, isUrl };

  // Recent ones can't be narrowed to apps: not all of them say where they come from.
  const likely =
    apps.length > 0
      ? []
      : recommended
          .filter((source) => isSearchResultSupported(source) && isNew(source))
          .slice(0, mostRecommended);
  const shown = new Set(likely.map(getChatSourceUuid));
  const isWorthWaiting = query.length >= shortestQuery || likely.length === 0;
  return {
    usable: [
      ...likely,
      ...usable.filter((source) => !shown.has(getChatSourceUuid(source))).slice(0, mostFound),
    ],
    unusable,
    isLoading: (query !== '' || apps.length > 0) && isWorthWaiting && (!isAnswered || isFetching),
    isUrl,
  };
}

/** The first change at once, then the latest one after each interval. */
function useThrottled<Value>(value: Value, intervalMs: number): Value {
  const [taken, setTaken] = useState(value);
  const takenAt = useRef(Number.NEGATIVE_INFINITY);
  useEffect(() => {
    if (value === taken) return;
    const take = () => {
      takenAt.current = performance.now();
      setTaken(value);
    };
    const timer = setTimeout(take, takenAt.current + intervalMs - performance.now());
    return () => clearTimeout(timer);
  }, [value, taken, intervalMs]);
  return taken;
}
