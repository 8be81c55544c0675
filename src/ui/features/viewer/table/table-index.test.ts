/*
 * Checks that tables are found in markup with and without end tags, that cells land in their
 * columns, and that widths are taken from far down a table too.
 */
import { expect, test } from 'vitest';
import { indexTables, readRow } from './table-index.ts';

test('cells of a page are found by their rows and columns, with and without end tags', () => {
  const page = `<meta charset="utf-8"><h2>Prices &amp; sizes</h2>
    <table data-is-cut>
    <tr><th>Article<th>Price<th>Note
    <tr><td>Rope &#38; ring<td>89.00 €<td>
    <tr><td colspan="2">Without VAT<td><b>New</b> here
    </table><h2>Empty</h2><table></table>
    <table border="1"><tbody><tr><td>1</td><td>2</td></tr></tbody></table>`;
  const [prices, plain, ...others] = indexTables(page);
  if (!prices || !plain) throw new Error('Tables are missing');
  expect(others).toEqual([]);
  expect(prices).toMatchObject({ name: 'Prices & sizes', hasHead: true, isCut: true });
  // These are the letters of "Rope & ring", "89.00 €" and "New here". A cell over several columns
  // isn't measured.
  expect(prices.widths).toEqual([11, 7, 8]);
  expect(readRow(page, prices, 1, 0, 3)).toEqual(['Rope & ring', '89.00 €', '']);
  // Column 1 lies under the cell that spans 0 and 1, so it's empty.
  expect(readRow(page, prices, 2, 1, 3)).toEqual(['', 'New here']);
  expect(plain).toMatchObject({ hasHead: false, isCut: false });
  expect(readRow(page, plain, 0, 0, 2)).toEqual(['1', '2']);
});

test('columns have room for the long numbers far below', () => {
  // The first 200 rows have three digits at most; only the samples further down reach five.
  const rows = Array.from({ length: 20_000 }, (_, row) => `<tr><td>${row}`);
  expect(indexTables(`<table>${rows.join('')}</table>`)[0]?.widths).toEqual([5]);
});
