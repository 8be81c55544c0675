import type { StackItem } from '#api/records/stack.ts';
import { fileExtension } from '#runtime/text/file-name.ts';
import { isHavlundFileLink } from '#stack-model/link-titles.ts';
import { stackIdOfLink } from '#stack-model/stack-link.ts';
import { Folder, Lock, Stack } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { LinkFavicon } from '#ui/features/stacks/entry.ts';
import { FileExtensionIcon, hasFileIcon } from '#ui/icons/file-types/file-extension-icon.tsx';
import { isFolderItem, restrictionOf } from './item-kind.ts';

export interface ItemIconProps {
  item: StackItem;
  /** Pixels. */
  size: number;
}

/** What an item is: the icon of its site, or of the kind of its file. */
export function ItemIcon({ item, size }: ItemIconProps) {
  if (restrictionOf(item)) return <UIIcon src={Lock} width={size} height={size} />;
  if (isFolderItem(item)) return <UIIcon src={Folder} width={size} height={size} />;
  const { url = '' } = item;
  if (stackIdOfLink(url)) return <UIIcon src={Stack} width={size} height={size} />;
  // Of the files in one storage the site's icon would tell nothing.
  const extension = isHavlundFileLink(url)
    ? fileExtension(item.metadata_title || item.name || '').toLowerCase()
    : '';
  if (hasFileIcon(extension)) return <FileExtensionIcon extension={extension} size={size} />;
  return <LinkFavicon url={url} size={size} />;
}
