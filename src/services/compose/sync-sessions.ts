import { tagged } from '#runtime/logging/logger.ts';
import type { ComposeSession, SessionSync } from './contract.ts';

const log = tagged('compose-service');

/**
 * Brings this machine's sessions and the cloud's together: what was changed last wins on both sides.
 * Revisions alone don't tell, as a save doesn't raise the one that is kept here.
 */
export async function syncSessions(
  local: readonly ComposeSession[],
  fetched: readonly ComposeSession[],
  save: (session: ComposeSession) => Promise<ComposeSession>,
): Promise<SessionSync> {
  const updated: ComposeSession[] = [];
  const inCloud = new Map(fetched.map((session) => [session.id, session]));
  for (const session of local) {
    const theirs = inCloud.get(session.id);
    if (!theirs) {
      // One that the cloud had before may have been deleted elsewhere; nobody has said so.
      if (session.dataId) continue;
      updated.push(await save(session));
      void log.infoRemoteNoPii('Saved local session to API:', session.id);
    } else if ((session.lastUpdated ?? 0) > (theirs.lastUpdated ?? 0)) {
      updated.push(await save({ ...session, dataId: theirs.dataId }));
      void log.infoRemoteNoPii('Saved newer local session to API:', session.id);
    } else if ((theirs.rev ?? 0) > (session.rev ?? 0)) {
      updated.push(theirs);
      void log.infoRemoteNoPii('Updated session with newer version from API:', session.id);
    }
  }
  const here = new Set(local.map(({ id }) => id));
  for (const session of fetched) {
    if (here.has(session.id)) continue;
    updated.push(session);
    void log.infoRemoteNoPii('Added new session from API:', session.id);
  }
  return { updated, deletedIds: [] };
}
