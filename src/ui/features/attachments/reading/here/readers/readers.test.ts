/*
 * Runs the file readers on small documents held in memory and compares the text they give. Zipped
 * or inflated fixtures go through `readFileText` as named files, the number tests chain `readLook`
 * and `toNumberText` without any file, and the PDF tests write a file as plain text for `readPdf`.
 * The last group expects errors instead of text. The pdf.js worker module is imported only for its
 * side effect: it registers its handler on `globalThis`, where pdf.js finds it when it has no
 * thread of its own.
 */
import { deflateSync } from 'node:zlib';
import { inflateSync, strToU8, zipSync } from 'fflate';
import { expect, it } from 'vitest';
import 'pdfjs-dist/legacy/build/pdf.worker.mjs';
import { checkFileText, type FileText } from '../../file-text.ts';
import { readLook, toNumberText } from './numbers.ts';
import { readFileText } from './read-file-text.ts';
import { readPdf } from './read-pdf.ts';

/**
 * Builds an archive with just the parts that a test names, each encoded as UTF-8. The keys become
 * the paths within the archive, so they must be those that the reader looks for.
 */
const pack = (files: Record<string, string>) =>
  zipSync(Object.fromEntries(Object.entries(files).map(([name, text]) => [name, strToU8(text)])));

/**
 * The `inflateSync` of fflate takes bare deflate data, so a fixture packed with a zlib or gzip
 * header would not unpack here.
 */
const unpack = (base64: string) => inflateSync(Buffer.from(base64, 'base64'));

/**
 * The run moved away and the run marked as hidden must both be missing from the text, while "Low "
 * and "water" join into one line. The table row becomes one line with a tab between its cells:
 * "Farrow\t6.5".
 */
const wordDocument = pack({
  'word/document.xml': `<w:document><w:body>
<w:p><w:moveFrom w:id="1"><w:r><w:t>Moved</w:t></w:r></w:moveFrom><w:r><w:rPr><w:vanish/></w:rPr><w:t>Hidden</w:t></w:r><w:r><w:t>Tides &amp; winds</w:t></w:r></w:p><w:p><w:r><w:t xml:space="preserve">Low </w:t><w:t>water</w:t></w:r></w:p>
<w:tbl><w:tr><w:tc><w:p><w:r><w:t>Farrow</w:t></w:r></w:p></w:tc><w:tc><w:p><w:r><w:t>6.5</w:t></w:r></w:p></w:tc></w:tr></w:tbl>
</w:body></w:document>`,
});

/**
 * Covers what surrounds the body: the header comes first, then the body, the footer and the
 * footnotes. The raised 2 has to come out as "²", since "25 m2" would read differently, and a cell
 * that spans two columns leaves an extra tab, hence "Sum\t\t750".
 */
const letter = pack({
  'word/document.xml': `<w:document><w:body>
<w:p><w:r><w:t xml:space="preserve">Rent, 25 m</w:t></w:r><w:r><w:rPr><w:vertAlign w:val="superscript"/></w:rPr><w:t>2</w:t></w:r></w:p>
<w:tbl><w:tr><w:tc><w:tcPr><w:gridSpan w:val="2"/></w:tcPr><w:p><w:r><w:t>Sum</w:t></w:r></w:p></w:tc><w:tc><w:p><w:r><w:t>750</w:t></w:r></w:p></w:tc></w:tr></w:tbl>
<w:sectPr><w:headerReference w:type="default" r:id="h"/><w:footerReference w:type="default" r:id="f"/></w:sectPr></w:body></w:document>`,
  'word/_rels/document.xml.rels':
    '<Relationship Id="h" Target="header1.xml"/><Relationship Id="f" Target="footer1.xml"/>',
  'word/header1.xml': '<w:hdr xmlns:w="w"><w:p><w:r><w:t>Tax number 12</w:t></w:r></w:p></w:hdr>',
  'word/footer1.xml': '<w:ftr xmlns:w="w"><w:p><w:r><w:t>IBAN DE12</w:t></w:r></w:p></w:ftr>',
  'word/footnotes.xml': '<w:footnotes><w:p><w:r><w:t>Without VAT</w:t></w:r></w:p></w:footnotes>',
});

/**
 * A cell's `s` counts into `cellXfs` from 0. Style 1 turns 45000 into 2023-03-15, style 2 turns
 * 0.125 into 12.5%, and style 3 has a struck font, so the 9 in B1 leaves an empty cell. D3 has a
 * formula without a value and is shown as "=B3&C3".
 */
