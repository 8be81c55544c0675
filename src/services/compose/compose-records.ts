import { isRecord } from '#mesh/is-record.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import {
  parseAssistCustomTemplate,
  parseComposeSession,
  parseComposeVoice,
} from '#services/assist-data/parse-assist-user-data.ts';
import type { AssistRecord } from '#services/assist-data/records.ts';
import { isKept, SyncedRecords } from '#services/assist-data/synced-records.ts';
import { createCloudRecords } from './cloud-records.ts';
import type { AssistCustomTemplate, ComposeSession, ComposeVoice } from './contract.ts';
import { createPresetRules } from './preset-rules.ts';
import { createSessionRules } from './session-rules.ts';

interface ComposeRecords {
  sessions: SyncedRecords<ComposeSession>;
  /** Tones. */
  voices: SyncedRecords<ComposeVoice>;
  templates: SyncedRecords<AssistCustomTemplate>;
}

/** Sessions, tones and templates, each kind with its way to the cloud. */
export function openComposeRecords(
  namespaces: Record<keyof ComposeRecords, KvNamespace>,
): ComposeRecords {
  const access = ['team', 'individual'] as const;
  return {
    sessions: new SyncedRecords<ComposeSession>({
      namespace: namespaces.sessions,
      cloud: createCloudRecords({
        type: 'sessions',
        name: 'ComposeSession',
        parse: parseComposeSession,
        access: ['individual'],
      }),
      rules: createSessionRules(),
      former: formerList<ComposeSession>(namespaces.sessions, 'sessions'),
    }),
    voices: new SyncedRecords<ComposeVoice>({
      namespace: namespaces.voices,
      cloud: createCloudRecords({
        type: 'voices',
        name: 'ComposeVoice',
        parse: parseComposeVoice,
        access,
        getAccess: ({ accessType = 'individual' }) => accessType,
      }),
      rules: createPresetRules(),
      former: formerList<ComposeVoice>(namespaces.voices, 'voices'),
    }),
    templates: new SyncedRecords<AssistCustomTemplate>({
      namespace: namespaces.templates,
      cloud: createCloudRecords({
        type: 'templates',
        name: 'AssistCustomTemplate',
        parse: parseAssistCustomTemplate,
        access,
        getAccess: ({ accessType = 'individual' }) => accessType,
      }),
      rules: createPresetRules(),
      former: formerList<AssistCustomTemplate>(namespaces.templates, 'templates'),
    }),
  };
}

/** Older versions kept all records of a kind as one list, and didn't note which of them the cloud had. */
function formerList<Item extends AssistRecord>(namespace: KvNamespace, key: string) {
  return {
    async load() {
      const stored = await namespace.get(key);
      const list: unknown = isRecord(stored) && 'rows' in stored ? stored.rows : stored;
      const items: unknown[] = Array.isArray(list) ? list : [];
      return items.map((item): unknown => ({ item, isUnsent: true })).filter(isKept<Item>);
    },
    clear: () => namespace.delete(key),
  };
}
