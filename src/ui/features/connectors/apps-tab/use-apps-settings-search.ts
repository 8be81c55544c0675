/*
 * Finds apps by their keywords and reports a query once typing pauses. The items go into a map by
 * id, the MiniSearch index is built from that map, and its hits are looked up there again. Beside
 * it a search session keeps an id in a ref, so changing the id renders nothing. The id ends after
 * 30 seconds without a focus, a blur or a reported query.
 */
import MiniSearch from 'minisearch';
import { useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';

/** Milliseconds of quiet after which a query counts… */
const quietMs = 300;
/** … and after which the next search is another one. */
const sessionMs = 30_000;

export interface SearchableItem {
  id: string;
  keywords: readonly string[];
}

export interface SearchedItem<Item> {
  item: Item;
  /** How well the item fits. 0 without a query. */
  score: number;
  keywords: string;
}

/** Searches the apps of the settings, and tells what was looked for. */
export function useAppsSettingsSearch<Item extends SearchableItem>(items: readonly Item[]) {
  const [searchQuery, setSearchQuery] = useState('');
  const session = useSearchSession(searchQuery);
  // Of two items with the same id the later one wins. MiniSearch throws when it is given an id
  // twice, and the map rules that out.
  const texts = useMemo(
    () => new Map(items.map((item) => [item.id, { item, keywords: item.keywords.join(' ') }])),
    [items],
  );
  const index = useMemo(() => {
    // Fuzziness is a share of the term's length: with 0.2 a term of five letters may differ by one
    // edit. A prefix is enough, too.
    const created = new MiniSearch<{ id: string; keywords: string }>({
      fields: ['keywords'],
      searchOptions: { fuzzy: 0.2, prefix: true },
    });
    created.addAll([...texts].map(([id, { keywords }]) => ({ id, keywords })));
    return created;
  }, [texts]);
  const results = useMemo((): SearchedItem<Item>[] => {
    // MiniSearch finds nothing for a blank query, so the whole list is given here, in its own
    // order.
    if (!searchQuery.trim()) {
      return items.map((item) => ({ item, score: 0, keywords: item.keywords.join(' ') }));
    }
    return index.search(searchQuery).flatMap(({ id, score }) => {
      const found = texts.get(id);
      return found ? [{ ...found, score }] : [];
    });
  }, [items, texts, index, searchQuery]);
  return { ...session, searchQuery, setSearchQuery, results: { results } };
}

/** What belongs to one search has one id. */
function useSearchSession(query: string) {
  const { reportQepEvent } = useAnalytics();
  const id = useRef<string>(undefined);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const keepAlive = useCallback(() => {
    clearTimeout(timer.current);
    timer.current = setTimeout(() => {
      id.current = undefined;
    }, sessionMs);
  }, []);
  const begin = useCallback(() => {
    // An id that is still alive is kept, so focusing and then typing count as one search.
    id.current ??= crypto.randomUUID();
    keepAlive();
    return id.current;
  }, [keepAlive]);
  useEffect(() => () => clearTimeout(timer.current), []);
  useEffect(() => {
    if (!query.trim()) return;
    // Each change of the query cancels the wait before it: "a", "as", "asa" typed quickly report
    // only "asa".
    const wait = setTimeout(() => {
      const properties = { queryString: query, searchSessionId: begin() };
      const event = { class: 'vesk', action: 'search', object: 'apps_settings', properties };
      reportQepEvent(event);
    }, quietMs);
    return () => clearTimeout(wait);
  }, [query, begin, reportQepEvent]);
  return {
    getSearchSessionId: () => id.current,
    onSearchInputFocus: () => void begin(),
    onSearchInputBlur: keepAlive,
  };
}
