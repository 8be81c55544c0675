/*
 * Checks in a real browser what the diff table says about each line, and that a long diff is drawn
 * in pages as the reader scrolls.
 */
import { expect, it } from 'vitest';
import { page } from 'vitest/browser';
import type { DiffLine } from '#runtime/text/line-diff.ts';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { LineDiffTable } from './line-diff-table.tsx';

it('tells of each line where it stood and what became of it', async () => {
  const lines: DiffLine[] = [
    { type: 'separator', text: '' },
    { type: 'removed', text: '  old', oldLineNumber: 7 },
    { type: 'added', text: '  new', newLineNumber: 7 },
  ];
  await renderInTheme(<LineDiffTable label="Changes" lines={lines} />);
  const table = page.getByRole('table', { name: 'Changes' });
  await expect.element(table.getByRole('columnheader', { name: 'Previous line' })).toBeVisible();
  await expect.element(table.getByRole('cell', { name: 'Unchanged lines hidden' })).toBeVisible();
  // Skips the header row and the separator.
  const rows = table.getByRole('row').elements().slice(2);
  // A line without a number on one side leaves that cell empty, and leading spaces survive.
  expect(rows.map((row) => [...row.children].map((cell) => cell.textContent))).toEqual([
    ['7', '', '-', '  old'],
    ['', '7', '+', '  new'],
  ]);
});

it('draws a long text as far as it is read', async () => {
  const lines = Array.from({ length: 1200 }, (_, index) => ({
    type: 'added' as const,
    text: `line ${index + 1}`,
    newLineNumber: index + 1,
  }));
  const { container } = await renderInTheme(
    <section style={{ height: 200, overflow: 'auto' }}>
      <LineDiffTable label="Changes" lines={lines} />
    </section>,
  );
  const scroller = container.querySelector('section');
  const countRows = () => container.querySelectorAll('tbody tr').length;
  // One page is 400 rows and the end marker, two are 801 in all, so this holds until the third
  // page is drawn.
  expect(countRows()).toBeLessThan(1000);
  // Scrolls again on each poll, because every new page moves the end further down.
  const toEnd = () => {
    scroller?.scrollTo(0, scroller.scrollHeight);
    return countRows();
  };
  // Exactly 1200 also shows that the end marker is gone.
  await expect.poll(toEnd).toBe(1200);
});
