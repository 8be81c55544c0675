/*
 * Shows the table in two forms for the gallery: one of table elements that can be sorted and has a
 * selected row, and one of divs with small spacing. The first keeps its sort direction and opened
 * row in state, and derives the order of its rows from them on each render.
 */
import { useState } from 'react';
import { Button } from '../button/button.tsx';
import type { Examples } from '../gallery/examples.ts';
import { Table } from './table.tsx';

export const examples: Examples = {
  // Rendered as a component of its own, so that the state hooks belong to Content and not to
  // whoever calls this function.
  Table: () => <Content />,
  'Other elements, tight': () => (
    <Table aria-label="Files" isNative={false} spacing="small">
      <Table.Header>
        <Table.Row>
          <Table.HeaderCell>Name</Table.HeaderCell>
          <Table.HeaderCell>Size</Table.HeaderCell>
        </Table.Row>
      </Table.Header>
      <Table.Body>
        <Table.Row>
          <Table.Cell isRowHeader>2027-01-12 protocol.pdf</Table.Cell>
          <Table.Cell>1.5 MB</Table.Cell>
        </Table.Row>
      </Table.Body>
    </Table>
  ),
};

/**
 * The names serve as row keys and as the mark of the opened row, so they must differ from each
 * other.
 */
const stacks = [
  { name: 'Launch plan', publisher: 'Ada Quist', items: 14 },
  { name: 'Partner handbook', publisher: 'Nadia Haddad', items: 131 },
  { name: 'Seawater certification', publisher: 'Mei Tanaka', items: 8 },
];

function Content() {
  const [direction, setDirection] = useState<'asc' | 'desc'>('asc');
  const [opened, setOpened] = useState('Partner handbook');
  // Multiplying the comparison by -1 turns the order around: 'asc' begins with Launch plan, 'desc'
  // with Seawater certification. The rows are sorted in a copy, because sort works in place and
  // would reorder the shared array.
  const sign = direction === 'asc' ? 1 : -1;
  return (
    <Table aria-label="Published stacks" hasDividers hasFixedColumns>
      <Table.Header>
        <Table.Row>
          <Table.HeaderCell
            sortDirection={direction}
            onSort={() => setDirection(direction === 'asc' ? 'desc' : 'asc')}
          >
            Name
          </Table.HeaderCell>
          <Table.HeaderCell sortDirection="none">Publisher</Table.HeaderCell>
          <Table.HeaderCell style={{ width: 80, textAlign: 'end' }}>Items</Table.HeaderCell>
          <Table.HeaderCell style={{ width: 120 }} />
        </Table.Row>
      </Table.Header>
      <Table.Body>
        {[...stacks]
          .sort((a, b) => sign * a.name.localeCompare(b.name))
          .map(({ name, publisher, items }) => (
            <Table.Row key={name} isSelected={opened === name} onClick={() => setOpened(name)}>
              <Table.Cell isRowHeader>{name}</Table.Cell>
              <Table.Cell>{publisher}</Table.Cell>
              <Table.Cell align="end">{items}</Table.Cell>
              <Table.Cell align="end">
                <Button variant="transparent">Unpublish</Button>
              </Table.Cell>
            </Table.Row>
          ))}
      </Table.Body>
    </Table>
  );
}
