/*
 * Renders the heading of one table column, as a table element or as a div with the matching role,
 * whichever the surrounding TableContext asks for. The sort direction decides what stands inside:
 * with one, the children go into a button that shows the direction by a glyph and reports presses
 * through onSort; without one, they stand in the cell as they are. The direction is the caller's
 * to keep, since nothing here stores or changes it.
 */
import { ArrowDown, ArrowUp, ChevronsUpDown } from 'lucide-react';
import { createElement, type HTMLAttributes, type MouseEvent, useContext } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { createGlyph } from '../icons/glyph.tsx';
import { UIIcon } from '../icons/ui-icon.tsx';
import * as styles from './table.css.ts';
import { TableContext } from './table-context.ts';

export type SortDirection = 'asc' | 'desc' | 'none';

export interface TableHeaderCellProps extends HTMLAttributes<HTMLElement> {
  /** Absent for a column that can't be sorted. */
  sortDirection?: SortDirection | undefined;
  /**
   * Reached only through the button, so it is not called while sortDirection is absent.
   */
  onSort?: ((event: MouseEvent<HTMLButtonElement>) => void) | undefined;
}

const sortGlyphs = {
  asc: createGlyph(ArrowUp),
  desc: createGlyph(ArrowDown),
  none: createGlyph(ChevronsUpDown),
};

/**
 * With undefined for 'none', React leaves the attribute out, whereas 'desc' is written as
 * "descending".
 */
const ariaSort = { asc: 'ascending', desc: 'descending', none: undefined } as const;

/** The name of a column, with a button where the table can be sorted by it. */
export function TableHeaderCell({
  sortDirection,
  onSort,
  className,
  children,
  ...others
}: TableHeaderCellProps) {
  // Outside of a Table the context's default applies, and a cell with children becomes a div with
  // the role columnheader.
  const { isNative } = useContext(TableContext);
  const isSortable = sortDirection !== undefined;
  const isSorted = isSortable && sortDirection !== 'none';
  // A column of buttons needs no name, and an empty heading would be read as a fault.
  const isHeading = Boolean(children);
  const emptyCell = {
    tagName: isNative ? 'td' : 'div',
    attributes: isNative ? {} : { role: 'cell' },
  };
  const heading = {
    tagName: isNative ? 'th' : 'div',
    attributes: isNative ? { scope: 'col' } : { role: 'columnheader' },
  };
  const { tagName, attributes } = isHeading ? heading : emptyCell;
  // The caller's attributes come after the role and aria-sort and can replace them, while class
  // names are joined.
  return createElement(
    tagName,
    {
      ...attributes,
      'aria-sort': sortDirection && ariaSort[sortDirection],
      ...others,
      className: joinClasses(
        className,
        'tvm-Table-header-cell',
        isNative && 'tvm-Table-header-cell--isNative',
        isSortable && 'tvm-Table-header-cell--isSortable',
        isSorted && 'tvm-Table-header-cell--isSorted',
        styles.headerCell({ isNative, isSortable }),
      ),
    },
    sortDirection ? (
      <button
        type="button"
        onClick={onSort}
        className={joinClasses(
          'tvm-Table-header-sort-button',
          isSorted && 'tvm-Table-header-sort-button--sort-active',
          styles.sortButton({ isSortActive: isSorted }),
        )}
      >
        <span>{children}</span>
        <UIIcon src={sortGlyphs[sortDirection]} size="small" />
      </button>
    ) : (
      children
    ),
  );
}
TableHeaderCell.displayName = 'Table.HeaderCell';
