import { useQuery } from '@tanstack/react-query';
import { useEffect, useMemo } from 'react';
import { tagged } from '#runtime/logging/logger.ts';
import type { TypeaheadConfig } from '#typeahead/model.ts';
import { cloudQuery } from '#ui/page/queries/cloud-query.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';

/** Where new accounts get their examples, below the folder of the user. */
const demoFolder = 'Vesk demo';

const log = tagged('Omnibox');

/** Examples that came with the account: they aren't offered among the user's own things. */
export function useDemoContentIds(): TypeaheadConfig['demoContent'] {
  const name = useAccount()?.name?.display_name;
  const { data, error } = useQuery({
    ...cloudQuery('nzqSearch', {
      query_text: '',
      filter_tree: {
        filter_v2: {
          '.tag': 'terms_filter',
          field: { '.tag': 'terms_filter_field_fully_qualified_folder_path' },
          values: [`/${name}/${demoFolder}`],
        },
      },
    }),
    enabled: Boolean(name),
    retry: false,
    staleTime: Number.POSITIVE_INFINITY,
  });
  useEffect(() => {
    if (error) log.errorRemoteNoPii('Failed to fetch demo content UUIDs', error);
  }, [error]);
  const content = useMemo(
    () =>
      // The answer comes from outside, and an omnibox must not fail for it.
      (Array.isArray(data?.results) ? data.results : []).flatMap((entry) => {
        const found = entry?.query_result;
        if (found?.['.tag'] !== 'search_result') return [];
        const { uuid = '', url = '' } = found;
        return uuid || url ? { uuid, url } : [];
      }),
    [data],
  );
  useEffect(() => {
    if (content.length > 0) log.debug(`Found ${content.length} demo content items`);
  }, [content]);
  return content;
}
