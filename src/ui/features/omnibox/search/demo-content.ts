import { useQuery } from '@tanstack/react-query';
import { useMemo } from 'react';
import type { TypeaheadConfig } from '#typeahead/model.ts';
import { cloudQuery } from '#ui/page/queries/cloud-query.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';

/** Where new accounts get their examples, below the folder of the user. */
const demoFolder = 'Vesk demo';

/** Examples that came with the account: they aren't offered among the user's own things. */
export function useDemoContent(): TypeaheadConfig['demoContent'] {
  const name = useAccount()?.name?.display_name;
  const { data } = useQuery({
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
  return useMemo(
    () =>
      data?.results?.flatMap(({ query_result: found }) => {
        if (found?.['.tag'] !== 'search_result') return [];
        const { uuid = '', url = '' } = found;
        return uuid || url ? { uuid, url } : [];
      }),
    [data],
  );
}
