/*
 * Checks in a browser how header cells tell their sorting and how rows are opened. The first test
 * renders a header cell alone for each direction; the second builds a whole table, once of table
 * elements and once of divs, and expects the same behaviour from both.
 */
import { expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { Table } from './table.tsx';
import type { SortDirection } from './table-header-cell.tsx';

it.each<[SortDirection | undefined, string | null, boolean]>([
  ['asc', 'ascending', true],
  ['desc', 'descending', true],
  ['none', null, false],
  [undefined, null, false],
])('tells how a column is sorted: %s', async (sortDirection, ariaSort, isActive) => {
  const onSort = vi.fn();
  // Without a Table around it the cell falls back on the context's default and is a div, found
  // here by its role.
  const { container } = await renderInTheme(
    <Table.HeaderCell sortDirection={sortDirection} onSort={onSort}>
      Name
    </Table.HeaderCell>,
  );
  const cell = page.getByRole('columnheader', { name: 'Name' });
  // A missing attribute reads as null, which is what 'none' and undefined both give; the button
  // tells these two apart.
  expect(cell.element().getAttribute('aria-sort')).toBe(ariaSort);
  expect(container.querySelector('.tvm-Table-header-sort-button--sort-active') !== null).toBe(
    isActive,
  );
  const button = cell.getByRole('button').query();
  expect(button !== null).toBe(sortDirection !== undefined);
  // Without a direction there is nothing to press, and the case ends here.
  if (!button) return;
  await page.getByRole('button').click();
  expect(onSort).toHaveBeenCalledOnce();
});

it.each([true, false])(
  'opens a row by press and key, not by its buttons; native: %s',
  async (isNative) => {
    const onOpen = vi.fn();
    const onRemove = vi.fn();
    await renderInTheme(
      <Table aria-label="Files" isNative={isNative}>
        <Table.Header>
          <Table.Row>
            <Table.HeaderCell>Name</Table.HeaderCell>
            <Table.HeaderCell sortDirection="none">Size</Table.HeaderCell>
          </Table.Row>
        </Table.Header>
        <Table.Body>
          <Table.Row onClick={onOpen}>
            <Table.Cell isRowHeader>Protocol</Table.Cell>
            <Table.Cell>
              <button type="button" onClick={onRemove}>
                Remove
              </button>
            </Table.Cell>
          </Table.Row>
        </Table.Body>
      </Table>,
    );
    const table = page.getByRole('table', { name: 'Files' });
    const left = (role: 'rowheader' | 'columnheader', name: string) =>
      table.getByRole(role, { name }).element().getBoundingClientRect().left;
    // Equal left edges show that header and body share one set of columns, also when made of divs.
    expect(left('rowheader', 'Protocol')).toBe(left('columnheader', 'Name'));
    await table.getByRole('button', { name: 'Remove' }).click();
    expect(onRemove).toHaveBeenCalledOnce();
    // Has to be checked before the row itself is pressed below.
    expect(onOpen).not.toHaveBeenCalled();
    await table.getByText('Protocol').click();
    (table.getByRole('row', { name: 'Protocol Remove' }).element() as HTMLElement).focus();
    await userEvent.keyboard('{Enter} ');
    // One call from the press on the name, one from Enter and one from the space that ends the key
    // string.
    expect(onOpen).toHaveBeenCalledTimes(3);
  },
);
