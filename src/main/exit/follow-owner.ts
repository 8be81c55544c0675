import { concatMap, map, type Subscription } from 'rxjs';
import { t } from '#i18n/i18n.ts';
import { get } from '#mesh/services.ts';
import { ensureErrorObject, reportNonFatalError } from '#runtime/errors/report.ts';
import { followStream } from '#runtime/follow-stream.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';

const logger = tagged('main/exit');

/** Where the small records keep the owner's account id. */
export const ownerNamespace = 'owner';
const ownerKey = 'accountId';

export interface OwnerChange {
  /** Somebody has signed out, and their data are still here. */
  isUserDataLeft(): boolean;
  /** Takes back that the next start is to remove the data: their owner is here again. */
  keepUserData(): Promise<void>;
  /** Has the next start remove all that belongs to the former user. */
  clearUserData(): Promise<void>;
  restart(): Promise<void>;
  /** Signs out whoever has signed in among the data of somebody else. */
  signOut(): Promise<void>;
  /** Whoever has signed in has their own data here, or none yet. */
  settle(accountId: string): Promise<void>;
}

/** The account id of whoever was here last. */
export function readOwner(records: KvNamespace): Promise<unknown> {
  return records.get(ownerKey);
}

/**
 * Compares who signs in with who was here before. After a sign-in that ended by itself the user may
 * come back to their data. Nobody else must see them: then the application starts afresh, without. Where
 * they can't be removed, the others are signed out again.
 */
export function followOwner(records: KvNamespace, change: OwnerChange): Subscription {
  let isRestarting = false;
  // This start should have removed them. Another one would fail as well, and the next one after it.
  let isStuck = change.isUserDataLeft();

  const startAfresh = async () => {
    try {
      if (isStuck) throw new Error('This start could not remove the data of the former user');
      await change.clearUserData();
      isRestarting = true;
      await change.restart();
    } catch (error) {
      isRestarting = false;
      await change.signOut();
      reportNonFatalError(ensureErrorObject(error), t('login_failed_message'));
    }
  };

  return followStream(() => get('vesk-auth').listenForAccountIds())
    .pipe(
      map((ids) => ids?.account_id),
      concatMap(async (accountId) => {
        // Whoever signs in by hand may have made room by then.
        if (!accountId) isStuck = false;
        if (!accountId || isRestarting) return;
        try {
          const owner = await readOwner(records);
          const isOwner = owner === accountId;
          if (!isOwner && (owner !== undefined || change.isUserDataLeft())) {
            await startAfresh();
            return;
          }
          await (isOwner ? change.keepUserData() : records.set(ownerKey, accountId));
          await change.settle(accountId);
        } catch (error) {
          logger.errorRemoteNoPii('The owner of the local data is unknown', error);
        }
      }),
    )
    .subscribe();
}
