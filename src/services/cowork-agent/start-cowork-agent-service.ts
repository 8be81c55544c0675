/*
 * Puts the cowork service together and offers it to other processes under one name. Calls about
 * the list and its entries go to `SessionList`, those about a running session straight to
 * `OpenSessions`; both work on the same set of open sessions. Folders, files and the rest come
 * from modules of their own.
 */
import { getp, provide } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { registerLogoutCallback } from '#services/logout/client.ts';
import { activityFetch } from './activity.ts';
import type { CoworkAgentService } from './contract.ts';
import { files } from './files.ts';
import { folders } from './folders.ts';
import { OpenSessions } from './open-sessions.ts';
import { restrictedApis } from './restricted-apis.ts';
import { SessionList } from './session-list.ts';
import { observeTurn } from './turn-observer.ts';
import { versionHistory } from './version-history.ts';

const log = tagged('cowork-agent');

export function startCoworkAgentService(): Readonly<CoworkAgentService> {
  const open = new OpenSessions();
  const list = new SessionList(open);
  // Sessions and titles belong to one user and must not outlast the logout.
  registerLogoutCallback('cowork-agent', () => list.clear());

  return provide(
    'cowork-agent',
    {
      sessionCreate: (options) => list.create(options),
      sessionEnsure: (id) => list.ensure(id),
      // Returns at once; the caller learns nothing of success or failure.
      sessionPreWarm: (id) => void prepareAgent(id),
      sessionGetAll: () => list.getAll(),
      sessionObserve: () => list.observe(),
      sessionOpenFolder: (id) => list.openFolder(id),
      sessionRemove: (id) => list.remove(id),
      sessionSendPrompt: (id, prompt, mode) => list.sendPrompt(id, prompt, mode),
      sessionClose: async (id) => open.close(id),

      // `get` throws when the session isn't open. Inside an async function this reaches the caller
      // as a rejected promise, as with the other calls.
      sessionInterruptTurn: async (id) => open.get(id).interruptTurn(),
      sessionRespondToServerRequest: async (id, requestId, result) =>
        open.get(id).respond(requestId, result),
      sessionObserveState: (id) => open.observe(id),
      sessionListSkills: async (id, forceReload) => open.get(id).listSkills(forceReload),
      sessionFuzzyFileSearch: async (id, query) => open.get(id).findFiles(query),
      sessionObserveTurnState: observeTurn,

      ...folders,
      ...files,
      ...restrictedApis,
      ...versionHistory,
      activityFetch,
    },
    { dependencies: ['hvk-api'] },
  );
}

/**
 * Only saves time later, so a failure is logged and not passed on.
 */
async function prepareAgent(sessionId: string): Promise<void> {
  try {
    await getp('hvk-api').callApiV2('codingAgentResumeSession', { session_id: sessionId });
  } catch (error) {
    // The agent then starts with the prompt.
    log.infoRemoteNoPii('Failed to prepare an agent', error);
  }
}
