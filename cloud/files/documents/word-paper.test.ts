/*
 * Lays out a small rich text and checks by the horizontal place of each box that an empty cell
 * still holds its column open.
 */
import { expect, it } from 'vitest';
import { openRichText } from './word-paper.ts';

it('draws the tables of rich texts, with the gaps in them', async () => {
  const row = (...cells: string[]) => `${cells.map((text) => `${text}\\cell `).join('')}\\row `;
  const text = `{\\rtf1\\ansi Dear Ms F\\'e4rber\\par 1.\\tab Costs\\par ${row('Rent', '1,200', '5')}${row('Gas', '', '80')}}`;
  const { boxes } = await openRichText(Buffer.from(text)).read(0);
  const columns = Object.groupBy(boxes, ({ r: [x = 0] }) => Math.round(x));
  // Keys that are whole numbers come in ascending order, so the columns are listed from left to
  // right.
  expect(Object.values(columns).map((column) => column?.map(({ t }) => t))).toEqual([
    ['Dear Ms Färber', '1.', 'Rent', 'Gas'],
    ['Costs'],
    ['1,200'],
    ['5', '80'],
  ]);
});
