import { isRecord } from '#mesh/is-record.ts';
import { provide } from '#mesh/services.ts';
import { compareValues } from '#runtime/compare-values.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import { registerLogoutCallback } from '#services/logout/client.ts';
import type { PersistedQueryClient, QueryCacheService } from './contract.ts';

type Query = PersistedQueryClient['clientState']['queries'][number];

/** Offers the answers of the cloud that pages want to find again after a restart. */
export function startQueryCacheService(store: KvNamespace): Readonly<QueryCacheService> {
  /** Milliseconds since the epoch. */
  let signedOutAt = 0;
  registerLogoutCallback('query-cache', async () => {
    signedOutAt = Date.now();
    await store.clear();
  });

  return provide(
    'query-cache',
    {
      async persistClient({ buster, timestamp, clientState }) {
        // Pages last a little longer than the sign-in and may still store what they have.
        const queries = clientState.queries.filter(
          ({ state }) => state.dataUpdatedAt > signedOutAt,
        );
        const byKey = queries.map((query) => [toKeyText(query.queryKey), query] as const);
        await store.set('queryCacheState', Object.fromEntries(byKey));
        await store.set('buster', buster);
        await store.set('timestamp', timestamp);
      },

      async restoreClient() {
        const stored = await store.getAll();
        if (!stored) return undefined;
        const { queryCacheState, buster, timestamp } = stored;
        return {
          buster: typeof buster === 'string' ? buster : '',
          timestamp: typeof timestamp === 'number' ? timestamp : 0,
          clientState: {
            mutations: [],
            queries: Object.values(toQueries(queryCacheState)).map(markAsPersistent),
          },
        };
      },

      removeClient: () => store.clear(),

      async getQuery(queryKey) {
        const queries = toQueries(await store.get('queryCacheState'));
        const text = toKeyText(queryKey);
        return Object.hasOwn(queries, text) ? queries[text] : undefined;
      },
    },
    { dependencies: [] },
  );
}

/** A text that is the same for keys whose objects have the same fields in another order. */
function toKeyText(queryKey: readonly unknown[]): string {
  return JSON.stringify(queryKey, (_name, part: unknown) =>
    isRecord(part) && !Array.isArray(part)
      ? Object.fromEntries(Object.entries(part).sort(([a], [b]) => compareValues(a, b)))
      : part,
  );
}

/** The stored queries. Only this service writes them. */
function toQueries(stored: unknown): Record<string, Query> {
  return (stored ?? {}) as Record<string, Query>;
}

/** Else they wouldn't be stored again before the page that fetched them is opened. */
function markAsPersistent(query: Query): Query {
  const { state } = query;
  const fetchMeta = Object.assign({}, state.fetchMeta, { persistent: true });
  return { ...query, state: { ...state, fetchMeta } };
}
