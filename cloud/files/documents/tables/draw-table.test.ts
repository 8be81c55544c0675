/*
 * Writes workbooks and delimited texts as table pages and compares the rows with what a reader
 * should see. The workbooks are archives of hand-written markup with just the parts that a case
 * needs; the texts go in as plain bytes. Both end in the same kind of page, so one helper splits
 * the output into lines.
 */
import { strToU8, zipSync } from 'fflate';
import { expect, it } from 'vitest';
import { drawTable } from './draw-table.ts';

/**
 * Drops what comes before the first line break. For a workbook, 0 is then the name of the sheet, 1
 * the start of the table and 2 its first row.
 */
const rowsOf = (page: Uint8Array) => new TextDecoder().decode(page).split('\n').slice(1);

const pack = (parts: Record<string, string>) =>
  zipSync(Object.fromEntries(Object.entries(parts).map(([name, text]) => [name, strToU8(text)])));

it('writes the values of a workbook as its program shows them', () => {
  // The hidden sheet shares the markup of the first, so showing it would repeat the rows. B3 lies
  // under the merged A3 and is skipped, while XFD2 has only a look and must not widen its row to
  // 16,384 columns. Day 0 becomes 1904-01-01 after 1462 days are added, but the 1.5 days in D3 are
  // a duration and stay 36 hours.
  const parts = {
    'xl/workbook.xml':
      '<workbook><workbookPr date1904="1"/><sheets><sheet name="Prices &amp; sizes" r:id="r1"/><sheet name="Notes" state="hidden" r:id="r2"/></sheets></workbook>',
    'xl/_rels/workbook.xml.rels':
      '<Relationship Id="r1" Target="worksheets/sheet1.xml"/><Relationship Id="r2" Target="worksheets/sheet1.xml"/>',
    'xl/SharedStrings.xml':
      '<sst><si><t>Article</t></si><si><r><t>Price, m</t></r><r><rPr><vertAlign val="superscript"/></rPr><t>2</t></r><rPh><t>x</t></rPh></si></sst>',
    'xl/styles.xml':
      '<numFmts><numFmt numFmtId="164" formatCode="#,##0.00 [$€-407]"/></numFmts><fonts><font/><font><strike/></font></fonts><cellXfs><xf numFmtId="0"/><xf numFmtId="164"/><xf numFmtId="14"/><xf numFmtId="46"/><xf numFmtId="0" fontId="1"/></cellXfs>',
    'xl/worksheets/sheet1.xml': `<sheetData>
      <row r="1"><c r="A1" t="s"><v>0</v></c><c r="B1" t="s"><v>1</v></c></row>
      <row r="2"><c r="A2" t="inlineStr"><is><t>Buoy_x000D_
 2</t></is></c><c r="B2" s="1"><f>1+1</f><v>1249.5</v></c><c r="D2" s="2"><v>0</v></c><c r="XFD2" s="1"/></row>
      <row r="3"><c r="A3" t="str"><v>Without VAT</v></c><c r="B3"/><c r="C3" s="4"><v>12</v></c><c r="D3" s="3"><v>1.5</v></c></row>
      </sheetData><mergeCells><mergeCell ref="A3:B3"/></mergeCells>`,
  };
  const archive = pack(parts);
  expect(rowsOf(drawTable('xlsx', archive))).toEqual([
    '<h2>Prices &#38; sizes</h2>',
    '<table>',
    '<tr><th>Article<th>Price, m²',
    '<tr><td>Buoy',
    ' 2<td>1,249.50 €<td><td>1904-01-01',
    '<tr><td colspan="2">Without VAT<td>1\u03362\u0336<td>36:00:00',
    '</table>',
  ]);
});

it('shows neither rows nor columns that a workbook hides, and formulas that nothing has calculated', () => {
  // Cells without a place take the next column, so the 4 of the first row stands in D. With B and
  // C hidden, D is the second column that can be seen, and the merged A4:D4 shrinks from four
  // columns to two.
  const parts = {
    'xl/workbook.xml': '<workbook><sheets><sheet name="Wages" r:id="r1"/></sheets></workbook>',
    'xl/_rels/workbook.xml.rels': '<Relationship Id="r1" Target="worksheets/sheet1.xml"/>',
    'xl/worksheets/sheet1.xml': `<cols><col min="2" max="3" hidden="1"/></cols><sheetData>
      <row><c><v>1</v></c><c><v>2</v></c><c/><c><v>4</v></c></row>
      <row r="2" hidden="1"><c r="A2"><v>5</v></c></row>
      <row r="3"><c r="A3"><v>6</v></c><c r="D3"><f>SUM(D1:D2)</f><v></v></c></row>
      <row r="4"><c r="A4"><v>7</v></c><c r="E4"><v>8</v></c></row>
      <row><c t="d"><v>2026-01-05T00:00:00.000Z</v></c><c/><c/><c t="d"><v>2026-01-05T13:30:00Z</v></c></row>
      </sheetData><mergeCells><mergeCell ref="A4:D4"/></mergeCells>`,
  };
  const archive = pack(parts);
  expect(rowsOf(drawTable('xlsx', archive)).slice(2, -1)).toEqual([
    '<tr><td>1<td>4',
    '<tr><td>6<td>=SUM(D1:D2)',
    '<tr><td colspan="2">7<td>8',
    '<tr><td>2026-01-05<td>2026-01-05 13:30:00',
  ]);
});

