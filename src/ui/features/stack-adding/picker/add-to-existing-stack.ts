import type { Stack } from '#api/records/stack.ts';
import { t } from '#i18n/i18n.ts';
import type { NewStackLink } from '#stack-model/stack-edits.ts';
import { hideSnackbar, showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { appendToStack } from '../add/append-to-stack.ts';
import { allItemsOf } from '../add/plan-places.ts';
import { newLinks } from '../links/web-link.ts';

/**
 * Puts links that were found elsewhere into a stack, without those that it has already. Answers whether
 * any was added: the user knows either way.
 */
export async function addToExistingStack(request: {
  stack: Stack;
  links: readonly NewStackLink[];
  useV2: boolean;
  openStack: () => void;
}): Promise<boolean> {
  const { stack, useV2, openStack } = request;
  const links = newLinks(request.links, await allItemsOf(stack));
  if (links.length === 0) {
    showSnackbar({ title: t('stack_item_already_exists') });
    return false;
  }
  const onClick = () => {
    hideSnackbar();
    openStack();
  };
  const { itemsAdded } = await appendToStack({
    stack,
    useV2,
    links,
    ...(stack.sharing_id && { buttons: [{ label: t('open_stack'), onClick }] }),
  });
  return itemsAdded > 0;
}
