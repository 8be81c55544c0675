import { concatMap, filter, type Subscription } from 'rxjs';
import { get } from '#mesh/services.ts';
import { followStream } from '#runtime/follow-stream.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';

const logger = tagged('main/exit');

export interface OwnerChange {
  /** Somebody has signed out in this run, and their data are still here. */
  isUserDataLeft(): boolean;
  /** They are not to be removed after all. */
  keepUserData(): Promise<void>;
  /** Removes all that belongs to the former user, or sees to it that the next start does. */
  clearUserData(): Promise<void>;
  restart(): Promise<void>;
}

/**
 * Compares who signs in with who was here before. After a sign-in that ended by itself the user may
 * come back to their data. Nobody else must see them: then the application starts afresh, without.
 */
export function followOwner(records: KvNamespace, change: OwnerChange): Subscription {
  let isRestarting = false;
  return followStream(() => get('vesk-auth').listenForAccountIds())
    .pipe(
      filter((ids) => Boolean(ids?.account_id)),
      concatMap(async (ids) => {
        try {
          const owner = await records.get('accountId');
          if (owner === ids?.account_id) {
            if (!isRestarting) await change.keepUserData();
            return;
          }
          const isForeign = owner !== undefined || change.isUserDataLeft();
          // Whoever is noted as the owner sees the data, so it has to be gone before.
          if (isForeign) await change.clearUserData();
          isRestarting = isForeign;
          await records.set('accountId', ids?.account_id);
          if (isForeign) await change.restart();
        } catch (error) {
          logger.errorRemoteNoPii('The owner of the local data is unknown', error);
        }
      }),
    )
    .subscribe();
}