it('leaves sums that a program has not calculated as formulas, and reads texts in blocks', () => {
  // The stored 0 of B1 and B2 is no result, as the workbook asks to be calculated when it is
  // opened; the 2 in C2 is kept. B2 borrows the formula of B1 one row further down, so A1 becomes
  // A2 but $A$9 stays. A formula is no column name, so the first row isn't a head.
  const parts = {
    'xl/workbook.xml': `<workbook><sheets><sheet name='Invoice' x:id='r1'/></sheets><calcPr fullCalcOnLoad="1"/></workbook>`,
    'xl/_rels/workbook.xml.rels': `<Relationship Id='r1' Target='worksheets/sheet1.xml'/>`,
    'xl/worksheets/sheet1.xml': `<sheetData>
      <row><c r='A1' t='inlineStr'><is><t><![CDATA[Rent & heating]]></t></is></c><c r='B1'><f t='shared' si='0'>A1*$A$9+'June 1'!A1</f><v>0</v></c></row>
      <row><c r='A2'><v>0</v></c><c r='B2'><f t='shared' si='0'/><v>0</v></c><c r='C2'><f>1+1</f><v>2</v></c></row>
      </sheetData>`,
  };
  expect(rowsOf(drawTable('xlsx', pack(parts))).slice(2, -1)).toEqual([
    '<tr><td>Rent &#38; heating<td>=A1*$A$9+&#39;June 1&#39;!A1',
    '<tr><td>0<td>=A2*$A$9+&#39;June 1&#39;!A2<td>2',
  ]);
});

it('reads tables of other countries', () => {
  const text = Buffer.from('sep=;\r\nArtikel;Größe\nTür;"groß; schwer"\n', 'latin1');
  expect(rowsOf(drawTable('csv', text))).toEqual([
    '<table>',
    '<tr><th>Artikel<th>Größe',
    '<tr><td>Tür<td>groß; schwer',
    '</table>',
  ]);
});

it('tells what parts values from the commas in them', () => {
  // The first line has four values, but the three below have three each, and the most frequent
  // number decides. Commas would part just two of these lines alike.
  const journal =
    '"EXTF";700;"Journal";1001\nAmount;Base;Account\n1200,50;1200,50;4210\n-80,10;80,10;1200\n';
  // In the first text semicolons and commas both give two rows of two values, and the semicolon
  // wins because it is tried earlier. In the last one, quoted values are emptied before counting,
  // so only the commas between them are left.
  const tables = ['Rent;-1200,50\nGas;80,10\n', journal, 'Ann,"a; b"\n"Bo, Cy","c; d"\n'];
  expect(tables.map((text) => rowsOf(drawTable('csv', Buffer.from(text))).at(-2))).toEqual([
    '<tr><td>Gas<td>80,10',
    '<tr><td>-80,10<td>80,10<td>1200',
    '<tr><td>Bo, Cy<td>c; d',
  ]);
});

// The three looks reach the same -26:20 in different ways: the first has no part for negative
// numbers and gets a minus, the second writes its own, and the third tells them by red alone, so
// the minus is added afterwards.
it('writes hours that are owed, and long numbers that are kept as text', () => {
  const parts = {
    'xl/workbook.xml': '<workbook><sheets><sheet name="Hours" r:id="r1"/></sheets></workbook>',
    'xl/_rels/workbook.xml.rels': '<Relationship Id="r1" Target="worksheets/sheet1.xml"/>',
    'xl/styles.xml':
      '<numFmts><numFmt numFmtId="164" formatCode="[h]:mm"/><numFmt numFmtId="165" formatCode="[h]:mm;[Red]-[h]:mm"/><numFmt numFmtId="166" formatCode="[h]:mm;[Red][h]:mm"/></numFmts><cellXfs><xf numFmtId="49"/><xf numFmtId="164"/><xf numFmtId="165"/><xf numFmtId="166"/></cellXfs>',
    'xl/worksheets/sheet1.xml': `<sheetData><row><c s="0"><v>4006381333931</v></c>${[1, 2, 3]
      .map((look) => `<c s="${look}"><v>${-(26 + 1 / 3) / 24}</v></c>`)
      .join('')}</row></sheetData>`,
  };
  expect(rowsOf(drawTable('xlsx', pack(parts)))[2]).toBe(
    '<tr><td>4006381333931<td>-26:20<td>-26:20<td>-26:20',
  );
});

// A minus is added only if the look names a colour, writes the positive number the same way and
// shows a figure other than 0. So -0.001 stays 0.00, and neither "Cr" nor brackets get a second
// sign.
it('keeps the sign of amounts that a workbook writes in red alone, and all figures of long numbers', () => {
  const parts = {
    'xl/workbook.xml': '<workbook><sheets><sheet name="Journal" r:id="r1"/></sheets></workbook>',
    'xl/_rels/workbook.xml.rels': '<Relationship Id="r1" Target="worksheets/sheet1.xml"/>',
    'xl/styles.xml':
      '<numFmts><numFmt numFmtId="164" formatCode="#,##0.00;[Red]#,##0.00"/><numFmt numFmtId="165" formatCode="0.00;0.00&quot; Cr&quot;"/></numFmts><cellXfs><xf numFmtId="0"/><xf numFmtId="164"/><xf numFmtId="165"/><xf numFmtId="40"/></cellXfs>',
    'xl/worksheets/sheet1.xml': `<sheetData><row>
      <c s="1"><v>-1234.5</v></c><c s="1"><v>1234.5</v></c><c s="1"><v>-0.001</v></c><c s="2"><v>-2</v></c><c s="3"><v>-2</v></c>
      <c><v>4006381333931</v></c><c><v>123456789.55</v></c></row></sheetData>`,
  };
  const archive = pack(parts);
  expect(rowsOf(drawTable('xlsx', archive))[2]).toBe(
    '<tr><td>-1,234.50<td>1,234.50<td>0.00<td>2.00 Cr<td>(2.00)<td>4006381333931<td>123456789.55',
  );
});
