import { isRecord } from '#mesh/is-record.ts';
import { provide } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import { createAssistActionsList } from '#services/assist-data/assist-actions-list.ts';
import {
  parseAssistCustomTemplate,
  parseComposeSession,
  parseComposeVoice,
} from '#services/assist-data/parse-assist-user-data.ts';
import { registerLogoutCallback } from '#services/logout/client.ts';
import { createAssistActionSettingsStore } from './assist-action-settings.ts';
import { createCloudRecords } from './cloud-records.ts';
import type { ComposeService, ComposeSession } from './contract.ts';
import { createDraftVersions } from './draft-versions.ts';
import { syncSessions } from './sync-sessions.ts';

const log = tagged('compose-service');

/** Of the stored sessions. Those of another version aren't read. */
const sessionsVersion = 1;

export interface ComposeNamespaces {
  sessions: KvNamespace;
  draftVersions: KvNamespace;
  voices: KvNamespace;
  templates: KvNamespace;
  actions: KvNamespace;
}

export function startComposeService(namespaces: ComposeNamespaces): Readonly<ComposeService> {
  const sessions = createCloudRecords('sessions', 'ComposeSession', parseComposeSession);
  const voices = createCloudRecords('voices', 'ComposeVoice', parseComposeVoice);
  const templates = createCloudRecords(
    'templates',
    'AssistCustomTemplate',
    parseAssistCustomTemplate,
  );
  const { tearDownAssistActions, ...actions } = createAssistActionsList(namespaces.actions);
  const settings = createAssistActionSettingsStore(namespaces.actions);

  const loadList = async <Item>(namespace: KvNamespace, key: string, name: string) => {
    const stored = await namespace.get(key);
    const list = (Array.isArray(stored) ? stored : []) as Item[];
    void log.infoRemoteNoPii(`loaded ${name}`, list.length);
    return list;
  };
  const saveList = async (
    namespace: KvNamespace,
    key: string,
    name: string,
    list: readonly unknown[],
  ) => {
    await namespace.set(key, list);
    void log.infoRemoteNoPii(`saved ${name}`, list.length);
  };

  const tearDown = async () => {
    await namespaces.sessions.clear();
    await namespaces.draftVersions.clear();
    await namespaces.voices.clear();
    await namespaces.templates.clear();
    tearDownAssistActions();
    await namespaces.actions.clear();
  };

  registerLogoutCallback('compose', async () => {
    void log.debug('Handling logout in compose service');
    await tearDown();
    void log.debug('Done handling logout in compose service');
  });

  return provide(
    'compose',
    {
      async loadComposeSessions() {
        const stored = await namespaces.sessions.get('sessions');
        const isKnown =
          isRecord(stored) && stored.version === sessionsVersion && Array.isArray(stored.rows);
        const rows = (isKnown ? stored.rows : []) as ComposeSession[];
        void log.infoRemoteNoPii('loaded ComposeSessions', rows.length);
        return rows;
      },
      async saveComposeSessions(rows) {
        await namespaces.sessions.set('sessions', { rows, version: sessionsVersion });
        void log.infoRemoteNoPii('saved ComposeSessions', rows.length);
      },
      loadComposeApiSessions: () => sessions.list('individual'),
      async saveComposeApiSession(session) {
        void log.infoRemoteNoPii('Saving session to API...', session.id);
        return sessions.save(session);
      },
      deleteComposeApiSession: sessions.delete,
      syncComposeSessions: (local, fetched) => syncSessions(local, fetched, sessions.save),
      ...createDraftVersions(namespaces.draftVersions),

      loadComposeVoices: () => loadList(namespaces.voices, 'voices', 'ComposeVoices'),
      saveComposeVoices: (list) => saveList(namespaces.voices, 'voices', 'ComposeVoices', list),
      loadComposeApiVoices: voices.listShared,
      saveComposeApiVoice: (voice) => voices.save(voice, voice.accessType ?? 'individual'),
      deleteComposeApiVoice: voices.delete,

      loadAssistTemplates: () =>
        loadList(namespaces.templates, 'templates', 'AssistCustomTemplates'),
      saveAssistTemplates: (list) =>
        saveList(namespaces.templates, 'templates', 'AssistCustomTemplates', list),
      loadAssistApiTemplates: templates.listShared,
      saveAssistApiTemplate: (template) =>
        templates.save(template, template.accessType ?? 'individual'),
      deleteAssistApiTemplate: templates.delete,

      ...actions,
      ...settings,
      tearDown,
    },
    { dependencies: ['hvk-api'] },
  );
}
