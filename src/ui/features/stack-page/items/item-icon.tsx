import type { StackItem } from '#api/records/stack.ts';
import { Folder, Lock } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { LinkFavicon } from '#ui/features/stacks/entry.ts';
import { isFolderItem, restrictionOf } from './item-kind.ts';

export interface ItemIconProps {
  item: StackItem;
  /** Pixels. */
  size: number;
}

/** What an item is: the icon of its site or document. */
export function ItemIcon({ item, size }: ItemIconProps) {
  if (restrictionOf(item)) return <UIIcon src={Lock} width={size} height={size} />;
  if (isFolderItem(item)) return <UIIcon src={Folder} width={size} height={size} />;
  return <LinkFavicon url={item.url} size={size} />;
}
