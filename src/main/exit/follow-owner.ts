import { concatMap, filter, type Subscription } from 'rxjs';
import { get } from '#mesh/services.ts';
import { followStream } from '#runtime/follow-stream.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';

const logger = tagged('main/exit');

export interface OwnerChange {
  /** Removes all that belongs to the former user, or sees to it that the next start does. */
  clearUserData(): Promise<void>;
  restart(): Promise<void>;
}

/**
 * Compares who signs in with who was here before. A sign-in that ended by itself keeps the user's
 * data, which must not be seen by anybody else: then the application starts afresh.
 */
export function followOwner(records: KvNamespace, change: OwnerChange): Subscription {
  return followStream(() => get('vesk-auth').listenForAccountIds())
    .pipe(
      filter((ids) => Boolean(ids?.account_id)),
      concatMap(async (ids) => {
        try {
          const owner = await records.get('accountId');
          if (owner === ids?.account_id) return;
          // Whoever is noted as the owner sees the data, so it has to be gone before.
          if (owner) await change.clearUserData();
          await records.set('accountId', ids?.account_id);
          if (owner) await change.restart();
        } catch (error) {
          logger.errorRemoteNoPii('The owner of the local data is unknown', error);
        }
      }),
    )
    .subscribe();
}
