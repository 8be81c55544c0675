/*
 * Opens three stores of records, for sessions, tones and templates, and gives each its namespace,
 * its way to the cloud, the rules by which two states of a record meet, and the list that former
 * versions left. Tones and templates are wrapped on both sides: `withoutMaterial` strips what a
 * team gets, and `keepMaterial` puts it back when the stripped copy returns, so one needs the
 * other. `keepMaterial` has to stay outermost, or `joinFields` would take the emptied sources for
 * a change made elsewhere. Sessions go to the cloud whole.
 */
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import { createCloudRecords } from '#services/assist-data/cloud-records.ts';
import { createFormerList } from '#services/assist-data/former-list.ts';
import { createLastSaveRules } from '#services/assist-data/last-save-rules.ts';
import {
  parseAssistCustomTemplate,
  parseComposeSession,
  parseComposeVoice,
} from '#services/assist-data/parse-assist-user-data.ts';
import { SyncedRecords } from '#services/assist-data/synced-records.ts';
import type { AssistCustomTemplate, ComposeSession, ComposeVoice } from './contract.ts';
import { joinFields } from './join-fields.ts';
import { keepMaterial, withoutMaterial } from './private-material.ts';
import { createSessionRules } from './session-rules.ts';

/**
 * The keys also name the namespaces that a caller must hand in.
 */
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
  // `as const` keeps the two literal types; without it the array would widen to `string[]`.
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
      former: createFormerList<ComposeSession>(namespaces.sessions, 'sessions'),
    }),
    voices: new SyncedRecords<ComposeVoice>({
      namespace: namespaces.voices,
      cloud: withoutMaterial(
        createCloudRecords({
          type: 'voices',
          name: 'ComposeVoice',
          parse: parseComposeVoice,
          access,
          // A tone without `accessType` is saved as the user's own, so nothing is shared by
          // omission.
          getAccess: ({ accessType = 'individual' }) => accessType,
        }),
      ),
      rules: keepMaterial(joinFields(createLastSaveRules())),
      former: createFormerList<ComposeVoice>(namespaces.voices, 'voices'),
    }),
    templates: new SyncedRecords<AssistCustomTemplate>({
      namespace: namespaces.templates,
      cloud: withoutMaterial(
        createCloudRecords({
          type: 'templates',
          name: 'AssistCustomTemplate',
          parse: parseAssistCustomTemplate,
          access,
          getAccess: ({ accessType = 'individual' }) => accessType,
        }),
      ),
      rules: keepMaterial(joinFields(createLastSaveRules())),
      former: createFormerList<AssistCustomTemplate>(namespaces.templates, 'templates'),
    }),
  };
}
