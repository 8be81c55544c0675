import type { Hlc } from '#api/records/stack.ts';
import type { ApiClient } from '#services/hvk-api/contract.ts';
import { itemFieldUpdates, itemFieldUpdatesV2 } from '#stack-model/stack-edits.ts';
import type { EditAnswer, TextEdit } from './unsent-edits.ts';

/** Tells the cloud what the user has written. Doing it twice is as good as once. */
export async function sendTextEdit(
  api: Pick<ApiClient, 'callApiV2'>,
  { useV2, shareId = '', namespaceId = '', updates, items = [], updateLastModifiedTime }: TextEdit,
  /** Of the last change of the stack: this one has to come after it. */
  hlc: Hlc | undefined,
): Promise<EditAnswer> {
  if (updates) {
    const change = { stack_data_updates: [...updates], ...(hlc && { hlc }) };
    return api.callApiV2(
      'stacksUpdateStack',
      useV2 ? { ...change, stack_id: shareId } : { ...change, namespace_id: namespaceId },
    );
  }
  if (useV2 && shareId) {
    const fields = items.flatMap(itemFieldUpdatesV2);
    await api.callApiV2('stacksV2UpdateStackItem', { stack_id: shareId, updates: fields });
    return {};
  }
  for (const item of items) {
    await api.callApiV2('stacksUpdateStackItem', {
      file_id: item.api_file_id,
      stack_data_updates: itemFieldUpdates(item),
      ...(updateLastModifiedTime !== undefined && {
        update_last_modified_time: updateLastModifiedTime,
      }),
    });
  }
  return {};
}
