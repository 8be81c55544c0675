import { type FocusEvent, type RefObject, useLayoutEffect, useRef, useState } from 'react';
import type { RowKey } from './row-selection.ts';
import { nearestStop } from './row-steps.ts';
import { useTabKey } from './use-tab-key.ts';

export interface ActiveRowOptions {
  /** The element around the rows. */
  trackRef: RefObject<HTMLElement | null>;
  keys: readonly RowKey[];
  /** Whether the keyboard can stand on the row. */
  isStop: (index: number) => boolean;
}

/** The one row that the Tab key comes to. It keeps the focus while rows come and go. */
export function useActiveRow({ trackRef, keys, isStop }: ActiveRowOptions) {
  const [active, setActive] = useState<{ key: RowKey; index: number }>();
  const wantsFocus = useRef(false);
  const hasFocus = useRef(false);
  const isTabPressed = useTabKey();

  const found = active ? keys.indexOf(active.key) : -1;
  if (active && found >= 0 && found !== active.index) setActive({ ...active, index: found });
  // Where a row has gone, the next one takes its place.
  const index = found >= 0 ? found : Math.min(active?.index ?? 0, keys.length - 1);
  const activeIndex = nearestStop(isStop, keys.length, index);

  function setActiveIndex(next: number) {
    const key = keys[next];
    if (key !== undefined) setActive({ key, index: next });
  }

  function focus() {
    const row = trackRef.current?.querySelector<HTMLElement>(
      `:scope > [data-index="${activeIndex}"]`,
    );
    // A list that has just come draws its rows once it knows its height: it still wants the focus then.
    wantsFocus.current &&= !row && activeIndex >= 0;
    row?.focus({ preventScroll: true });
  }

  useLayoutEffect(() => {
    // A focused row that is taken away leaves the focus nowhere.
    const isLost = hasFocus.current && document.activeElement === document.body;
    if (wantsFocus.current || isLost) focus();
  });

  return {
    activeIndex,
    focusRow(next: number) {
      wantsFocus.current = true;
      // Always another object, as the row may be the same while the focus is elsewhere.
      setActiveIndex(next);
    },
    /** The keyboard stays with the active row, wherever that is drawn next. */
    keepFocus() {
      wantsFocus.current = true;
    },
    noteFocus(event: FocusEvent, row: number | undefined) {
      if (row === undefined) return;
      hasFocus.current = true;
      if (row === activeIndex) return;
      const isFromOutside = !trackRef.current?.contains(event.relatedTarget);
      // The Tab key may arrive at a button of any row in view.
      if (isFromOutside && isTabPressed.current) focus();
      else if (isStop(row)) setActiveIndex(row);
    },
    noteBlur(event: FocusEvent) {
      hasFocus.current = trackRef.current?.contains(event.relatedTarget) ?? false;
    },
  };
}
