import { filter, type Subscription } from 'rxjs';
import { get } from '#mesh/services.ts';
import { followStream } from '#runtime/follow-stream.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';

const logger = tagged('main/exit');

/**
 * Compares who signs in with who was here before. A sign-in that ended by itself keeps the user's
 * data, which must not be seen by anybody else: then `startAfresh` runs.
 */
export function followOwner(records: KvNamespace, startAfresh: () => Promise<void>): Subscription {
  return followStream(() => get('vesk-auth').listenForAccountIds())
    .pipe(filter((ids) => Boolean(ids?.account_id)))
    .subscribe(async (ids) => {
      try {
        const owner = await records.get('accountId');
        if (owner === ids?.account_id) return;
        await records.set('accountId', ids?.account_id);
        if (owner) await startAfresh();
      } catch (error) {
        logger.errorRemoteNoPii('The owner of the local data is unknown', error);
      }
    });
}
