/*
 * Draws a section's items as a list or a grid, where the container has the full height but only
 * some rows exist in it. SectionItems registers the ids and column count with the board and picks
 * the view. Both views get their row numbers from useDrawnRows, ask for link metadata for just
 * those items and put the drop line on top. An item's index in the whole section, not among the
 * drawn ones, is what rows and cards are given, so it stays the same while scrolling.
 */
import { useEffect, useRef } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { type DetailItem, rowKeyOf } from '#stack-model/detail/detail-entry.ts';
import { inlineVars } from '#ui/design/tokens/map-style-props.ts';
import { useItemBoard } from './item-board-context.ts';
import * as styles from './section-items.css.ts';
import { cardHeight, rowGap } from './stack-item-grid-card.css.ts';
import { StackItemGridCard } from './stack-item-grid-card.tsx';
import { rowHeight } from './stack-item-row.css.ts';
import { StackItemRow } from './stack-item-row.tsx';
import type { DropPlace } from './use-item-drop.ts';
import { useLinksInView } from './use-links-in-view.ts';
import { useRowsInView } from './use-rows-in-view.ts';

export interface SectionItemsProps {
  sectionId: string;
  /** Names the list for screen readers. */
  title: string;
  /**
   * In the order shown: an item's index here decides its row and, in a grid, its column.
   */
  items: readonly DetailItem[];
  view: 'list' | 'grid';
  /** How many cards stand in a row of a grid. */
  columns: number;
  selected: ReadonlySet<string>;
  /** The item that has the keyboard, or would get it. It is drawn even out of view. */
  activeId: string | undefined;
  mayEdit: boolean;
  /** Where something that is dragged would go. */
  dropLine?: DropPlace['line'] | undefined;
}

/** The items of a section: those in view are drawn, whichever way they are shown. */
export function SectionItems(props: SectionItemsProps) {
  const { sectionId, items, view, columns } = props;
  const { registerBlock } = useItemBoard();
  // A list counts as one column, whatever columns says, so the board can treat both views alike.
  const columnCount = view === 'grid' ? columns : 1;
  // Runs again when the items or the column count change. What registerBlock returns is handed to
  // React as the cleanup, which runs before the next registration and on unmounting.
  useEffect(
    () =>
      registerBlock({
        sectionId,
        ids: items.flatMap(({ api_file_id }) => api_file_id ?? []),
        columns: columnCount,
      }),
    [registerBlock, sectionId, items, columnCount],
  );
  return view === 'grid' ? <SectionItemsGrid {...props} /> : <SectionItemsList {...props} />;
}

function SectionItemsList({
  title,
  items,
  selected,
  activeId,
  mayEdit,
  dropLine,
}: SectionItemsProps) {
  const { t } = useTranslation();
  const ref = useRef<HTMLDivElement>(null);
  // Is also asked for the neighbours of a row, so index may be -1 or items.length. There is no
  // item there, and the optional access keeps that from throwing.
  const isSelected = (index: number) => selected.has(items[index]?.api_file_id ?? '');
  // findIndex gives -1 when no item is active, which useDrawnRows takes as no row to add.
  const drawn = useDrawnRows(ref, {
    rowCount: items.length,
    rowHeight,
    activeRow: items.findIndex(({ api_file_id }) => api_file_id === activeId),
  });
  const metadataOf = useLinksInView(drawn.flatMap((index) => items[index] ?? []));
  return (
    // biome-ignore lint/a11y/useSemanticElements: rows at places of their own
    <div
      ref={ref}
      data-items
      role="grid"
      aria-label={t('stack_items_table_aria_label', {
        sectionTitle: title || t('default_section'),
      })}
      aria-rowcount={items.length}
      aria-multiselectable
      className={styles.list}
      style={inlineVars({ [styles.height]: `${items.length * rowHeight}px` })}
    >
      {drawn.map((index) => {
        const item = items[index];
        return (
          item && (
            <StackItemRow
              key={rowKeyOf(item)}
              item={item}
              index={index}
              metadata={metadataOf(item)}
              isSelected={isSelected(index)}
              isActive={item.api_file_id === activeId}
              joinsPrevious={isSelected(index) && isSelected(index - 1)}
              joinsNext={isSelected(index) && isSelected(index + 1)}
              canDrag={mayEdit}
            />
          )
        );
      })}
      <DropLine line={dropLine} />
    </div>
  );
}

