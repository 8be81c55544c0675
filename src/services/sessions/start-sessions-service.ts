/*
 * Keeps one session id for each key in the store, together with those who hold it. The first owner
 * creates the id, later ones get the same, and the record goes when the last one leaves. All
 * access runs through one queue, and clearing the store is put into it before the service is
 * offered, so the first caller already waits behind it and doesn't get an id of an earlier run.
 */
import { isRecord } from '#mesh/is-record.ts';
import { provide } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import { SerialQueue } from '#runtime/storage/serial-queue.ts';
import type { SessionsService } from './contract.ts';

interface Session {
  id: string;
  /** Owners in the order in which they joined. */
  owners: readonly string[];
}

const log = tagged('service-sessions');

/** Offers session ids. None outlives a run of the application. */
export function startSessionsService(store: KvNamespace): Readonly<SessionsService> {
  const sessions = createSessionsService(store);
  // Nobody waits for this, so starting isn't delayed; a failure is logged and the service is
  // offered all the same.
  sessions
    .clearSessionIds()
    .catch((error: unknown) =>
      log.errorRemoteNoPii('Failed to clear sessions on service instantiation:', error),
    );
  return provide('sessions', sessions, { dependencies: [] });
}

function createSessionsService(store: KvNamespace): SessionsService {
  // Each call reads and then writes: another one between them would be forgotten.
  const queue = new SerialQueue();
  const read = async (key: string) => {
    const session = await store.get(key);
    // A record of another shape counts as missing: joining replaces it with a new session, and
    // deleting only logs an error.
    return isSession(session) ? session : undefined;
  };

  return {
    createOrGetSessionId: (key, owner) =>
      queue.add(async () => {
        const session = await read(key);
        if (session) {
          // An owner who joins again keeps the first place and is held once, so a single deletion
          // releases the session however often that owner has joined.
          const owners = [...new Set([...session.owners, owner])];
          await store.set(key, { ...session, owners });
          log.debugLocal('Using existing session id -', key, session.id);
          return session.id;
        }
        const id = crypto.randomUUID();
        await store.set(key, { id, owners: [owner] } satisfies Session);
        log.debugLocal('Created new session id -', key, id);
        return id;
      }),

    deleteSessionId: (key, owner) =>
      queue.add(async () => {
        const session = await read(key);
        if (!session) {
          log.errorRemoteNoPii('Deleting session that does not exist', key);
          return;
        }
        const owners = session.owners.filter((other) => other !== owner);
        // Somebody who isn't an owner changes nothing here: the list stays as it was and the
        // session lives on.
        if (owners.length > 0) {
          await store.set(key, { ...session, owners });
          log.debugLocal('Removed owner from session -', key, session.id);
        } else {
          await store.delete(key);
          log.debugLocal('Deleted session -', key, session.id);
        }
      }),

    clearSessionIds: () => queue.add(() => store.clear()),
  };
}

function isSession(value: unknown): value is Session {
  return isRecord(value) && typeof value.id === 'string' && Array.isArray(value.owners);
}
