/*
 * Offers the assist actions: a fixed preset followed by the records that are synced with the
 * cloud. SyncedRecords holds the state, while this code supplies its cloud copies, its rules and
 * the decision on deletions. The first read waits for one look at the cloud, and later reads use
 * what the records hold.
 */
import { concatMap, type Observable, skip } from 'rxjs';
import { reportNonFatalErrorSilently } from '#runtime/errors/report.ts';
import { getCachedOrFetchFeatureValue } from '#runtime/flags/client.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import { createCloudRecords } from './cloud-records.ts';
import { createFormerList } from './former-list.ts';
import { createLastSaveRules } from './last-save-rules.ts';
import { parseAssistAction } from './parse-assist-user-data.ts';
import type { AssistAction } from './records.ts';
import { SyncedRecords } from './synced-records.ts';

const log = tagged('compose-service');

/** The actions that everybody has, before their own. */
const presetActions: readonly AssistAction[] = [
  {
    id: 'preset-action-summarize-highlights',
    type: 'preset',
    title: 'Summarize',
    condition: { type: 'web_url', url_pattern: 'https://*' },
    instruction: { type: 'single_message', message: 'Summarize this tab' },
    accessConfig: { type: 'user' },
  },
];

export interface AssistActionsList {
  loadAssistActions(): Promise<AssistAction[]>;
  /** Shows the change at once; the cloud gets it later. */
  saveAssistAction(action: AssistAction): Promise<void>;
  deleteAssistAction(action: AssistAction): Promise<void>;
  /** Takes what has changed elsewhere. */
  syncAssistActions(): Promise<void>;
  assistActionsObservable(): Observable<AssistAction[]>;
}

/** @param namespace "assist-actions". */
export function createAssistActionsList(namespace: KvNamespace) {
  const records = new SyncedRecords<AssistAction>({
    namespace,
    cloud: createCloudRecords({
      type: 'assist-actions',
      name: 'AssistAction',
      parse: parseAssistAction,
      access: ['team', 'individual'],
      // Whatever isn't marked as the team's is saved as the user's own.
      getAccess: ({ accessConfig }) => (accessConfig.type === 'team' ? 'team' : 'individual'),
    }),
    rules: createLastSaveRules(),
    former: createFormerList(namespace, 'actions'),
    async mayDropAtFirst(ids) {
      // If the flag can't be read, the mode is undefined and nothing may be dropped.
      const mode = await getCachedOrFetchFeatureValue(
        'vesk_2025_03_19_assist_kv_sync_server_deletions',
      ).catch(() => undefined);
      // Reports each id but still answers false: two missing items make two reports and both stay.
      if (mode === 'TEST') {
        for (const id of ids) {
          const message = `[Assist KV] found server-deleted item when syncing: ${id}`;
          reportNonFatalErrorSilently(new Error(message), message);
        }
      }
      return mode === 'ON';
    },
  });
  // Presets are added at each read and aren't part of the synced records.
  const getAll = async () => [...presetActions, ...(await records.getItems())];
  let firstLook: Promise<void> | undefined;
  const methods: AssistActionsList = {
    async loadAssistActions() {
      // Without the cloud there is what this machine knows.
      firstLook ??= records.look().catch((error: unknown) => {
        // Lets the next read look again. The error ends here, so the wait below doesn't fail and
        // the local list is returned.
        firstLook = undefined;
        log.warnRemoteNoPii('The assist actions of the cloud are missing', error);
      });
      await firstLook;
      return getAll();
    },
    saveAssistAction: (action) => records.put(action),
    deleteAssistAction: ({ id }) => records.delete(id),
    syncAssistActions: records.look,
    // Leaves out the first value. Each later one serves as a signal to read the whole list again,
    // one read after another, so that lists arrive in the order of the changes.
    assistActionsObservable: () => records.observe().pipe(skip(1), concatMap(getAll)),
  };
  // The records are returned too, for callers that need more than the methods.
  return { records, methods };
}
