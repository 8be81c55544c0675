import { dropTargetForElements } from '@atlaskit/pragmatic-drag-and-drop/element/adapter';
import { deepEqual } from 'fast-equals';
import { type RefObject, useEffect, useRef, useState } from 'react';

/** What is dragged when items are: their ids, in the order of the page. */
export function draggedItemsOf(data: Record<string | symbol, unknown>): readonly string[] {
  return Array.isArray(data.stackItems) ? data.stackItems : [];
}

interface Point {
  clientX: number;
  clientY: number;
}

/** A place between items, and where a line shows it: pixels from the corner of their list. */
export interface DropPlace {
  position: number;
  line?: { top: number; left?: number; isUpright: boolean };
}

export interface ItemDropOptions {
  isDisabled: boolean;
  /** The ids of the items that are there, in their order. */
  ids: readonly string[];
  /** The place between them for a point of the window. */
  placeAt: (point: Point) => DropPlace;
  onDrop: (itemIds: readonly string[], position: number) => void;
}

/** Takes items that are dropped on an element. Gives the place where they would go. */
export function useItemDrop(
  ref: RefObject<HTMLElement | null>,
  options: ItemDropOptions,
): DropPlace | undefined {
  const [place, setPlace] = useState<DropPlace>();
  const latest = useRef(options);
  useEffect(() => {
    latest.current = options;
  });
  const { isDisabled } = options;

  useEffect(() => {
    const element = ref.current;
    if (!element || isDisabled) return;
    const follow = (dragged: readonly string[], point: Point) => {
      const { ids, placeAt } = latest.current;
      const next = placeAt(point);
      // No line where nothing would change.
      const shown = isSameOrder(ids, dragged, next.position) ? undefined : next;
      // The place is told with each frame, also while the pointer rests.
      setPlace((before) => (deepEqual(before, shown) ? before : shown));
    };
    return dropTargetForElements({
      element,
      canDrop: ({ source }) => draggedItemsOf(source.data).length > 0,
      onDrag: ({ source, location }) => follow(draggedItemsOf(source.data), location.current.input),
      onDragLeave: () => setPlace(undefined),
      onDrop({ source, location }) {
        setPlace(undefined);
        const { position } = latest.current.placeAt(location.current.input);
        latest.current.onDrop(draggedItemsOf(source.data), position);
      },
    });
  }, [ref, isDisabled]);

  return place;
}

/** Whether items stay where they are when they go to a place between all of them. */
export function isSameOrder(
  ids: readonly string[],
  moved: readonly string[],
  place: number,
): boolean {
  const stays = (id: string) => !moved.includes(id);
  const order = [...ids.slice(0, place).filter(stays), ...moved, ...ids.slice(place).filter(stays)];
  return order.length === ids.length && order.every((id, index) => id === ids[index]);
}