const workbook = pack({
  'xl/workbook.xml':
    '<workbook><sheets><sheet name="Stations" sheetId="1" r:id="rId7"/></sheets></workbook>',
  'xl/_rels/workbook.xml.rels':
    '<Relationships><Relationship Id="rId7" Target="worksheets/sheet1.xml"/></Relationships>',
  'xl/styles.xml':
    '<styleSheet><fonts><font/><font><strike/></font></fonts><cellXfs><xf numFmtId="0"/><xf numFmtId="14"/><xf numFmtId="10"/><xf fontId="1"/></cellXfs></styleSheet>',
  'xl/sharedStrings.xml':
    '<sst><si><t>Name</t></si><si><r><t>Farrow </t></r><r><t>&#x201C;Point&#8221;</t></r></si></sst>',
  'xl/worksheets/sheet1.xml': `<worksheet><sheetData>
<row r="1"><c r="A1" t="s"><v>0</v></c><c r="B1" s="3"><v>9</v></c><c r="C1"><v>6.25</v></c></row>
<row r="2"><c r="A2" t="s"><v>1</v></c><c r="B2" s="1"><v>45000</v></c></row>
<row r="3"><c r="B3" s="2"><v>0.125</v></c><c r="C3"><v>0.30000000000000004</v></c><c r="D3"><f>B3&amp;C3</f><v></v></c></row></sheetData></worksheet>`,
});

/** The same cells as above, as a program of the nineties saves them. */
const oldWorkbook = unpack(
  '7VhLaxRBEP5mdrKPoMlmTQKKkUXwkcSIsghezEPQo4gPzMHLSlwMcbOwLkhOtq+bgigE5mYgP0AvXvSw3jwM6E+IopCL4EFBwdh+XT2T3YQsJJJDDPPNdlf3V1U9M13bNT3z4X3XwtzLPR+xCsNI4I/OINnEOSzpqJMF9VqbZiQzLDrGf4VMmoFMtuH1ziA1xviZeJ+Gi8/eKeQk0FdPfD12Moz/uPuYOmC/1MfRg3cm5neeOPZP0Yax6mTx5hZRvHHXq+jF8xVDJXGpeKNSLkYuO2A0TsNln9eJebQDM8RQuTw0MbGAbvH9ofNNa6aeX8F/j/nN4h2sNc+D1v7nar6/BX+kBT/Qgs+sybdH15NebT9vea/BP3M9ZFVCG9mlkiJzyhO5S6VEQkFkt2rTT/EJdv2ZNCuJNqxM1hWGDWWosFJKaphGvV6nUPB9Db9QommAgPYlHtoYltgPtPjpcEw7ngqHU/aEtDF+Af219uGzr336clwd+CiUNApBQJ7WpvgsJQ5f8jE7OwsaoOCTKPDH4kshV6AviYd8oCzKLKVxsVasTVambz3itDk8fuOo5BtTaHKuWL7eAecsiqjyqOA2Z3hv/jxbk5hGDX15zYik8cIzKxcSHZvnsivy3ICMOMjawT1pq0YAccDEgXd+l5q3Xjefh0SPFffF+oHUB5d9FkcONbUPL7e/jfQ3teeYPYEJ2FTjMqeOh+loYSSSDi5TQx+3Q5jEcr0kdwN0Wkb0btgDdo8avSt6J9Sbu+u16l9fRofdHF6lTGe0afX00T7ReMgjnLQYMWLEiBEjRowY2w4XuGuucM+cxxnZO1cxsyH/Xr4RR98SnHX6RN+LDK7w7FVM4Zpcx9SGrz/H/W3z94x1O2Y3bw7/6fzYGud3wveqhH23YjTtu1EqjJMpS/Fnsm2Lvw==',
);

