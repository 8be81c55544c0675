import { expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { Table } from './table.ts';
import type { SortDirection } from './table-header-cell.tsx';

it.each<[SortDirection | undefined, string | null, boolean]>([
  ['asc', 'ascending', true],
  ['desc', 'descending', true],
  ['none', null, false],
  [undefined, null, false],
])('tells how a column is sorted: %s', async (sortDirection, ariaSort, isActive) => {
  const onSort = vi.fn();
  const { container } = await renderInTheme(
    <Table.HeaderCell sortDirection={sortDirection} onSort={onSort}>
      Name
    </Table.HeaderCell>,
  );
  const cell = page.getByRole('columnheader', { name: 'Name' });
  expect(cell.element().getAttribute('aria-sort')).toBe(ariaSort);
  expect(container.querySelector('.tvm-Table-header-sort-button--sort-active') !== null).toBe(
    isActive,
  );
  const button = cell.getByRole('button').query();
  expect(button !== null).toBe(sortDirection !== undefined);
  if (!button) return;
  await page.getByRole('button').click();
  expect(onSort).toHaveBeenCalledOnce();
});
