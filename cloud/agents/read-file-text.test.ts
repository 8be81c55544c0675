/*
 * Builds a tiny workbook in memory, a zip of three XML parts, and expects its sheet name and rows
 * as lines of text.
 */
import { strToU8, zipSync } from 'fflate';
import { expect, it } from 'vitest';
import { readFileText } from './read-file-text.ts';

it('reads a workbook as clients do', async () => {
  // The text goes into the XML unescaped, so it must not contain an ampersand or an angle bracket.
  const cell = (text: string | number) => `<c t="inlineStr"><is><t>${text}</t></is></c>`;
  const row = (...cells: (string | number)[]) => `<row>${cells.map(cell).join('')}</row>`;
  const parts = {
    'xl/workbook.xml': '<workbook><sheets><sheet name="Prices" r:id="r1"/></sheets></workbook>',
    'xl/_rels/workbook.xml.rels':
      '<Relationships><Relationship Id="r1" Target="worksheets/sheet1.xml"/></Relationships>',
    'xl/worksheets/sheet1.xml': `<worksheet><sheetData>${row('Article', 'Price')}${row('Buoy, large', 990)}</sheetData></worksheet>`,
  };
  const files = Object.entries(parts).map(([name, text]) => [name, strToU8(text)]);
  // The comma inside "Buoy, large" is what calls for the quotes.
  expect(await readFileText('prices.xlsx', zipSync(Object.fromEntries(files)))).toBe(
    'Prices\nArticle,Price\n"Buoy, large",990',
  );
});
