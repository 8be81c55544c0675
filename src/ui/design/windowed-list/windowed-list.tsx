import { defaultRangeExtractor, type Range, useVirtualizer } from '@tanstack/react-virtual';
import {
  type ComponentPropsWithoutRef,
  type KeyboardEvent,
  type MouseEvent,
  type ReactNode,
  type Ref,
  useCallback,
  useImperativeHandle,
  useMemo,
  useRef,
} from 'react';
import { isOnControl } from '../element/is-on-control.ts';
import { isTextField } from '../element/is-text-field.ts';
import { joinClasses } from '../element/join-classes.ts';
import { useMergedRef } from '../element/use-merged-ref.ts';
import { inlineVars } from '../tokens/map-style-props.ts';
import { rowOfElement, stepOverOtherRows } from './row-elements.ts';
import type { RowKey } from './row-selection.ts';
import { nearestStop, stepOfKey } from './row-steps.ts';
import { useActiveRow } from './use-active-row.ts';
import { type ListDrag, useRowDrag } from './use-row-drag.ts';
import { useRowSelection } from './use-row-selection.ts';
import { useScroller } from './use-scroller.ts';
import * as styles from './windowed-list.css.ts';
import { WindowedRow, type WindowedRowState } from './windowed-row.tsx';

export type { ListDrag, RowKey, WindowedRowState };

export interface WindowedListHandle {
  scrollToRow: (key: RowKey) => void;
  /** Gives a row the keyboard, and scrolls to it. */
  focusRow: (key: RowKey) => void;
}

export interface WindowedListProps<Item>
  extends Omit<ComponentPropsWithoutRef<'div'>, 'children' | 'role'> {
  ref?: Ref<WindowedListHandle>;
  items: readonly Item[];
  getKey: (item: Item) => RowKey;
  /**
   * Draws a row, of any height. Keep the function (outside the component, or by `useCallback`):
   * another one draws all rows in view anew.
   */
  renderRow: (item: Item, row: WindowedRowState) => ReactNode;
  /** Pixels, until a row has been in view. The closer, the steadier the scroll bar. */
  estimatedHeight?: number | ((item: Item) => number);
  /** Pixels between the rows. */
  gap?: number;
  /** Headings are read between the rows; keyboard and selection pass them over. */
  isHeading?: (item: Item) => boolean;
  /** A click on the row, or the Enter key. */
  onActivate?: (item: Item, event: MouseEvent | KeyboardEvent) => void;
  /** The keys of the selected rows. Without it nothing can be selected. */
  selected?: ReadonlySet<RowKey> | undefined;
  onSelectionChange?: (selected: ReadonlySet<RowKey>) => void;
  /** Lets rows be dragged, and moved by Alt with the arrow keys. */
  drag?: ListDrag<Item> | undefined;
  /** The list is as high as its rows and scrolls with the page, not by itself. */
  scrollsWithPage?: boolean;
}

/** Drawn beyond the edges, so that a turn of the wheel finds rows. */
const rowsInReserve = 6;

/**
 * A list of any length, of which only the rows in view are drawn. Name it by `aria-label`. Rows may
 * hold menus, tooltips and buttons. By keyboard: arrows, Page Up and Down, Home and End; Tab goes
 * into the row and then out of the list; the space bar selects, with Shift a range, and Ctrl+A all.
 */
