import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { requireNonEmpty } from '#runtime/present-values.ts';
import { isShortcutItem } from '#stack-model/stack.ts';
import { deleteStackItems, refreshStackByShareId } from '#ui/features/stacks/entry.ts';
import { appendToStack } from '../add/append-to-stack.ts';
import { linkKey, newLinks, toWebLink } from '../links/web-link.ts';

const log = tagged('stack-adding');

export interface LinksOfStack {
  shareId: string;
  /** All links that the stack shall have. */
  links: readonly { name: string; url: string }[];
  useV2: boolean;
  /** Opens the stack's page. */
  openStack: () => void;
}

/**
 * Opens a stack that was made from a list of links once it has the links of that list as it is now. Others
 * are taken out, but only when all new ones are in.
 */
export async function openExistingStackWithItems(request: LinksOfStack): Promise<void> {
  const { shareId, useV2, openStack } = request;
  const { stack, items } = await getp('stacks').previewStack(shareId);
  requireNonEmpty(stack.namespace_id, 'namespace_id');
  const present = items.filter((item) => isShortcutItem(item) && item.url);
  const wanted = new Set(request.links.map(({ url }) => linkKey(url)));
  const fresh = newLinks(request.links, present).filter(({ url }) => toWebLink(url));
  let isComplete = true;
  if (fresh.length > 0) {
    const links = fresh.map(({ name, url }) => ({ url, metadata_title: name }));
    const { itemsAdded, totalCount } = await appendToStack({ stack, useV2, links });
    isComplete = itemsAdded === totalCount;
  }
  const surplus = present.flatMap(({ url = '', api_file_id }) =>
    api_file_id && !wanted.has(linkKey(url)) ? api_file_id : [],
  );
  if (isComplete && surplus.length > 0) {
    await deleteStackItems({ stack, useV2, itemIds: surplus });
  }
  openStack();
  refreshStackByShareId(shareId).catch((error: unknown) =>
    log.errorLocal('Best-effort cache refresh failed after opening existing stack', error),
  );
}
