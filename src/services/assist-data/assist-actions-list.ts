import type { Observable } from 'rxjs';
import { getp } from '#mesh/services.ts';
import { getCachedOrFetchFeatureValue } from '#runtime/flags/client.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import { createApiDataSync, type DataSyncOptions } from './api-data-sync.ts';
import { listAssistUserData } from './list-assist-user-data.ts';
import { parseAssistAction } from './parse-assist-user-data.ts';
import type { AssistAction } from './records.ts';
import { saveAssistUserData } from './save-assist-user-data.ts';

const log = tagged('compose-service');
const cloud = getp('hvk-api');
const userDataType = 'assist-actions';
const storageKey = 'actions';

/** What everybody has, before their own. */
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
  tearDownAssistActions(): void;
}

/** @param namespace "assist-actions". */
export function createAssistActionsList(namespace: KvNamespace): AssistActionsList {
  const sync = createApiDataSync<AssistAction>({
    local: {
      load: async () => ((await namespace.get(storageKey)) ?? []) as AssistAction[],
      save: (actions) => namespace.set(storageKey, actions),
    },
    server,
    present: (actions) => [...presetActions, ...actions],
    getDeletionMode: () =>
      getCachedOrFetchFeatureValue('vesk_2025_03_19_assist_kv_sync_server_deletions'),
  });
  return {
    loadAssistActions: sync.getItems,
    saveAssistAction: sync.saveItem,
    deleteAssistAction: sync.deleteItem,
    syncAssistActions: sync.checkForNewAPIItems,
    assistActionsObservable: sync.itemsObservable,
    tearDownAssistActions: sync.tearDown,
  };
}

const server: DataSyncOptions<AssistAction>['server'] = {
  async load() {
    const [shared, own] = await Promise.all([
      listAssistUserData(userDataType, parseAssistAction, 'team'),
      listAssistUserData(userDataType, parseAssistAction, 'individual'),
    ]);
    return [...shared, ...own];
  },

  async save(action) {
    const { isDirty: _, ...stored } = action;
    const access = action.accessConfig.type === 'team' ? 'team' : 'individual';
    const dataId = await saveAssistUserData(userDataType, stored, access);
    void log.infoLocal('saved AssistAction', action.id);
    return dataId ? { ...action, dataId, isDirty: false } : { ...action };
  },

  async delete({ id, dataId }) {
    if (!dataId) return;
    await cloud.callApiV2('contextEngineAssistApiDeleteUserData', { data_id: dataId });
    void log.infoLocal('deleted AssistAction', id);
  },
};
