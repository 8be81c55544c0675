/*
 * Turns one kept edit into calls to the cloud. A section comes before updates of the stack, and
 * these before items: only the first kind that is present gets sent. Item edits give an empty
 * answer.
 */
import type { Hlc, StackSection } from '#api/records/stack.ts';
import type { EarlierTry } from '#api/unsent-changes.ts';
import type { ApiClient } from '#services/hvk-api/contract.ts';
import { buildSectionFieldUpdates, type SectionEdit } from '#stack-model/sections.ts';
import { itemFieldUpdates, itemFieldUpdatesV2 } from '#stack-model/stack-edits.ts';
import { sendItemEdits } from './send-item-edits.ts';
import type { EditAnswer, KeptEdit } from './unsent-edits.ts';

/** Tells the cloud what the user has written. Doing it twice is as good as once. */
export async function sendKeptEdit(
  api: Pick<ApiClient, 'callApiV2'>,
  edit: KeptEdit,
  /** Time of the last change of the stack: this one has to come after it. */
  hlc: Hlc | undefined,
  earlier?: EarlierTry,
): Promise<EditAnswer> {
  const { useV2, shareId = '', namespaceId = '', updates, items = [], section } = edit;
  const { updateLastModifiedTime } = edit;
  if (section) {
    // A new section is sent without its id, which only a change needs.
    const { id, ...fields } = section;
    if (edit.isNewSection) {
      // Creating twice would make two sections, so a later try looks first for what the earlier
      // one made.
      const made = earlier && (await findSection(api, shareId, section));
      const argument = { stack_id: shareId, ...fields };
      return made ? { section: made } : api.callApiV2('stacksV2CreateSection', argument);
    }
    const changes = buildSectionFieldUpdates(fields);
    return api.callApiV2('stacksV2UpdateSection', {
      stack_id: shareId,
      section_id: id,
      updates: changes,
    });
  }
  if (updates) {
    const change = { stack_data_updates: [...updates], ...(hlc && { hlc }) };
    return api.callApiV2(
      'stacksUpdateStack',
      useV2 ? { ...change, stack_id: shareId } : { ...change, namespace_id: namespaceId },
    );
  }
  // With useV2 but no shareId the items go out one by one below.
  if (useV2 && shareId) {
    await sendItemEdits(api, shareId, items, (edits) => {
      // Built anew for each call: if B of A, B and C is gone, the second call has the fields of A
      // and C.
      const fields = edits.flatMap(itemFieldUpdatesV2);
      return api.callApiV2('stacksV2UpdateStackItem', { stack_id: shareId, updates: fields });
    });
    return {};
  }
  // One after the other: when the second of three fails, the first is changed already and the
  // third isn't sent.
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

/** The section that an earlier try has made. Nobody else's has the same key. */
async function findSection(
  api: Pick<ApiClient, 'callApiV2'>,
  shareId: string,
  { title, sort_key }: SectionEdit,
): Promise<StackSection | undefined> {
  // Title and sort key both have to match. No match gives undefined, and the caller then creates
  // the section.
  const { stack } = await api.callApiV2('stacksV2GetStack', { stack_id: shareId });
  return stack?.stack_data?.section_data?.sections?.find(
    (section) => section.title === title && section.sort_key === sort_key,
  );
}
