import MiniSearch, { type SearchResult as Hit, type Options } from 'minisearch';
import type { ConnectorRecord } from '#api/records/connection.ts';
import type { SearchFilter } from '#api/search-filter.ts';
import type { SearchResult } from '#api/search-result.ts';
import { get, getp } from '#mesh/services.ts';
import { followStream } from '#runtime/follow-stream.ts';
import { tagged } from '#runtime/logging/logger.ts';
import {
  listConnectorsByType,
  toPageResult,
} from '#services/browser-data/history/history-results.ts';
import { isIngestibleBrowserUrl } from '#services/browser-data/history/ingestible-page.ts';
import { textForIndex } from '#typeahead/matching/folded-text.ts';
import { tokenizeForMatch } from '#typeahead/matching/fuzzy-words.ts';
import { browserHistoryConnectorId } from '#typeahead/search-filters/filter-options.ts';
import type { LocalIndexDocument, LocalIndexSearchOptions } from './contract.ts';
import { highlight } from './highlight.ts';
import { thinOutSameSite } from './same-site-results.ts';

export interface LocalSearchIndex {
  /** Gives the best results first. */
  search(query: string, options: LocalIndexSearchOptions): SearchResult[];
  /** Adds documents, each in place of the one with its id. */
  addDocumentsBatch(documents: readonly LocalIndexDocument[]): Promise<void>;
  clearIndex(): Promise<void>;
}

export interface LocalSearchIndexOptions {
  /** What `updateIndexCache` was given last. */
  cachedIndex: string | undefined;
  updateIndexCache(text: string): Promise<void>;
}

const expiryMs = 90 * 86_400_000;

const miniSearchOptions: Options<LocalIndexDocument> = {
  fields: ['title', 'content'],
  storeFields: ['id', 'url', 'title', 'content', 'lastUpdated', 'connectorName'],
  tokenize: (text) => tokenizeForMatch(textForIndex(text)),
};

const log = tagged('local-search');

/** Visited pages by the words of their titles, all in memory. */
export async function createLocalSearchIndex({
  cachedIndex,
  updateIndexCache,
}: LocalSearchIndexOptions): Promise<LocalSearchIndex> {
  const index = loadIndex(cachedIndex);
  const store = () => updateIndexCache(JSON.stringify(index));
  if (index.documentCount > 0) {
    const oldest = Date.now() - expiryMs;
    const all = index.search(MiniSearch.wildcard);
    index.discardAll(all.filter((hit) => hit.lastUpdated < oldest).map(({ id }) => id));
    await store();
  }
  const apps = followApps();

  return {
    search(query, { filters = [], prefixSearch = false, skipHighlights = false }) {
      const isInRange = toDateTest(filters);
      if (!isInRange) return [];
      const hits = index.search(query.trim() || MiniSearch.wildcard, {
        fuzzy: 0.2,
        prefix: prefixSearch,
        filter: ({ lastUpdated }) => isInRange(lastUpdated),
      });
      const results = hits
        // What may be found can have changed since the page was stored.
        .filter(({ url, title }) => isIngestibleBrowserUrl(url, title, true))
        // Connected apps are searched themselves.
        .filter(({ connectorName }) => !apps.connectedTypes.has(connectorName))
        .map((hit) => toResult(hit, apps.connectors, skipHighlights));
      return thinOutSameSite(results);
    },
    async addDocumentsBatch(documents) {
      for (const document of documents) {
        if (index.has(document.id)) index.replace(document);
        else index.add(document);
      }
      await store();
    },
    async clearIndex() {
      index.removeAll();
      await store();
    },
  };
}

function loadIndex(text: string | undefined): MiniSearch<LocalIndexDocument> {
  try {
    if (text) return MiniSearch.loadJSON(text, miniSearchOptions);
  } catch (error) {
    log.errorRemoteNoPii('The stored index of visited pages can’t be read', error);
  }
  return new MiniSearch(miniSearchOptions);
}

/** What is known of the user's apps. Nobody waits for it. */
function followApps() {
  const apps = {
    connectors: new Map<string, ConnectorRecord>() as ReadonlyMap<string, ConnectorRecord>,
    connectedTypes: new Set<string | undefined>(),
  };
  const connections = getp('vesk-connectors');
  const setConnections = (list: Awaited<ReturnType<typeof connections.getConnections>>) => {
    const types = list.map(({ id_attributes }) => id_attributes?.connector?.type);
    apps.connectedTypes = new Set(types.filter(Boolean));
  };
  void listConnectorsByType().then((connectors) => {
    apps.connectors = connectors;
  });
  connections
    .getCachedOrListConnections()
    .then(setConnections)
    .catch((error: unknown) => log.errorRemoteNoPii('Failed to fetch connections', error));
  followStream(() => get('vesk-connectors').listenForConnections()).subscribe({
    next: setConnections,
    error: (error: unknown) => log.errorRemoteNoPii('Connections are no longer followed', error),
  });
  return apps;
}

/** Undefined when there is a filter that visited pages can't be narrowed by. */
function toDateTest(
  filters: readonly SearchFilter[],
): ((lastUpdated: number) => boolean) | undefined {
  const ranges: [start: number, end: number][] = [];
  const apps = filters.filter(({ type }) => type === 'connector');
  if (apps.length > 0 && !apps.some(({ id }) => id === browserHistoryConnectorId)) return undefined;
  for (const { type, parameters } of filters) {
    if (type === 'connector') continue;
    if (type !== 'lastUpdated') return undefined;
    const { start, end } = parameters;
    ranges.push([
      start === undefined ? 0 : new Date(start).getTime(),
      end === undefined ? Number.POSITIVE_INFINITY : new Date(end).getTime(),
    ]);
  }
  return (time) => ranges.every(([start, end]) => time >= start && time <= end);
}

function toResult(
  hit: Hit,
  connectors: ReadonlyMap<string, ConnectorRecord>,
  skipHighlights: boolean,
): SearchResult {
  const { id, url, title, content, lastUpdated, connectorName } = hit;
  const connector = connectors.get(connectorName);
  const connectorId = connector?.id_attrs?.id ?? '';
  const page = toPageResult({ url, title, visitedAt: lastUpdated, connectorId }, connector);
  const text = skipHighlights ? '' : highlight(content, hit.terms);
  return {
    ...page,
    uuid: id,
    highlights: { body: { text: [text] } },
    summarizable: { '.tag': content ? 'yes_summarizable' : 'not_summarizable' },
  };
}
