import { tagged } from '#runtime/logging/logger.ts';
import type { SessionManager } from './session-manager.ts';

export interface SessionAwareOptions {
  /** The event is only of interest within a session. */
  skipSessionCreation?: boolean;
  /** The event is a sign of life. */
  shouldExtendSession?: boolean;
  startReason?: string;
}

const log = tagged('session-aware-events');

/** The id of the session that an event belongs to. Without one the event isn't reported. */
export async function resolveSessionAwareId(
  manager: SessionManager,
  {
    skipSessionCreation = false,
    shouldExtendSession = false,
    startReason = 'new_session',
  }: SessionAwareOptions = {},
): Promise<string | undefined> {
  const id = manager.getSessionIdOrUndefined();
  if (id && !shouldExtendSession) return id;
  if (!id && skipSessionCreation) {
    log.infoRemoteNoPii(
      `Reporting session-aware event without ${manager.name} session (skipSessionCreation=true)`,
    );
    return undefined;
  }
  const session = await manager.extendOrCreateSession(id ? undefined : startReason);
  return session?.id;
}
