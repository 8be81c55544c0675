import { TableHeaderCell } from './table-header-cell.tsx';

/** Parts of tables. */
export const Table = { HeaderCell: TableHeaderCell };