/** A link, a table row and a second piece of text in another encoding. */
const oldWordDocument = unpack(
  'u3Be8MHCjVIPGdCANQMzw7//nAxsSGKMQMwK4wggxP79//8fxAap/T8KhhQAxR0TMN6YgZgFGr+geGQHYg4g5gRiLiDmBmIeIOYFYj4g5ocmAUEgFgJiYSAWAWJRIBYDYnEgloCmjVEweAF6vmdkZkhMSmaSgXJ1gdgEwuRgcADTrCjq3yyFM5kYKATGDKOA+gCUS9VHg2EU0ASEZKakFisIK3hEBrgG+Xj6eSsoVSgpiCTmpYgqlGfmpRTz+uSXs3tkpmews/MOQ/8nMyQypDG8ZFBg2MjMO5ocRsEQA0EM+UBYAky/rgx5QLqIoZIk/WLA9gCsLQHqCzBwQpoBByDSbmDSIVf1dfB+RhgNUucA7VgYMoQAc1ASQw5DKlnu5wM2O5iQ+h1Y7ccCzKF0OND3RQwpDC5AOpmhlCEX6A5QOBALpIC2o7SniLCfEdZZGgQAvf3/D9on+DuKhxwmBwAA',
);

/** A fee of 12 that somebody has changed into one of 14, and a table. */
const changedWordDocument = unpack(
  '7djrShVRFADg71ieOV20FCIIETGtvHvUzO43NU3TLMuC/lQeNEgPROFz9Dq+RD6CD9BDBKMWCIaeFI7T+n7MbIa9Zthrr4GZtfGjYdOeTsnvunJuZ3CeGiFLTqKWdM8TFNIK4DTO4CzqUP+nBEII/8H7f9Quow3tuIKruIYOdKIL3ehBL/rQjyIGMIghXMcwbmAEN3ELt3EHd3EP9/EAD/EIjzGKMYzjCSYwiaeYwjSeYQazeI45vMBLzOMVXmMBb/A2yiqEv8jve2bNzgdH09apEMkLIYQsaPzXGzQdy2Wv57b+rKvVzxwXojpDCCEcqnElJS3puGhInWlla5K0q5OY8MmSZUna1UmMWbUYaQshc5oLtGw3dXoL9B+swfP9UKdVjXfp8WJbLotbHi28Y6/2wBEnImm/Fc1774PPShXF11cQk+Y/Xx3rX1D2xaJRZR99s6Jk1dd9x1+q4JmtlSYug34B',
);

/** As programs on the web write it, which leave sums to whoever opens it. */
const invoice = pack({
  'xl/workbook.xml':
    '<workbook><sheets><sheet name="Invoice" r:id="r1"/></sheets><calcPr fullCalcOnLoad="1"/></workbook>',
  'xl/_rels/workbook.xml.rels': '<Relationship Id="r1" Target="worksheets/sheet1.xml"/>',
  'xl/SharedStrings.xml':
    '<sst><si><r><t xml:space="preserve">Due at once</t></r><r><rPr><strike/></rPr><t> in May</t></r></si><si><r><t>m</t></r><r><rPr><vertAlign val="superscript"/></rPr><t>2</t></r></si></sst>',
  'xl/worksheets/sheet1.xml':
    '<sheetData><row><c t="s"><v>0</v></c><c t="s"><v>1</v></c><c><f>SUM(B2:B9)</f><v>0</v></c></row></sheetData>',
});

