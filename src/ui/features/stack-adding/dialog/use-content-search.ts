import { useEffect, useState } from 'react';
import { type Subscription, scan } from 'rxjs';
import type { ConnectionRecord } from '#api/records/connection.ts';
import type { SearchFilter } from '#api/search-filter.ts';
import { get, getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { FoundResult } from '#services/search/contract.ts';
import { messageTextOf } from '#typeahead/scoring/title-match.ts';
import type { ContentItem } from '../content/content-item.ts';
import { toWebLink } from '../links/web-link.ts';

const log = tagged('stack-adding');

/** Milliseconds without a key until the search begins. */
const pauseMs = 150;
/** More are no help: another word is. */
const mostResults = 50;

export interface ContentSearch {
  /** Results of the former query stay until the first new ones are there. */
  results: readonly ContentItem[];
  /** The query for which the results were found. */
  query: string;
  status: 'idle' | 'searching' | 'done' | 'failed';
}

const nothing: ContentSearch = { results: [], query: '', status: 'idle' };

/** Looks for a text in everything that the user has connected. An empty one finds nothing. */
export function useContentSearch(
  typed: string,
  filters: readonly SearchFilter[],
  isEnabled: boolean,
): ContentSearch {
  const query = typed.trim();
  const [search, setSearch] = useState(nothing);
  useEffect(() => {
    if (!query || !isEnabled) {
      setSearch(nothing);
      return;
    }
    setSearch((before) => ({ ...before, status: 'searching' }));
    let results: Subscription | undefined;
    const timer = setTimeout(async () => {
      const connections = await getConnections();
      if (isOver) return;
      results = get('search')
        .performSearch(query, connections, filters, {
          isLocalFilesEnabled: false,
          shouldSkipCache: true,
        })
        // What is shown keeps its place: later batches add to it.
        .pipe(scan((shown, batch) => withNewResults(shown, batch.results), noResults))
        .subscribe({
          next: (found) => setSearch({ results: found, query, status: 'searching' }),
          error(error: unknown) {
            log.errorRemoteNoPii('The search for things to add failed', error);
            setSearch((before) => ({
              ...(before.query === query ? before : nothing),
              query,
              status: 'failed',
            }));
          },
          complete: () =>
            setSearch((before) => ({
              results: before.query === query ? before.results : [],
              query,
              status: 'done',
            })),
        });
    }, pauseMs);
    let isOver = false;
    return () => {
      isOver = true;
      clearTimeout(timer);
      results?.unsubscribe();
    };
  }, [query, filters, isEnabled]);
  return search;
}

const noResults: readonly ContentItem[] = [];

function withNewResults(
  shown: readonly ContentItem[],
  found: readonly FoundResult[],
): readonly ContentItem[] {
  const known = new Set(shown.map(({ url }) => url));
  const fresh = found.flatMap((result): ContentItem[] => {
    // Stacks hold links: what only this machine has can't be one.
    const url = toWebLink(result.url ?? '');
    if (!url || known.has(result.url ?? '')) return [];
    known.add(result.url ?? '');
    const { uuid: id } = result;
    // Messages of one person would all be called after them.
    const title = messageTextOf(result) ?? result.title;
    return [{ id, title, url: result.url ?? url, origin: { type: 'result', result } }];
  });
  return fresh.length > 0 ? [...shown, ...fresh].slice(0, mostResults) : shown;
}

/** Without them the cloud is still searched. */
async function getConnections(): Promise<readonly ConnectionRecord[]> {
  try {
    return await getp('vesk-connectors').getConnections();
  } catch (error) {
    log.warnRemoteNoPii('The connected apps are unknown', error);
    return [];
  }
}
