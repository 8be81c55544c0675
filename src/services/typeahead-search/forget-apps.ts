import { catchError, concatMap, EMPTY, from, merge, type Subscription } from 'rxjs';
import type { ConnectionRecord } from '#api/records/connection.ts';
import type { SearchFilter } from '#api/search-filter.ts';
import { get, getp } from '#mesh/services.ts';
import { followStream } from '#runtime/follow-stream.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { buildWharlConditions, isNotFromChatApp } from '#services/wharl/result-conditions.ts';
import type { TypeaheadCacheStore } from './cache/typeahead-cache-store.ts';
import { recentAnswers } from './sources/search-results.ts';

const log = tagged('typeahead/forget-apps');

/** What an app holds is found from this machine's memory only while the app is connected. */
export class AppsFollower {
  readonly #cache: TypeaheadCacheStore;
  #subscription: Subscription | undefined;

  constructor(cache: TypeaheadCacheStore) {
    this.#cache = cache;
  }

  start(): void {
    if (this.#subscription) return;
    const connectors = getp('vesk-connectors');
    this.#subscription = followStream(() =>
      // Only changes are announced, and the last one may have been before.
      merge(
        from(connectors.getConnections()).pipe(catchError(() => EMPTY)),
        get('vesk-connectors').listenForConnections(),
      ),
    )
      .pipe(concatMap((connections) => this.#compare(connections)))
      .subscribe({
        error: (error: unknown) => log.errorRemoteNoPii('Lost the connections', error),
      });
  }

  stop(): void {
    this.#subscription?.unsubscribe();
    this.#subscription = undefined;
  }

  async #compare(connections: readonly ConnectionRecord[]): Promise<void> {
    const types = connections.flatMap((one) => one.id_attributes?.connector?.type || []);
    const connectedApps = [...new Set(types)];
    // Also those that were disconnected elsewhere while nothing ran here.
    const known = this.#cache.metadata.connectedApps ?? [];
    const gone = known.filter((type) => !connectedApps.includes(type));
    try {
      if (gone.length > 0) await forgetApps(gone, this.#cache);
      await this.#cache.saveMetadata({ connectedApps });
    } catch (error) {
      // The next change tries again.
      log.errorRemoteNoPii('Disconnected apps may still be found on this machine', error);
    }
  }
}

async function forgetApps(types: readonly string[], cache: TypeaheadCacheStore): Promise<void> {
  recentAnswers.flush();
  const known = cache.all('omnibox-recommendations');
  const kept = known.filter(({ connectorInfo }) => {
    const type = connectorInfo?.connectorType;
    return typeof type !== 'object' || !types.includes(type['.tag']);
  });
  if (kept.length < known.length) await cache.replace('omnibox-recommendations', kept);
  const filters = types.map(
    (connectorId): SearchFilter => ({
      id: connectorId,
      type: 'connector',
      parameters: { connectorId },
    }),
  );
  // What was read from the chat app of this machine has a switch of its own.
  const condition = buildWharlConditions(filters, [isNotFromChatApp]);
  await getp('wharl').deleteFromWharl({ wharlSqlFilters: [condition] });
}
