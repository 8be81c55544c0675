import { createElement, type HTMLAttributes, type Ref, useMemo } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import * as styles from './table.css.ts';
import { TableContext, type TableContextValue } from './table-context.ts';
import { TableHeaderCell } from './table-header-cell.tsx';
import { TableBody, TableCell, TableHeader, TableRow } from './table-parts.tsx';

export interface TableProps extends HTMLAttributes<HTMLElement>, Partial<TableContextValue> {
  ref?: Ref<HTMLElement>;
  /** Columns keep the widths of their header cells, and the others share what is left. */
  hasFixedColumns?: boolean;
  /** As high as its container, with the rows at the top. */
  shouldStretchHeight?: boolean;
}

/**
 * Data in columns. Name it by `aria-label`.
 *
 * ```tsx
 * <Table aria-label="Metrics">
 *   <Table.Header>
 *     <Table.Row>
 *       <Table.HeaderCell sortDirection="asc" onSort={turnAround}>Name</Table.HeaderCell>
 *     </Table.Row>
 *   </Table.Header>
 *   <Table.Body>
 *     <Table.Row onClick={open}>
 *       <Table.Cell>Visits</Table.Cell>
 *     </Table.Row>
 *   </Table.Body>
 * </Table>
 * ```
 */
export function Table({
  isNative = true,
  spacing = 'medium',
  verticalAlign = 'center',
  hasDividers = false,
  hasFixedColumns = false,
  shouldStretchHeight = false,
  className,
  children,
  ...others
}: TableProps) {
  const settings = useMemo(
    () => ({ isNative, spacing, verticalAlign, hasDividers }),
    [isNative, spacing, verticalAlign, hasDividers],
  );
  const table = createElement(
    isNative ? 'table' : 'div',
    {
      ...(!isNative && { role: 'table' }),
      ...others,
      className: joinClasses('tvm-Table', styles.table({ hasFixedColumns }), className),
    },
    children,
  );
  return (
    <TableContext value={settings}>
      {shouldStretchHeight ? <div className={styles.stretched}>{table}</div> : table}
    </TableContext>
  );
}
Table.displayName = 'Table';
Table.Header = TableHeader;
Table.Body = TableBody;
Table.Row = TableRow;
Table.Cell = TableCell;
Table.HeaderCell = TableHeaderCell;
