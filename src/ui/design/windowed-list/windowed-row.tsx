import { memo, type ReactNode, type Ref, useEffect, useMemo, useRef } from 'react';
import type { RowKey } from './row-selection.ts';
import * as styles from './windowed-list.css.ts';

/** What a row knows of itself when it is drawn. */
export interface WindowedRowState {
  index: number;
  isSelected: boolean;
  /** For a check box in the row; with `isRange` everything from the row chosen before. */
  toggleSelection: (options?: { isRange?: boolean }) => void;
}

export interface WindowedRowProps<Item> {
  rowKey: RowKey;
  item: Item;
  index: number;
  renderRow: (item: Item, row: WindowedRowState) => ReactNode;
  onToggle: (key: RowKey, isRange: boolean) => void;
  /** Whether the keyboard can stand on it: headings are only read. */
  isStop: boolean;
  /** The Tab key comes to this row. */
  isActive: boolean;
  /** Absent where nothing can be selected. */
  isSelected: boolean | undefined;
  /** The selected neighbours with which it makes one block. */
  joinsPrevious: boolean;
  joinsNext: boolean;
  measureRef: Ref<HTMLDivElement>;
  /** Makes an element draggable, until what it returns is called. */
  attachDrag: ((row: HTMLElement) => () => void) | undefined;
}

function Row<Item>({
  rowKey,
  item,
  index,
  renderRow,
  onToggle,
  isStop,
  isActive,
  isSelected,
  joinsPrevious,
  joinsNext,
  measureRef,
  attachDrag,
}: WindowedRowProps<Item>) {
  const cellRef = useRef<HTMLDivElement>(null);
  useEffect(() => {
    const row = cellRef.current?.parentElement;
    return row && attachDrag && isStop ? attachDrag(row) : undefined;
  }, [attachDrag, isStop]);

  const content = useMemo(
    () =>
      renderRow(item, {
        index,
        isSelected: isSelected ?? false,
        toggleSelection: ({ isRange = false } = {}) => onToggle(rowKey, isRange),
      }),
    [renderRow, item, index, isSelected, onToggle, rowKey],
  );
  return (
    // biome-ignore lint/a11y/useSemanticElements: rows of any height and content
    <div
      ref={measureRef}
      role="row"
      data-index={index}
      data-joins-previous={joinsPrevious || undefined}
      data-joins-next={joinsNext || undefined}
      aria-rowindex={index + 1}
      aria-selected={isStop ? isSelected : undefined}
      tabIndex={isStop ? (isActive ? 0 : -1) : undefined}
      className={styles.row}
    >
      {/* biome-ignore lint/a11y/useFocusableInteractive: the row has the keyboard */}
      {/* biome-ignore lint/a11y/useSemanticElements: as above */}
      <div role="gridcell" ref={cellRef}>
        {content}
      </div>
    </div>
  );
}

/** While the list scrolls, only the rows that come into view are drawn. */
export const WindowedRow = memo(Row) as typeof Row;
