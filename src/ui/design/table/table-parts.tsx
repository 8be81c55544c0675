/*
 * Renders the header, body, rows and cells of a table, each reading from TableContext whether to
 * be a table element or a div with a role. Because the settings come through the context, they are
 * given once on the table and needn't be repeated on its parts. In each part the caller's
 * attributes follow the defaults and can replace them, while class names are added to. Rows also
 * handle presses and keys.
 */
import {
  createElement,
  type HTMLAttributes,
  type KeyboardEvent,
  type MouseEvent,
  type Ref,
  type TdHTMLAttributes,
  useContext,
} from 'react';
import { activateOnEnterOrSpace } from '../element/activate-on-enter-or-space.ts';
import { isOnControl } from '../element/is-on-control.ts';
import { joinClasses } from '../element/join-classes.ts';
import * as styles from './table.css.ts';
import { TableContext } from './table-context.ts';

type PartProps = HTMLAttributes<HTMLElement> & { ref?: Ref<HTMLElement> };

/** The row with the names of the columns. */
export function TableHeader({ className, ...others }: PartProps) {
  const { isNative } = useContext(TableContext);
  // Spreading false adds nothing, so a thead is left with the role it has by itself.
  return createElement(isNative ? 'thead' : 'div', {
    ...(!isNative && { role: 'rowgroup' }),
    ...others,
    className: joinClasses('tvm-Table-header', styles.header, className),
  });
}
TableHeader.displayName = 'Table.Header';

export function TableBody({ className, ...others }: PartProps) {
  const { isNative } = useContext(TableContext);
  return createElement(isNative ? 'tbody' : 'div', {
    ...(!isNative && { role: 'rowgroup' }),
    ...others,
    className: joinClasses('tvm-Table-body', styles.body, className),
  });
}
TableBody.displayName = 'Table.Body';

export interface TableRowProps extends Omit<PartProps, 'onClick'> {
  /** Opens what the row stands for. The Enter key and the space bar do the same. */
  onClick?: ((event: MouseEvent<HTMLElement>) => void) | undefined;
  /** Whether the row can be pressed; by default when it has `onClick`. */
  isSelectable?: boolean;
  isSelected?: boolean;
}

export function TableRow({
  onClick,
  isSelectable = onClick !== undefined,
  isSelected = false,
  onKeyDown,
  className,
  ...others
}: TableRowProps) {
  const { isNative, hasDividers } = useContext(TableContext);
  // A data attribute set to false would be written as "false" and still match the selector
  // [data-selected], so an unselected row passes undefined, which leaves it out. The two handlers
  // stand after the caller's attributes so that these can't displace them.
  return createElement(isNative ? 'tr' : 'div', {
    ...(!isNative && { role: 'row' }),
    ...(isSelectable && { tabIndex: 0 }),
    'data-selected': isSelected || undefined,
    ...others,
    className: joinClasses(
      'tvm-Table-row',
      isSelectable && 'tvm-Table-row--isSelectable',
      isSelected && 'tvm-Table-row--isSelected',
      styles.row({ isSelectable, hasDividers }),
      className,
    ),
    onClick(event: MouseEvent<HTMLElement>) {
      // A press on a control inside the row, such as a button in a cell, belongs to that control.
      // With isSelectable set to false, onClick isn't called at all.
      if (isSelectable && !isOnControl(event.currentTarget, event.target)) onClick?.(event);
    },
    onKeyDown(event: KeyboardEvent<HTMLElement>) {
      onKeyDown?.(event);
      // The caller's handler has run by now, and can keep a key from activating the row by
      // preventDefault.
      if (isSelectable && !event.defaultPrevented) activateOnEnterOrSpace(event);
    },
  });
}
TableRow.displayName = 'Table.Row';

/**
 * The align of HTML has other values than the one declared below, so it must be left out before it
 * can be redefined.
 */
export interface TableCellProps extends Omit<TdHTMLAttributes<HTMLElement>, 'align' | 'width'> {
  ref?: Ref<HTMLElement>;
  /** "end" for numbers, which then stand below each other. */
  align?: 'start' | 'end';
  /** The cell that names its row. */
  isRowHeader?: boolean;
}

export function TableCell({
  align = 'start',
  isRowHeader = false,
  className,
  ...others
}: TableCellProps) {
  const { isNative, spacing, verticalAlign } = useContext(TableContext);
  // A row header is a th with scope="row" or a div with the role rowheader.
  return createElement(isNative ? (isRowHeader ? 'th' : 'td') : 'div', {
    ...(!isNative && { role: isRowHeader ? 'rowheader' : 'cell' }),
    ...(isNative && isRowHeader && { scope: 'row' }),
    ...others,
    className: joinClasses(
      'tvm-Table-cell',
      styles.cell({ spacing, verticalAlign, align }),
      className,
    ),
  });
}
TableCell.displayName = 'Table.Cell';
