import { useState } from 'react';
import type { Examples } from '../gallery/examples.ts';
import { Table } from './table.ts';
import { TableContext } from './table-context.ts';
import type { SortDirection } from './table-header-cell.tsx';

export const examples: Examples = {
  'Table.HeaderCell': () => <HeaderRow />,
};

const native = { isNative: true };

function HeaderRow() {
  const [direction, setDirection] = useState<SortDirection>('asc');
  return (
    <TableContext value={native}>
      <table>
        <thead>
          <tr>
            <Table.HeaderCell
              sortDirection={direction}
              onSort={() => setDirection(direction === 'asc' ? 'desc' : 'asc')}
            >
              Name
            </Table.HeaderCell>
            <Table.HeaderCell sortDirection="none">Last edited</Table.HeaderCell>
            <Table.HeaderCell>Owner</Table.HeaderCell>
          </tr>
        </thead>
      </table>
    </TableContext>
  );
}
