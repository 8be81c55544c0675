import { draggable } from '@atlaskit/pragmatic-drag-and-drop/element/adapter';
import { useAtomValue } from 'jotai';
import { type FocusEvent, useContext, useEffect, useRef, useState } from 'react';
import type { DetailItem } from '#stack-model/detail/detail-entry.ts';
import { itemDisplayTitle } from '#stack-model/link-titles.ts';
import { isTemporaryId } from '#stack-model/temporary-ids.ts';
import { previewedStackItemIdAtom } from '#ui/features/stacks/entry.ts';
import { prepareFileViewer } from '#ui/features/viewer/entry.ts';
import { showDragImage } from './drag-image.ts';
import { ItemWithMenuContext, useItemBoard } from './item-board-context.ts';
import { webAddressOf } from './item-kind.ts';

/** Milliseconds. Items that only pass below the pointer while the page scrolls draw no buttons. */
const pointedAfter = 50;

/** An item, and what the list around it says of it. */
export interface ItemPlace {
  item: DetailItem;
  index: number;
  isSelected: boolean;
  /** The Tab key comes to this item. */
  isActive: boolean;
  /** The item makes one block with its selected neighbours. */
  joinsPrevious?: boolean;
  joinsNext?: boolean;
  canDrag: boolean;
}

/** What rows and cards have in common: where the page finds their item, and dragging. */
export function useItemElement(
  { item, index, isSelected, isActive, canDrag }: ItemPlace,
  role: 'row' | 'gridcell',
) {
  const ref = useRef<HTMLDivElement>(null);
  const { getDraggedItems } = useItemBoard();
  const isPreviewed = useAtomValue(previewedStackItemIdAtom) === item.api_file_id;
  const [hasPointer, setHasPointer] = useState(false);
  const [hasFocus, setHasFocus] = useState(false);
  const isPlaceholder = isTemporaryId(item.api_file_id) && !item.is_kept;
  const pointerTimer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(pointerTimer.current), []);
  // An open menu takes both, but stands beside one of the buttons.
  const hasMenu = useContext(ItemWithMenuContext) === (item.api_file_id ?? '');
  const isPointed = hasPointer || hasFocus || hasMenu;
  const address = webAddressOf(item);
  useEffect(() => {
    if (isPointed) prepareFileViewer(address);
  }, [isPointed, address]);
  const awaitRest = () => {
    clearTimeout(pointerTimer.current);
    pointerTimer.current = setTimeout(() => setHasPointer(true), pointedAfter);
  };

  useEffect(() => {
    const element = ref.current;
    if (!element || !canDrag || isPlaceholder) return;
    return draggable({
      element,
      getInitialData: () => ({ stackItems: getDraggedItems(item) }),
      getInitialDataForExternal: () => {
        const url = webAddressOf(item);
        return url ? { 'text/uri-list': url, 'text/plain': url } : {};
      },
      onGenerateDragPreview: ({ nativeSetDragImage }) =>
        showDragImage(nativeSetDragImage, {
          source: element,
          name: itemDisplayTitle(item),
          count: getDraggedItems(item).length,
        }),
      onDragStart() {
        for (const id of getDraggedItems(item)) {
          const dragged = document.querySelector(`[data-item-id="${CSS.escape(id)}"]`);
          dragged?.setAttribute('data-dragged', '');
        }
      },
      onDrop() {
        for (const dragged of document.querySelectorAll('[data-item-id][data-dragged]')) {
          dragged.removeAttribute('data-dragged');
        }
      },
    });
  }, [item, canDrag, isPlaceholder, getDraggedItems]);

  return {
    /** The item has the pointer, the keyboard or an open menu: its buttons are only there then. */
    isPointed,
    props: {
      ref,
      role,
      ...(role === 'row' && { 'aria-rowindex': index + 1 }),
      tabIndex: isActive ? 0 : -1,
      'data-item-id': item.api_file_id,
      'aria-selected': isSelected,
      'aria-current': isPreviewed || undefined,
      'data-is-pointed': isPointed || undefined,
      onPointerEnter: awaitRest,
      // A page that came below a pointer is entered by nothing any more.
      onPointerMove: () => !hasPointer && pointerTimer.current === undefined && awaitRest(),
      onPointerLeave() {
        clearTimeout(pointerTimer.current);
        pointerTimer.current = undefined;
        setHasPointer(false);
      },
      onFocus({ target, currentTarget }: FocusEvent<HTMLElement>) {
        // After a click there is nothing that shows the focus.
        setHasFocus(target !== currentTarget || target.matches(':focus-visible'));
      },
      onBlur: (event: FocusEvent<HTMLElement>) => {
        if (!event.currentTarget.contains(event.relatedTarget)) setHasFocus(false);
      },
    },
  };
}
