import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { SerialQueue } from '#runtime/storage/serial-queue.ts';

/** A stretch of time in which events belong together, such as one search. */
export interface AnalyticsSession {
  type: string;
  id: string;
  /** Milliseconds since the epoch. */
  startTime: number;
  /** Null while the session lasts. */
  endTime: number | null;
  timeoutId?: ReturnType<typeof setTimeout> | undefined;
  startReason?: string | undefined;
  endReason?: string | undefined;
  /** May hold what the user wrote: never log them. */
  properties: Record<string, unknown>;
}

export interface SessionOptions {
  /** Milliseconds without a sign of life after which it ends, for `timeoutEndReason`. */
  timeout?: number;
  timeoutEndReason?: string;
}

/** Nobody waits for what the hook does. */
export type SessionHook = (session: AnalyticsSession) => void | Promise<void>;

export type SessionManager = ReturnType<typeof createSessionManager>;

/** Ids that the next sessions of a type get in place of random ones. */
export const sessionIdOverrides = new Map<string, string>();

const log = tagged('session-manager');

/**
 * Looks after the one session of a type that there can be at a time. With a persistence key all pages
 * that use the same key share its id.
 */
export function createSessionManager(
  type: string,
  { timeout, timeoutEndReason }: SessionOptions = {},
  persistenceKey?: string,
) {
  if (timeout && !timeoutEndReason) {
    throw new Error('When timeout is provided, timeoutEndReason must be provided');
  }
  if (timeoutEndReason && !timeout) {
    throw new Error('When timeoutEndReason is provided, timeout must be provided');
  }
  const owner = crypto.randomUUID();
  /** Sessions begin and end one after the other. Only the functions of `inOrder` may run in it. */
  const lock = new SerialQueue();
  let current: AnalyticsSession | null = null;
  const hooks: { create?: SessionHook; extendOrCreate?: SessionHook; end?: SessionHook } = {};

  const running = () => (current?.endTime === null ? current : null);

  const extendSession = (): void => {
    const session = running();
    if (!session || !timeout) return;
    clearTimeout(session.timeoutId);
    session.timeoutId = setTimeout(() => {
      endSession(timeoutEndReason).catch(logFailure);
    }, timeout);
  };

  const inOrder = {
    async create(
      startReason?: string,
      startTime = Date.now(),
      properties: Record<string, unknown> = {},
    ): Promise<AnalyticsSession> {
      const present = running();
      if (present) {
        log.infoLocal('Session already exists, returning existing session', type);
        return present;
      }
      const id = persistenceKey
        ? await getp('sessions').createOrGetSessionId(persistenceKey, owner)
        : (sessionIdOverrides.get(type) ?? crypto.randomUUID());
      const session = { type, id, startTime, endTime: null, startReason, properties };
      log.infoRemoteNoPii(
        `Creating session '${type}' with start reason '${startReason}'. ID: ${id}`,
      );
      current = session;
      extendSession();
      callHook(hooks.create, session);
      return session;
    },

    async end(endReason?: string, endTime = Date.now()): Promise<void> {
      const session = running();
      log.infoRemoteNoPii(
        `Ending session '${type}' with reason '${endReason}'. ID: ${session?.id}`,
      );
      if (!session) {
        log.warnRemoteNoPii(
          `attempting to end session '${type}' but session does not exist or already ended`,
        );
        return;
      }
      Object.assign(session, { endTime, endReason });
      clearTimeout(session.timeoutId);
      // Still the current one, so that what the hook reports belongs to it.
      callHook(hooks.end, session);
      try {
        if (persistenceKey) await getp('sessions').deleteSessionId(persistenceKey, owner);
      } finally {
        log.infoRemoteNoPii('Nulling out session', { type, id: session.id });
        current = null;
      }
    },
  };

  function endSession(endReason?: string, endTime?: number): Promise<void> {
    return lock.add(() => inOrder.end(endReason, endTime));
  }

  return {
    name: type,
    getSession: () => current,
    getSessionIdOrUndefined: () => current?.id,
    /** Gives the session that runs, if any. */
    createSession(startReason?: string, startTime?: number, properties?: Record<string, unknown>) {
      return lock.add(() => inOrder.create(startReason, startTime, properties));
    },
    extendSession,
    /** A sign of life. The arguments are for a new session only. */
    async extendOrCreateSession(
      startReason?: string,
      startTime?: number,
      properties?: Record<string, unknown>,
    ): Promise<AnalyticsSession | null> {
      try {
        const session = running();
        if (session) {
          extendSession();
          session.endReason = undefined;
        } else {
          await lock.add(() => inOrder.create(startReason, startTime, properties));
        }
      } finally {
        if (current) callHook(hooks.extendOrCreate, current);
      }
      return current;
    },
    endSession,
    /** A new session in place of the present one, begun for the same reason. */
    recreateSession(endReason = 'recreate_session'): Promise<AnalyticsSession> {
      return lock.add(async () => {
        const former = current;
        await inOrder.end(endReason);
        return inOrder.create(former?.startReason, undefined, { ...former?.properties });
      });
    },
    updateProperties(properties: Record<string, unknown>): void {
      if (current) Object.assign(current.properties, properties);
    },
    setCreateSessionCallback(hook: SessionHook): void {
      hooks.create = hook;
    },
    setExtendOrCreateSessionCallback(hook: SessionHook): void {
      hooks.extendOrCreate = hook;
    },
    setEndSessionCallback(hook: SessionHook): void {
      hooks.end = hook;
    },
  };
}

async function callHook(hook: SessionHook | undefined, session: AnalyticsSession): Promise<void> {
  try {
    await hook?.(session);
  } catch (error) {
    logFailure(error);
  }
}

function logFailure(error: unknown): void {
  log.errorRemoteNoPii('A session could not be told of', error);
}
