/*
 * Connects the persistence of TanStack Query to the `query-cache` service and spares it needless
 * writes. Restoring or storing a snapshot remembers the update time of each query, and the next
 * snapshot is sent only if those times differ. What is sent first goes through JSON; if the
 * service still turns it down as non-serializable, the entries to blame are looked up and reported
 * once per set of names. All this state belongs to one persister, so two of them wouldn't know of
 * each other's writes.
 */
import type { DehydratedState } from '@tanstack/react-query';
import type { Persister } from '@tanstack/react-query-persist-client';
import { isSerializable } from '#mesh/serializable.ts';
import { getp } from '#mesh/services.ts';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { PersistedQueryClient } from '#services/query-cache/contract.ts';

const log = tagged('query-persister');

/** Lets a page keep its answers of the cloud beyond a restart. */
export function createQueryPersister(): Persister {
  const service = getp('query-cache');
  /** When each stored query had got its data, by its hash. */
  let stored = new Map<string, number>();
  const warnedOf = new Set<string>();
  let isPersisting = false;
  let isRemoving = false;
  let restoring: Promise<PersistedQueryClient | undefined> | undefined;

  const remember = ({ clientState }: PersistedQueryClient) => {
    // Replaced as a whole, so that queries which have left the cache are forgotten too.
    stored = new Map(
      clientState.queries.map(({ queryHash, state }) => [queryHash, state.dataUpdatedAt]),
    );
  };
  // Equal counts alone prove nothing: with `a` and `b` stored, `a` and `c` are two as well, but
  // `c` has no remembered time. Mutations aren't compared.
  const hasChanged = ({ queries }: DehydratedState) =>
    queries.length !== stored.size ||
    queries.some(
      ({ queryHash, state }) =>
        !stored.get(queryHash) || stored.get(queryHash) !== state.dataUpdatedAt,
    );
  const warn = (clientState: DehydratedState) => {
    const entries = findNonSerializableCacheEntries(clientState);
    const names = entries.join(', ') || '(unknown)';
    if (warnedOf.has(names)) return;
    warnedOf.add(names);
    log.warnLocal('Cached answers that cannot be stored:', names);
    const count = entries.length || 'an unknown number of';
    reportLogOnlyError(new Error(`Found non-serializable data in ${count} cached entries`));
  };

  return {
    /** A change that comes while it works waits for the next one. Never fails. */
    async persistClient(client) {
      // Skipping loses nothing for good, as each client carries the complete state and not just a
      // difference.
      if (isPersisting || !hasChanged(client.clientState)) return;
      isPersisting = true;
      try {
        await service.persistClient(toPlainData(client));
        // Only after the service has taken it. After a failure the old times stay, so the same
        // snapshot still counts as changed.
        remember(client);
      } catch (thrown) {
        const error = ensureErrorObject(thrown);
        if (error.message.includes('non-serializable data')) warn(client.clientState);
        else reportLogOnlyError(error, 'Failed to persist the query cache');
      } finally {
        isPersisting = false;
      }
    },

    restoreClient() {
      // Callers that come during a restore get the same promise, and its failure too. Once it
      // settles, the next call asks the service anew.
      restoring ??= service
        .restoreClient()
        .then((client) => {
          if (client) remember(client);
          return client;
        })
        .finally(() => {
          restoring = undefined;
        });
      return restoring;
    },

    async removeClient() {
      if (isRemoving) return;
      isRemoving = true;
      try {
        await service.removeClient();
        // Otherwise an unchanged cache would seem stored already and never be written again.
        stored.clear();
      } finally {
        isRemoving = false;
      }
    },
  };
}

/** Names of the entries that can't leave the page. */
export function findNonSerializableCacheEntries({ queries, mutations }: DehydratedState): string[] {
  const failedQueries = queries
    .filter((query) => !isSerializable(query))
    .map(({ queryKey, queryHash }) => safeJsonStringify(queryKey, `queryHash:${queryHash}`));
  // Mutations are searched only when all queries can be serialized.
  if (failedQueries.length > 0) return failedQueries;
  return mutations.flatMap((mutation, index) => {
    if (isSerializable(mutation)) return [];
    const { mutationKey } = mutation;
    if (!mutationKey) return ['mutation:(anonymous)'];
    const text = safeJsonStringify(mutationKey, '');
    return [text ? `mutation:${text}` : `mutation-index:${index}`];
  });
}

function safeJsonStringify(value: unknown, fallback: string): string {
  try {
    // `JSON.stringify` gives undefined for a bare function or undefined, and throws on cycles and
    // BigInts. Both end in the fallback.
    return JSON.stringify(value) ?? fallback;
  } catch {
    return fallback;
  }
}

/** Without functions and the like, which can't leave the page. */
function toPlainData(client: PersistedQueryClient): PersistedQueryClient {
  try {
    return JSON.parse(JSON.stringify(client));
  } catch {
    // Sent as it is, so that the failure arises in `persistClient`, where it is caught and
    // reported.
    return client;
  }
}
