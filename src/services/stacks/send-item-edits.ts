import { isRefusal } from '#api/send-queue.ts';
import type { ApiClient } from '#services/hvk-api/contract.ts';
import type { StackItemEdit } from '#stack-model/stack-edits.ts';

/**
 * Sends changes of several items in one call. The cloud takes all or none: when somebody has just removed one of
 * the items, the others get theirs without it.
 */
export async function sendItemEdits(
  api: Pick<ApiClient, 'callApiV2'>,
  shareId: string,
  edits: readonly StackItemEdit[],
  send: (edits: readonly StackItemEdit[]) => Promise<unknown>,
): Promise<void> {
  try {
    await send(edits);
  } catch (error) {
    if (edits.length < 2 || !isRefusal(error)) throw error;
    const { items = [] } = await api.callApiV2('stacksPreviewStack', { sharing_id: shareId });
    const present = new Set(items.map(({ api_file_id }) => api_file_id));
    const left = edits.filter(({ api_file_id }) => present.has(api_file_id));
    if (left.length === 0 || left.length === edits.length) throw error;
    await sendItemEdits(api, shareId, left, send);
  }
}
