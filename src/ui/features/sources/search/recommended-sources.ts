import { map } from 'rxjs';
import type { ChatSource } from '#chat-model/chat-source.ts';
import { get } from '#mesh/services.ts';
import { Mode } from '#typeahead/model.ts';
import { followedBy } from '#ui/page/followed.ts';

/** What the user is likely to want, by what is typed. It is kept on this machine, so it is there at once. */
export const recommendedSourcesAtom = followedBy((query: string) =>
  get('typeahead-search')
    .search(query, Mode.Find, [], {
      tashenActionSurface: 'sources_search',
      isRecentQueriesEnabled: false,
    })
    .pipe(
      map(({ results }) =>
        results.flatMap((row): ChatSource[] => {
          if (row.type !== 'recommendation') return [];
          const { url, previewUrl, ...document } = row.result;
          const recommendation = {
            ...document,
            url: url ?? '',
            previewUrl: previewUrl ?? undefined,
          };
          return [{ type: 'recommendation', recommendation }];
        }),
      ),
    ),
);
