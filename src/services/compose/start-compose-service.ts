/*
 * Builds the compose service from four stores of synced records and the draft versions, and
 * provides it under the name 'compose'. The four stores go through the shared list `all`, so
 * getting ready, sending and clearing reach the same set. On logout the functions that `leftWork`
 * gave for the stores run first, and the stores are emptied only when those have finished.
 */
import { provide } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import { createAssistActionsList } from '#services/assist-data/assist-actions-list.ts';
import { registerLogoutCallback } from '#services/logout/client.ts';
import type { LeftWork } from '#services/logout/left-work.ts';
import { sendAfterStart } from '../after-start.ts';
import { createAssistActionSettingsStore } from './assist-action-settings.ts';
import { openComposeRecords } from './compose-records.ts';
import type { ComposeService } from './contract.ts';
import { createDraftVersions } from './draft-versions.ts';

const log = tagged('compose-service');

export interface ComposeNamespaces {
  sessions: KvNamespace;
  draftVersions: KvNamespace;
  voices: KvNamespace;
  templates: KvNamespace;
  actions: KvNamespace;
}

export function startComposeService(
  namespaces: ComposeNamespaces,
  leftWork: LeftWork,
): Readonly<ComposeService> {
  const { sessions, voices, templates } = openComposeRecords(namespaces);
  const actions = createAssistActionsList(namespaces.actions);
  const named = { sessions, voices, templates, actions: actions.records };
  const all = Object.values(named);
  // The keys of `named` are the names under which the stores are registered, so renaming one
  // changes that name too. Each registration gives a function that the logout callback calls with
  // its reason.
  const leave = Object.entries(named).map(([name, records]) => leftWork.register(name, records));
  const settings = createAssistActionSettingsStore(namespaces.actions);

  sendAfterStart(() => Promise.all(all.map(({ ready }) => ready())));

  // Clears one store after another and the draft versions last. A clear that fails ends the run,
  // and the caller gets its error.
  const tearDown = async () => {
    for (const each of all) await each.clear();
    await namespaces.draftVersions.clear();
  };

  registerLogoutCallback('compose', async (reason) => {
    log.debug('Handling logout in compose service');
    // Has to finish before the teardown, which empties the very stores that these functions were
    // registered with. If one rejects, nothing is cleared.
    await Promise.all(leave.map((keep) => keep(reason)));
    await tearDown();
    log.debug('Done handling logout in compose service');
  });

  return provide(
    'compose',
    {
      loadComposeSessions: sessions.getItems,
      composeSessionsObservable: sessions.observe,
      syncComposeSessions: sessions.look,
      saveComposeSession: sessions.put,
      deleteComposeSession: sessions.delete,

      loadComposeVoices: voices.getItems,
      composeVoicesObservable: voices.observe,
      syncComposeVoices: voices.look,
      saveComposeVoice: voices.save,
      deleteComposeVoice: voices.saveDeletion,

      loadAssistTemplates: templates.getItems,
      assistTemplatesObservable: templates.observe,
      syncAssistTemplates: templates.look,
      saveAssistTemplate: templates.save,
      deleteAssistTemplate: templates.saveDeletion,

      // Adds up the answers of the four stores: 1, 0, 2 and 0 give 3. If one store rejects, the
      // whole call does.
      async sendUnsent() {
        const counts = await Promise.all(all.map((each) => each.sendAll()));
        return counts.reduce((sum, count) => sum + count, 0);
      },
      ...createDraftVersions(namespaces.draftVersions),
      ...actions.methods,
      ...settings,
      tearDown,
    },
    { dependencies: ['hvk-api'] },
  );
}
