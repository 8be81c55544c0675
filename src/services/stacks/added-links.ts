import type { StackItem } from '#api/records/stack.ts';
import type { NewStackItem } from '#api/routes/stacks.ts';
import type { ApiClient } from '#services/hvk-api/contract.ts';
import { withAddressForTitle } from '#stack-model/link-titles.ts';
import type { NewStackLink } from '#stack-model/stack-edits.ts';
import type { KeptEdit } from './unsent-edits.ts';

/** A link under an id of ours, until the cloud has given it another. */
export type AddedLink = NewStackLink & {
  api_file_id: string;
  /** The user has taken it out again: an earlier try may have made its item all the same. */
  isGone?: boolean;
};

export function rowOfLink(link: AddedLink): StackItem {
  return { '.tag': 'shortcut', ...fieldsOf(link), api_file_id: link.api_file_id, is_kept: true };
}

/** With those that the list lacks. One that has just been made may stand there already. */
export function withAddedLinks(
  items: readonly StackItem[],
  links: readonly AddedLink[],
): readonly StackItem[] {
  const missing = links.filter(
    (link) =>
      !link.isGone &&
      !items.some((item) => item.api_file_id === link.api_file_id || isOfLink(link, item)),
  );
  return missing.length > 0 ? [...items, ...missing.map(rowOfLink)] : items;
}

/** Once it is clear that links have to wait for the cloud, which finds out what their pages are called. */
export function withWaitingTitles(items: readonly StackItem[]): readonly StackItem[] {
  return items.map((item) => (item.is_kept ? withAddressForTitle(item) : item));
}

/**
 * Has the cloud make the items, without those that an earlier try has made. Gives one for each link: what the
 * cloud refused has another tag than "shortcut".
 *
 * @param retry given when there may have been an earlier try, with the user's own address.
 */
export async function sendAddedLinks(
  api: Pick<ApiClient, 'callApiV2'>,
  edit: KeptEdit,
  links: readonly AddedLink[],
  retry: { email?: string | undefined } | undefined,
): Promise<StackItem[]> {
  const found = retry
    ? findMade(await listItems(api, edit), links, edit, retry.email)
    : new Map<AddedLink, StackItem>();
  const missing = links.filter((link) => !link.isGone && !found.has(link));
  const made = missing.length > 0 ? await createItems(api, edit, missing) : [];
  const surplus = links.flatMap((link) => (link.isGone && found.get(link)?.api_file_id) || []);
  if (surplus.length > 0) {
    const argument = { sharing_id: edit.shareId ?? '', file_ids: surplus };
    await api.callApiV2('stacksDeleteStackItemBatch', argument);
  }
  return links.map((link) => {
    if (link.isGone) return { '.tag': 'gone' };
    return found.get(link) ?? made[missing.indexOf(link)] ?? { '.tag': 'unanswered' };
  });
}

/**
 * What an earlier try has made. Somebody may have moved it since, which gives it another key: then it is told by
 * its address and who has added it.
 */
function findMade(
  items: StackItem[],
  links: readonly AddedLink[],
  { formerItems }: KeptEdit,
  email: string | undefined,
): Map<AddedLink, StackItem> {
  const found = new Map<AddedLink, StackItem>();
  const isMoved = ({ url }: AddedLink, { api_file_id = '', creator, ...item }: StackItem) =>
    item.url === url && creator?.email === email && formerItems?.includes(api_file_id) === false;
  for (const isMade of email ? [isOfLink, isMoved] : [isOfLink]) {
    for (const link of links) {
      const item = found.has(link) ? undefined : takeOut(items, (one) => isMade(link, one));
      if (item) found.set(link, item);
    }
  }
  return found;
}

async function createItems(
  api: Pick<ApiClient, 'callApiV2'>,
  edit: KeptEdit,
  links: readonly AddedLink[],
): Promise<StackItem[]> {
  const { useV2, shareId = '', namespaceId = '', areFiles } = edit;
  if (useV2) {
    const argument = { stack_id: shareId, items: links.map(fieldsOf) };
    const { results = [] } = await api.callApiV2('stacksV2CreateStackItem', argument);
    return results.map((result) =>
      result['.tag'] === 'created' ? result.item : { '.tag': result['.tag'] },
    );
  }
  const argument = {
    parent_ns_id: namespaceId,
    item_list: links.map((link) => ({ filename: link.metadata_title ?? '', data: fieldsOf(link) })),
  };
  if (areFiles) {
    await api.callApiV2('stacksCreateKqzStackItemBatchAsync', argument);
    // Only the list tells their ids, by which later changes reach them. Some may need a moment.
    const stored = await listItems(api, edit);
    return links.map((link) => takeOut(stored, (item) => isOfLink(link, item)) ?? rowOfLink(link));
  }
  const { item_results = [] } = await api.callApiV2('stacksCreateNativeStackItemBatch', argument);
  return links.map((link, index) => {
    const { response } = item_results[index] ?? {};
    if (response?.['.tag'] === 'create_item_error') return { '.tag': response['.tag'] };
    const { is_kept: _, ...item } = rowOfLink(link);
    return { ...item, ...(response?.api_file_id && { api_file_id: response.api_file_id }) };
  });
}

async function listItems(
  api: Pick<ApiClient, 'callApiV2'>,
  { shareId = '', namespaceId }: KeptEdit,
): Promise<StackItem[]> {
  const { items = [] } = namespaceId
    ? await api.callApiV2('stacksListStackItems', { namespace_id: namespaceId })
    : await api.callApiV2('stacksPreviewStack', { sharing_id: shareId });
  return [...items];
}

/** Each item stands for one link, also when somebody has added the same twice. */
function takeOut(items: StackItem[], isMeant: (item: StackItem) => boolean): StackItem | undefined {
  const place = items.findIndex(isMeant);
  return place < 0 ? undefined : items.splice(place, 1)[0];
}

/** The key is new with each link. */
function isOfLink({ url, sort_key }: AddedLink, item: StackItem): boolean {
  return url === item.url && (!sort_key || sort_key === item.sort_key);
}

/** The fields of a link, without those that it doesn't have. */
export function fieldsOf({
  section_id,
  api_file_id: _,
  isGone: __,
  ...link
}: NewStackLink & Partial<AddedLink>): NewStackItem {
  const fields = { ...link, parent_section_id: section_id };
  return Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== undefined));
}