function SectionItemsGrid({
  title,
  items,
  columns,
  selected,
  activeId,
  mayEdit,
  dropLine,
}: SectionItemsProps) {
  const { t } = useTranslation();
  const ref = useRef<HTMLDivElement>(null);
  // The last row may be partly filled: 7 items in 3 columns make 3 rows.
  const rowCount = Math.ceil(items.length / columns);
  // From the top of one row to the top of the next. The container's height takes one rowGap off
  // again, as no gap follows the last row. placeAt divides by the same sum, so the two must stay
  // equal.
  const step = cardHeight + rowGap;
  const active = items.findIndex(({ api_file_id }) => api_file_id === activeId);
  // Rows are what is drawn here, so the active item's index becomes its row: index 7 in 3 columns
  // is in row 2.
  const drawn = useDrawnRows(ref, {
    rowCount,
    rowHeight: step,
    activeRow: active < 0 ? -1 : Math.floor(active / columns),
  });
  // slice stops at the end of the items: row 2 of 7 items in 3 columns asks for 6 to 9 and gets
  // one card.
  const cardsOf = (row: number) => items.slice(row * columns, (row + 1) * columns);
  const metadataOf = useLinksInView(drawn.flatMap((row) => cardsOf(row)));
  return (
    // biome-ignore lint/a11y/useSemanticElements: rows at places of their own
    <div
      ref={ref}
      data-items
      role="grid"
      aria-label={t('stack_items_table_aria_label', {
        sectionTitle: title || t('default_section'),
      })}
      aria-rowcount={rowCount}
      aria-multiselectable
      className={styles.grid}
      style={inlineVars({ [styles.height]: `${rowCount * step - rowGap}px` })}
    >
      {drawn.map((row) => {
        const cards = cardsOf(row);
        // placeAt finds this element by data-row and measures its children as the cards, so the
        // cards have to stay its direct children, in order and with nothing else between them.
        return (
          // biome-ignore lint/a11y/useSemanticElements: as above
          // biome-ignore lint/a11y/useFocusableInteractive: the cards have the keyboard
          <div
            key={row}
            role="row"
            data-row={row}
            aria-rowindex={row + 1}
            className={styles.cards}
            style={inlineVars({ [styles.top]: `${row * step}px` })}
          >
            {cards.map((item, column) => (
              <StackItemGridCard
                key={rowKeyOf(item)}
                item={item}
                index={row * columns + column}
                metadata={metadataOf(item)}
                isSelected={selected.has(item.api_file_id ?? '')}
                isActive={item.api_file_id === activeId}
                isRowFull={cards.length === columns}
                isNarrow={columns === 2}
                canDrag={mayEdit}
              />
            ))}
          </div>
        );
      })}
      <DropLine line={dropLine} />
    </div>
  );
}

/**
 * A line between list rows has no left and spans the full width by its style; the 0 is then
 * unused. An upright one needs left to stand between two cards.
 */
function DropLine({ line }: { line: DropPlace['line'] }) {
  if (!line) return null;
  return (
    <div
      aria-hidden="true"
      className={styles.dropLine}
      data-is-upright={line.isUpright}
      style={inlineVars({
        [styles.top]: `${line.top}px`,
        [styles.left]: `${line.left ?? 0}px`,
      })}
    />
  );
}

/** The rows in view, and the one with the keyboard: or the focus would be nowhere once it has left. */
function useDrawnRows(
  ref: Parameters<typeof useRowsInView>[0],
  { activeRow, ...rows }: { rowCount: number; rowHeight: number; activeRow: number },
): number[] {
  const { start, end } = useRowsInView(ref, rows);
  // end is exclusive: start 4 and end 7 give 4, 5 and 6.
  const drawn = Array.from({ length: end - start }, (_, index) => start + index);
  const isDrawn = activeRow < 0 || (activeRow >= start && activeRow < end);
  if (isDrawn) return drawn;
  // The extra row goes to the side where it belongs, so the numbers keep rising and the elements
  // follow the order of the items: row 2 with 4 to 6 in view gives 2, 4, 5, 6.
  return activeRow < start ? [activeRow, ...drawn] : [...drawn, activeRow];
}
