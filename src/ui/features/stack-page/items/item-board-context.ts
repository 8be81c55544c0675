import { createContext, useContext } from 'react';
import { requireValue } from '#runtime/present-values.ts';
import type { DetailItem } from '#stack-model/detail/detail-entry.ts';
import type { ItemBlock } from './item-steps.ts';

/** What the items of a page share. Nothing in it changes, so that it draws no item anew. */
export interface ItemBoard {
  /** Tells the board where items stand, until the returned function is called. */
  registerBlock: (block: ItemBlock) => () => void;
  /** What is dragged with an item: a selected one takes the others along. */
  getDraggedItems: (item: DetailItem) => readonly string[];
  toggleSelection: (itemId: string, isRange: boolean) => void;
  openMenu: (item: DetailItem, anchor: HTMLElement, isByKey: boolean) => void;
  openComments: (item: DetailItem) => void;
  rename: (item: DetailItem) => void;
  copyLink: (item: DetailItem) => void;
  summarize: (item: DetailItem) => void;
}

export const ItemBoardContext = createContext<ItemBoard | undefined>(undefined);

/** The id of the item whose menu is open. */
export const ItemWithMenuContext = createContext<string | undefined>(undefined);

export function useItemBoard(): ItemBoard {
  return requireValue(useContext(ItemBoardContext), 'itemBoard');
}
