import type { StackItem } from '#api/records/stack.ts';
import { i18n } from '#i18n/i18n.ts';
import { folderPlaceholder, isHavlundFolderLink } from '#stack-model/link-titles.ts';

export function isFolderItem({ url = '' }: StackItem): boolean {
  return url.startsWith(folderPlaceholder) || isHavlundFolderLink(url);
}

/** The address to open; undefined for what the browser shouldn't get from others. */
export function webAddressOf({ url = '' }: StackItem): string | undefined {
  return /^https?:$/.test(URL.parse(url)?.protocol ?? '') ? url : undefined;
}

/** Why the user can't open an item, in words; undefined when they can. */
export function restrictionOf({ restriction_reason }: StackItem): string | undefined {
  const tag = restriction_reason?.['.tag'];
  if (!tag || tag === 'stack_item_no_restriction') return undefined;
  const reason = tag.replace(/^(?:stack_item_)?(?:restriction_)?/, '');
  const key = `stack_item_restriction_${reason}`;
  return i18n.exists(key)
    ? i18n.unchecked(key)
    : i18n.t('stack_item_restriction_access_restricted');
}
