import {
  draggable,
  dropTargetForElements,
} from '@atlaskit/pragmatic-drag-and-drop/element/adapter';
import { autoScrollForElements } from '@atlaskit/pragmatic-drag-and-drop-auto-scroll/element';
import { type RefObject, useCallback, useEffect, useRef, useState } from 'react';

export interface ListDrag<Item> {
  /** Rows can be dragged between lists with the same group. */
  group: string;
  canDrag?: (item: Item) => boolean;
  /** What a row is to other programs: `{ 'text/uri-list': link, 'text/plain': link }`. */
  getExternalData?: (items: readonly Item[]) => Record<string, string>;
  /**
   * The rows go to `index`, a place between the rows of this list as they stand; `moveRows` gives
   * the new order. They may come from another list.
   */
  onMove: (move: { items: readonly Item[]; index: number }) => void;
}

export interface RowDragOptions<Item> {
  drag: ListDrag<Item> | undefined;
  listRef: RefObject<HTMLElement | null>;
  scroller: HTMLElement | null;
  /** The row of an element, and those that go with it. */
  itemsAt: (row: HTMLElement) => readonly Item[];
  /** The place between the rows for a pointer at this height in the window. */
  placeAt: (clientY: number) => number;
}

const dataKey = 'vesk-list-rows';

/** Drags rows to another place. The whole list is one target, so a row costs nearly nothing. */
export function useRowDrag<Item>({
  drag,
  listRef,
  scroller,
  itemsAt,
  placeAt,
}: RowDragOptions<Item>): {
  /** Where the rows would go that are over the list now. */
  dropIndex: number | undefined;
  attachDrag: ((row: HTMLElement) => () => void) | undefined;
} {
  const [dropIndex, setDropIndex] = useState<number>();
  const latest = useRef({ drag, itemsAt, placeAt });
  useEffect(() => {
    latest.current = { drag, itemsAt, placeAt };
  });
  const group = drag?.group;

  useEffect(() => {
    const element = listRef.current;
    if (!element || group === undefined) return;
    const follow = (clientY: number) => setDropIndex(latest.current.placeAt(clientY));
    return dropTargetForElements({
      element,
      canDrop: ({ source }) => source.data.group === group,
      onDragEnter: ({ location }) => follow(location.current.input.clientY),
      onDrag: ({ location }) => follow(location.current.input.clientY),
      onDragLeave: () => setDropIndex(undefined),
      onDrop: ({ source, location }) => {
        setDropIndex(undefined);
        const items = source.data[dataKey] as readonly Item[];
        const index = latest.current.placeAt(location.current.input.clientY);
        latest.current.drag?.onMove({ items, index });
      },
    });
  }, [listRef, group]);

  useEffect(() => {
    if (!scroller || group === undefined) return;
    return autoScrollForElements({
      element: scroller,
      canScroll: ({ source }) => source.data.group === group,
    });
  }, [scroller, group]);

  const attachDrag = useCallback(
    (element: HTMLElement) =>
      draggable({
        element,
        canDrag: () => {
          const { drag: current, itemsAt: find } = latest.current;
          return find(element).every((item) => current?.canDrag?.(item) ?? true);
        },
        getInitialData: () => ({ group, [dataKey]: latest.current.itemsAt(element) }),
        getInitialDataForExternal: () =>
          latest.current.drag?.getExternalData?.(latest.current.itemsAt(element)) ?? {},
        onDragStart: () => element.setAttribute('data-dragged', ''),
        onDrop: () => element.removeAttribute('data-dragged'),
      }),
    [group],
  );
  return { dropIndex, attachDrag: group === undefined ? undefined : attachDrag };
}
