import { concatMap, filter, map, type Subscription } from 'rxjs';
import { get } from '#mesh/services.ts';
import { followStream } from '#runtime/follow-stream.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';

const logger = tagged('main/exit');

/** Where the small records keep the owner's account id. */
export const ownerNamespace = 'owner';
const ownerKey = 'accountId';

export interface OwnerChange {
  /** Somebody has signed out in this run, and their data are still here. */
  isUserDataLeft(): boolean;
  /** Takes back that the next start is to remove the data: their owner is here again. */
  keepUserData(): Promise<void>;
  /** Removes all that belongs to the former user, or sees to it that the next start does. */
  clearUserData(): Promise<void>;
  restart(): Promise<void>;
  /** Whoever has signed in has their own data here, or none yet. */
  settle(accountId: string): Promise<void>;
}

/** The account id of whoever was here last. */
export function readOwner(records: KvNamespace): Promise<unknown> {
  return records.get(ownerKey);
}

/**
 * Compares who signs in with who was here before. After a sign-in that ended by itself the user may
 * come back to their data. Nobody else must see them: then the application starts afresh, without.
 */
export function followOwner(records: KvNamespace, change: OwnerChange): Subscription {
  let isRestarting = false;
  return followStream(() => get('vesk-auth').listenForAccountIds())
    .pipe(
      map((ids) => ids?.account_id),
      filter((accountId) => Boolean(accountId)),
      concatMap(async (accountId = '') => {
        try {
          const owner = await readOwner(records);
          if (owner === accountId) {
            if (isRestarting) return;
            await change.keepUserData();
            await change.settle(accountId);
            return;
          }
          const isForeign = owner !== undefined || change.isUserDataLeft();
          // Whoever is noted as the owner sees the data, so it has to be gone before.
          if (isForeign) await change.clearUserData();
          isRestarting = isForeign;
          await records.set(ownerKey, accountId);
          await (isForeign ? change.restart() : change.settle(accountId));
        } catch (error) {
          logger.errorRemoteNoPii('The owner of the local data is unknown', error);
        }
      }),
    )
    .subscribe();
}
