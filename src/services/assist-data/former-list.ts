import { isRecord } from '#mesh/is-record.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import type { AssistRecord } from './records.ts';
import { isKept, type SyncedRecordsOptions } from './synced-records.ts';

/** Older versions kept all records of a kind as one list, and didn't note which of them the cloud had. */
export function createFormerList<Item extends AssistRecord>(
  namespace: KvNamespace,
  key: string,
): SyncedRecordsOptions<Item>['former'] {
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