// The ending of a name does not settle the format: "renamed.xls" holds the newer workbook,
// "page.xls" holds HTML and "table.xls" plain text that comes back unchanged. Cells that are
// spanned or skipped must stay as empty values, so `colspan=2` gives "Steel & glass,,2026",
// `rowspan=2` gives ",c,6" and `ss:Index="3"` gives "Steel,,5".
it.each<[name: string, content: BlobPart, text: string]>([
  ['plan.md', '# Plan', '# Plan'],
  ['old.txt', new Uint8Array([0x43, 0x61, 0x66, 0xe9]), 'Café'],
  ['gate.txt', Buffer.from('3 × 4 m', 'latin1'), '3 × 4 m'],
  ['pipe.txt', Buffer.from('Maße: 3½" Rohr', 'latin1'), 'Maße: 3½" Rohr'],
  // A Russian sentence as programs of its country once saved it.
  [
    'russian.txt',
    Buffer.from('cff0e8ebe8e220e220efeeebe4e5edfc2c20eef2ebe8e220e2e5f7e5f0eeec', 'hex'),
    'Прилив в полдень, отлив вечером',
  ],
  ['wide.csv', new Uint8Array([0xff, 0xfe, 0x61, 0, 0x3b, 0]), 'a;'],
  ['tides.docx', wordDocument, 'Tides & winds\nLow water\nFarrow\t6.5'],
  ['letter.docx', letter, 'Tax number 12\nRent, 25 m²\nSum\t\t750\nIBAN DE12\nWithout VAT'],
  ['tides.doc', oldWordDocument, 'Tides and winds\nLow\tHigh\t\t\ncafé α'],
  ['changed.doc', changedWordDocument, 'Fee 14\nLow\t2\nHigh\t6\nEnd'],
  ['stations.xlsx', workbook, 'Stations\nName,,6.25\nFarrow “Point”,2023-03-15\n,12.5%,0.3,=B3&C3'],
  ['invoice.xlsx', invoice, 'Invoice\nDue at once,m²,=SUM(B2:B9)'],
  ['stations.xls', oldWorkbook, 'Stations\nName,,6.25\n\nFarrow “Point”,2023-03-15'],
  ['renamed.xls', workbook, 'Stations\nName,,6.25\nFarrow “Point”,2023-03-15\n,12.5%,0.3,=B3&C3'],
  [
    'page.xls',
    '<html><style>td{}</style><table><tr><th colspan=2>Steel &amp; glass<th>2026<tr><td rowspan=2>a</td><td>b</td><td><b>5</b></td></tr><tr><td>c<td>6</table>',
    'Steel & glass,,2026\na,b,5\n,c,6',
  ],
  [
    'markup.xls',
    '<Workbook><Worksheet ss:Name="Hall"><Table><Row><Cell><Data>Steel</Data></Cell><Cell ss:Index="3"><Data>5</Data></Cell></Row></Table></Worksheet></Workbook>',
    'Hall\nSteel,,5',
  ],
  ['table.xls', 'Steel\t5\n', 'Steel\t5\n'],
])('reads %s', async (name, content, text) => {
  // `toEqual` ignores properties that are undefined, but any other property with a value beside
  // `content` would fail the case.
  expect(await readFileText(new File([content], name))).toEqual({ content: text });
});

// The same negative amount goes through each code. The minus sign stands before the currency
// wherever that is placed, and the brackets of the last code become a minus sign too. Separators
// of thousands are left out, and "#,##0" does not round the .5 away.
it.each([
  ['#,##0.00\\ "€";[Red]\\-#,##0.00\\ "€"', '-9500.5 €'],
  ['[$$-409]#,##0.00', '-$9500.5'],
  ['_-* #,##0.00\\ [$CHF-807]_-;', '-9500.5 CHF'],
  ['"USD "0', '-USD 9500.5'],
  ['#,##0;(#,##0)', '-9500.5'],
])('an amount keeps its currency: %s', (code, text) => {
  expect(toNumberText(-9500.5, readLook({ id: 164, code }), false)).toBe(text);
});

it('an amount has whole cents', () => {
  const look = readLook({ id: 164, code: '#,##0.00 "€"' });
  // 1.005 is stored as slightly less than that, so plain rounding with `toFixed(2)` would give
  // 1.00. The next values round to nothing and must not show "-0" or a tiny remainder such as
  // 5.5e-17. From 1e21 on JavaScript itself writes numbers with an exponent.
  expect(
    [1.005, -3317.965, -0.001, 0.1 + 0.2 - 0.3, 1e21].map((value) =>
      toNumberText(value, look, false),
    ),
  ).toEqual(['1.01 €', '-3317.97 €', '0 €', '0 €', '1e+21 €']);
});

it('a postal code keeps its zeros', () => {
  // Five zeros in the code ask for at least five digits, so the four of 1067 are filled up from
  // the left.
  expect(toNumberText(1067, readLook({ id: 164, code: '00000' }), false)).toBe('01067');
});

// Brackets around the h count hours beyond a day, so 30.5 hours stay 30:30:00. Without them only
// the time of day counts: 30.5 − 24 = 6.5, which is 06:30:00. A code with a date keeps both parts.
it.each([
  ['[h]:mm', 30.5, '30:30:00'],
  ['[h]:mm;[Red]-[h]:mm', -6.25, '-06:15:00'],
  ['h:mm AM/PM', 30.5, '06:30:00'],
  ['d.m.yyyy h:mm', 24 * 45_000 + 6, '2023-03-15 06:00:00'],
])('hours that were worked are no moment of a day: %s', (code, hours, text) => {
  // Spreadsheets store times as fractions of a day, hence the division by 24.
  expect(toNumberText(hours / 24, readLook({ id: 164, code }), false)).toBe(text);
});

