/*
 * Draws large tables in a real browser, with the thread at work, and checks both what is in the
 * document and what a copy holds. The waiting assertions are needed because cells arrive by
 * message after drawing and after each scroll.
 */
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { startTestProcess } from '#runtime/test-process.ts';
import { renderInViewer } from '../testing/render-in-viewer.tsx';
import { TableView } from './table-view.tsx';

test('of a large table there are only the cells in view, and it says what is missing', async () => {
  const columns = Array.from({ length: 300 }, (_, column) => column);
  const rows = Array.from({ length: 5000 }, (_, row) => {
    return `<tr>${columns.map((column) => `<td>${row + 1}/${column}`).join('')}`;
  });
  const head = `<tr>${columns.map((column) => `<th>Column ${column}`).join('')}`;
  // Some 1.5 million cells: 5001 rows of 300 columns.
  const html = `<table data-is-cut>${head}${rows.join('')}</table>`;
  const onShown = vi.fn();
  await renderInViewer(
    <TableView html={html} name="Wide.csv" onShown={onShown} setLocalError={() => {}} />,
  );
  await expect.element(page.getByText('1/0', { exact: true })).toBeVisible();
  expect(onShown).toHaveBeenCalled();
  // The row of names counts as well, so 5000 rows of values make 5001.
  await expect.element(page.getByText(/first 5,001 rows/)).toBeVisible();
  const viewport = page.getByRole('region', { name: 'Wide.csv' }).element();
  // The far corner lies outside the first range in both directions, so its cells have to be asked
  // for anew.
  viewport.scrollTo(viewport.scrollWidth, viewport.scrollHeight);
  await expect.element(page.getByText('5000/299', { exact: true })).toBeVisible();
  // The names of the columns stay.
  await expect.element(page.getByText('Column 299', { exact: true })).toBeVisible();
  // Cells that have left the range must be gone, not only hidden.
  expect(document.querySelectorAll('td').length).toBeLessThan(3000);
});

test('who copies all of a large table gets all of its rows, not only those in view', async () => {
  const rows = Array.from({ length: 5000 }, (_, row) => `<tr><td>${row + 1}<td>5" wide`);
  const copyToClipboard = vi.fn(async (_: string) => {});
  startTestProcess().provide('platform-actions', { copyToClipboard });
  await renderInViewer(
    <TableView
      html={`<table>${rows.join('')}</table>`}
      name="Long.csv"
      onShown={() => {}}
      setLocalError={() => {}}
    />,
  );
  // The click brings the focus into the table, so that the keys reach its handlers.
  await page.getByText('12', { exact: true }).click();
  await userEvent.keyboard('{Control>}ac{/Control}');
  await vi.waitFor(() => expect(copyToClipboard).toHaveBeenCalledOnce());
  const lines = copyToClipboard.mock.calls[0]?.[0].split('\n');
  // There is no row of names here, so 5000 lines remain. The quote within the value is doubled,
  // and the value stands in quotes itself.
  expect([lines?.length, lines?.at(-1)]).toEqual([5000, '5000\t"5"" wide"']);
});