export function WindowedList<Item>({
  ref,
  items,
  getKey,
  renderRow,
  estimatedHeight = 44,
  gap = 0,
  isHeading,
  onActivate,
  selected,
  onSelectionChange,
  drag,
  scrollsWithPage = false,
  className,
  onKeyDown,
  onClick,
  onFocus,
  onBlur,
  ...others
}: WindowedListProps<Item>) {
  const listRef = useRef<HTMLDivElement>(null);
  const trackRef = useRef<HTMLDivElement>(null);
  const { scroller, margin } = useScroller(listRef, scrollsWithPage);
  const keys = useMemo(() => items.map(getKey), [items, getKey]);
  const rowKeys = useMemo(
    () => (isHeading ? items.filter((item) => !isHeading(item)).map(getKey) : keys),
    [items, getKey, isHeading, keys],
  );

  const isStop = (index: number) => {
    const item = items[index];
    return item !== undefined && !isHeading?.(item);
  };
  const activeRow = useActiveRow({ trackRef, keys, isStop });
  const { activeIndex } = activeRow;

  const virtualizer = useVirtualizer<HTMLElement, HTMLDivElement>({
    count: items.length,
    getScrollElement: () => scroller,
    estimateSize: (index) => {
      const item = items[index];
      if (typeof estimatedHeight === 'number') return estimatedHeight;
      return item === undefined ? 0 : estimatedHeight(item);
    },
    getItemKey: useCallback((index: number) => keys[index] ?? index, [keys]),
    gap,
    overscan: rowsInReserve,
    scrollMargin: margin,
    // The row with the keyboard stays, or the focus would be nowhere once it is out of view.
    rangeExtractor: useCallback(
      (range: Range) => {
        const shown = defaultRangeExtractor(range);
        if (activeIndex < 0 || shown.includes(activeIndex)) return shown;
        return [...shown, activeIndex].sort((a, b) => a - b);
      },
      [activeIndex],
    ),
    directDomUpdates: true,
    // A transform would hold back what the rows show in fixed places.
    directDomUpdatesMode: 'position',
  });

  function focusRow(index: number) {
    virtualizer.scrollToIndex(index, { align: 'auto' });
    activeRow.focusRow(index);
  }

  useImperativeHandle(ref, () => ({
    scrollToRow: (key) => {
      const index = keys.indexOf(key);
      if (index >= 0) virtualizer.scrollToIndex(index, { align: 'auto' });
    },
    focusRow: (key) => {
      const index = keys.indexOf(key);
      if (index >= 0) focusRow(index);
    },
  }));

  const selection = useRowSelection({ keys: rowKeys, selected, onChange: onSelectionChange });
  const isSelected = (index: number) => selected?.has(keys[index] ?? '') ?? false;

  /** What moves with a row: a selected one takes the others along. */
  const itemsWith = (index: number): readonly Item[] =>
    items.filter((_, other) => other === index || (isSelected(index) && isSelected(other)));

  const { dropIndex, attachDrag } = useRowDrag({
    drag,
    listRef,
    scroller,
    itemsAt: (row) => itemsWith(Number(row.dataset.index)),
    placeAt(clientY) {
      const offset = clientY - (trackRef.current?.getBoundingClientRect().top ?? 0) + margin;
      const row = virtualizer.getVirtualItemForOffset(offset);
      if (!row) return 0;
      return offset > row.start + row.size / 2 ? row.index + 1 : row.index;
    },
  });

  /** One row further, over those that move along. */
  function moveByKey(direction: 1 | -1) {
    const moved = itemsWith(activeIndex);
    if (!drag || !moved.every((item) => drag.canDrag?.(item) ?? true)) return;
    const places = moved.map((item) => items.indexOf(item));
    const index = direction > 0 ? Math.max(...places) + 2 : Math.min(...places) - 1;
    if (index < 0 || index > items.length) return;
    activeRow.keepFocus();
    drag.onMove({ items: moved, index });
  }

  function handleKeyDown(event: KeyboardEvent<HTMLDivElement>) {
    onKeyDown?.(event);
    const place = rowOfElement(trackRef.current, event.target);
    if (event.defaultPrevented || !place || !trackRef.current) return;
    const { row, index } = place;
    if (event.key === 'Tab') return stepOverOtherRows(trackRef.current, row);
    const isOnRow = event.target === row;
    const isBox = event.target instanceof HTMLInputElement && event.target.type === 'checkbox';
    // Whoever writes in a row has the keys for it.
    if (!isOnRow && isTextField(event.target) && !isBox) return;

    const { startIndex = 0, endIndex = 0 } = virtualizer.range ?? {};
    const page = Math.max(1, endIndex - startIndex);
    const step = stepOfKey(event.key, { index, count: items.length, page });
    if (step) {
      event.preventDefault();
      if (event.altKey) return event.key.startsWith('Arrow') && moveByKey(step.direction);
      const target = nearestStop(isStop, items.length, step.to, step.direction);
      const [from, to] = [keys[index], keys[target]];
      if (event.shiftKey && from !== undefined && to !== undefined) selection.extend(from, to);
      return focusRow(target);
    }
    if (event.key === 'a' && (event.ctrlKey || event.metaKey) && selected) {
      event.preventDefault();
      return selection.selectAll();
    }
    const item = items[index];
    if (!isOnRow || item === undefined || (event.key !== 'Enter' && event.key !== ' ')) return;
    event.preventDefault();
    if (event.key === ' ' && selected) selection.toggle(getKey(item), event.shiftKey);
    else onActivate?.(item, event);
  }

  function handleClick(event: MouseEvent<HTMLDivElement>) {
    onClick?.(event);
    const place = rowOfElement(trackRef.current, event.target);
    if (event.defaultPrevented || !place || !isStop(place.index)) return;
    const item = items[place.index];
    if (item === undefined || isOnControl(place.row, event.target)) return;
    const isChoice = event.shiftKey || event.ctrlKey || event.metaKey;
    if (selected && isChoice) selection.toggle(getKey(item), event.shiftKey);
    else onActivate?.(item, event);
  }

  function topOfPlace(index: number): number {
    const rows = virtualizer.measurementsCache;
    const next = rows[index];
    return (next ? next.start - gap / 2 : (rows.at(-1)?.end ?? margin)) - margin;
  }

  return (
    // biome-ignore lint/a11y/useSemanticElements: rows of any height and content
    <div
      {...others}
      ref={listRef}
      role="grid"
      aria-rowcount={items.length}
      aria-multiselectable={selected ? true : undefined}
      className={joinClasses('tvm-WindowedList', !scrollsWithPage && styles.scroller, className)}
      onKeyDown={handleKeyDown}
      onClick={handleClick}
      onFocus={(event) => {
        onFocus?.(event);
        activeRow.noteFocus(event, rowOfElement(trackRef.current, event.target)?.index);
      }}
      onBlur={(event) => {
        onBlur?.(event);
        activeRow.noteBlur(event);
      }}
    >
      {/* biome-ignore lint/a11y/useSemanticElements: as above */}
      <div
        role="rowgroup"
        ref={useMergedRef(trackRef, virtualizer.containerRef)}
        className={styles.track}
      >
        {virtualizer.getVirtualItems().map(({ index, key }) => {
          const item = items[index];
          if (item === undefined) return null;
          const isChosen = isSelected(index);
          return (
            <WindowedRow
              key={String(key)}
              rowKey={String(key)}
              item={item}
              index={index}
              renderRow={renderRow}
              onToggle={selection.toggle}
              isStop={isStop(index)}
              isActive={index === activeIndex}
              isSelected={selected && isChosen}
              joinsPrevious={isChosen && gap === 0 && isSelected(index - 1)}
              joinsNext={isChosen && gap === 0 && isSelected(index + 1)}
              measureRef={virtualizer.measureElement}
              attachDrag={attachDrag}
            />
          );
        })}
        {dropIndex !== undefined && (
          <div
            aria-hidden="true"
            className={styles.dropLine}
            style={inlineVars({ [styles.dropLineTop]: `${topOfPlace(dropIndex)}px` })}
          />
        )}
      </div>
    </div>
  );
}
WindowedList.displayName = 'WindowedList';