/** Each text on a page of its own. */
function createPdf(texts: readonly string[]): Blob {
  // Each page takes two object numbers, one for itself and one for its words: 10 and 11, then 12
  // and 13. Numbers 1 to 3 belong to the catalog, the page tree and the font.
  const pages = texts.map((text, index) => {
    const id = 10 + index * 2;
    // The text goes into a PDF string as it is, so it must not hold backslashes or unpaired
    // brackets. It should be ASCII as well, because `words.length` is given as a length in bytes.
    const words = `BT /F1 12 Tf 20 100 Td (${text}) Tj ET`;
    return `${id} 0 obj <</Type/Page/Parent 2 0 R/MediaBox[0 0 200 200]/Contents ${id + 1} 0 R/Resources<</Font<</F1 3 0 R>>>>>> endobj
${id + 1} 0 obj <</Length ${words.length}>> stream\n${words}\nendstream endobj\n`;
  });
  // Uses the same numbering as the pages above; if one changes, the other has to follow. The order
  // here is the order of the pages.
  const kids = texts.map((_, index) => `${10 + index * 2} 0 R`).join(' ');
  // There is no cross-reference table, so pdf.js finds the objects by scanning the file for them.
  // That spares the test from working out byte offsets.
  return new Blob([
    `%PDF-1.4
1 0 obj <</Type/Catalog/Pages 2 0 R>> endobj
2 0 obj <</Type/Pages/Kids[${kids}]/Count ${texts.length}>> endobj
3 0 obj <</Type/Font/Subtype/Type1/BaseFont/Helvetica>> endobj
${pages.join('')}trailer <</Root 1 0 R>>
%%EOF`,
  ]);
}

it('reads a PDF file page by page, and tells how far it is', async () => {
  const steps: number[] = [];
  const { content, documentContent } = await readPdf(createPdf(['One', 'Two']), (percent) =>
    steps.push(percent),
  );
  expect(content).toBe('One\nTwo');
  // Arrays must agree in length even with `toMatchObject`, so this also proves that there are
  // exactly two pages.
  expect(documentContent?.pages).toMatchObject([
    { page_num: 1 },
    { page_num: 2, items: [{ content: { '.tag': 'text', value: 'Two' } }] },
  ]);
  // Progress is told after each page: 1 of 2 is 50, 2 of 2 is 100.
  expect(steps).toEqual([50, 100]);
});

/** Half a megabyte. */
const createBomb = () =>
  zipSync({ 'word/document.xml': new Uint8Array(100_000_001) }, { level: 1 });

async function createPdfBomb(): Promise<Blob> {
  // 2 ** 27 spaces are 134,217,728 bytes once unpacked. They are written as hexadecimal digits
  // because the file is handled as a string below, which would garble raw deflate bytes.
  const packed = deflateSync(Buffer.alloc(2 ** 27, ' ')).toString('hex');
  // Filters apply from left to right: the digits become bytes first, and only then are they
  // inflated.
  const filter = '/Filter[/ASCIIHexDecode/FlateDecode]';
  const text = await createPdf(['One']).text();
  const page = `<</Length ${packed.length}${filter}>> stream\n${packed}`;
  // The dot stops at the end of the line, so only the words of the single page are replaced and
  // `endstream` stays in place.
  return new Blob([text.replace(/<<\/Length \d+>> stream\n.*/, page)]);
}

// Each case is a function, so nothing is read before its own test runs. Where the code is
// undefined, any `Error` will do.
it.each<[what: string, read: () => FileText | Promise<FileText>, code: string | undefined]>([
  ['too many pages', () => readPdf(createPdf(Array(501).fill('x')), () => {}), 'too_many_pages'],
  ['too many words', () => checkFileText({ content: 'x'.repeat(1_000_001) }), 'text_size_limit'],
  [
    'what is endless when unpacked',
    () => readFileText(new File([createBomb()], 'a.docx')),
    'text_size_limit',
  ],
  ['the same in a PDF file', async () => readPdf(await createPdfBomb(), () => {}), undefined],
  ['what is no workbook', () => readFileText(new File(['x'], 'a.xls')), undefined],
])('refuses %s', async (_, read, code) => {
  // Starting from a resolved promise turns an error thrown at once, without a promise, into a
  // rejection as well. `catch` hands the error on as a value; if the reading succeeds, its result
  // is no `Error` and the next check fails.
  const failure = await Promise.resolve()
    .then(read)
    .catch((error: unknown) => error);
  expect(failure).toBeInstanceOf(Error);
  expect(failure).toMatchObject(code ? { code } : {});
});
