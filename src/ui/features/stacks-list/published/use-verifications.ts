import { type InfiniteData, useInfiniteQuery } from '@tanstack/react-query';
import { useCallback, useMemo } from 'react';
import type { CurationRecord } from '#api/records/search-hit.ts';
import type { RouteResult } from '#api/route-table.ts';
import { getp } from '#mesh/services.ts';
import { queryClient } from '#ui/page/queries/query-client.ts';

const queryKey = ['contentVerifications'];
const verified = { '.tag': 'curation_type_verified' } as const;

type Answer = RouteResult<'nzqGetCurations'>;
type Pages = InfiniteData<Answer, unknown>;

/** Something that colleagues vouch for. */
export interface VerifiedContent {
  uuid: string;
  title: string;
  /** The app that the content comes from. */
  connectorName: string;
  /** Undefined until somebody vouches for the content. */
  curation?: CurationRecord | undefined;
}

/** What somebody at the company vouches for, the newest first. */
export function useContentVerifications() {
  const query = useInfiniteQuery({
    queryKey,
    queryFn: ({ pageParam }) =>
      getp('hvk-api').callApiV2('nzqGetCurations', {
        curation_type: verified,
        ...(pageParam && { cursor: pageParam }),
      }),
    initialPageParam: '',
    getNextPageParam: ({ cursor }) => cursor || undefined,
    retry: 1,
  });
  const rows = useMemo(() => query.data?.pages.flatMap(rowsOf), [query.data]);
  /** Changes the row in the list. An undefined `curation` takes the row away. */
  const updateSavedVerification = useCallback(
    (uuid: string, curation: CurationRecord | undefined) =>
      void queryClient.setQueryData<Pages>(queryKey, (data) => {
        if (!data) return data;
        const pages = data.pages.map((page) => ({
          ...page,
          results: page.results?.map((entry) =>
            entry.query_result?.uuid === uuid ? { ...entry, curation } : entry,
          ),
        }));
        return { ...data, pages } as Pages;
      }),
    [],
  );
  return { ...query, rows, updateSavedVerification };
}

function rowsOf({ results = [] }: Answer): VerifiedContent[] {
  return results.flatMap(({ query_result: result, curation }) => {
    if (!result?.uuid || !curation) return [];
    const { uuid, title = '', connector_info } = result;
    return { uuid, title, connectorName: connector_info?.connector_name ?? '', curation };
  });
}

/** Answers the verification as it is now, also of a new one. Fails when the cloud doesn't take it. */
export async function saveVerification(
  { uuid, curation }: Pick<VerifiedContent, 'uuid' | 'curation'>,
  exactQueries: readonly string[],
): Promise<CurationRecord | undefined> {
  const answer = await getp('hvk-api').callApiV2(
    curation ? 'nzqUpdateCuration' : 'nzqCreateCuration',
    {
      uuid,
      curation_type: verified,
      exact_queries: [...exactQueries],
    },
  );
  if (!answer.success) throw new Error('The verification was not saved');
  return answer.curation;
}

export async function removeVerification(uuid: string): Promise<void> {
  const answer = await getp('hvk-api').callApiV2('nzqDeleteCuration', {
    uuid,
    curation_type: verified,
  });
  if (!answer.success) throw new Error('The verification was not removed');
}
