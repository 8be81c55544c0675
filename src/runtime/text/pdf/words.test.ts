/*
 * Checks how the words of a PDF page come out when forms, stamps, hidden layers and review marks
 * take part. Each test writes a content stream and further objects by hand, `read` joins them into
 * a one-page file in memory, and the real library parses it before `readPageText` gives the text.
 * Objects refer to each other by number, so their order in the arrays matters.
 */
import { getDocument } from 'pdfjs-dist/legacy/build/pdf.mjs';
import 'pdfjs-dist/legacy/build/pdf.worker.mjs';
import { expect, it } from 'vitest';
import { readPageText } from './words.ts';

/** What can be read on a page with these words; its annotations and layers follow as objects from 6 on. */
async function read(words: string, page: string, objects: readonly string[], catalog: string) {
  const all = [
    `<</Type/Catalog/Pages 2 0 R${catalog}>>`,
    '<</Type/Pages/Count 1/Kids[3 0 R]>>',
    `<</Type/Page/Parent 2 0 R/MediaBox[0 0 400 200]/Contents 4 0 R${page}>>`,
    `<</Length ${words.length}>>stream\n${words}\nendstream `,
    '<</Type/Font/Subtype/Type1/BaseFont/Helvetica>>',
    ...objects,
  ];
  // Numbers come from the position: the five fixed objects are 1 to 5, so the first added one is
  // 6. There is no cross-reference table; the library finds the objects by scanning.
  const body = all.map((object, index) => `${index + 1} 0 obj${object}endobj`).join('\n');
  const data = new TextEncoder().encode(`%PDF-1.7\n${body}\ntrailer<</Root 1 0 R>>`);
  const loading = getDocument({ data, verbosity: 0 });
  const document = await loading.promise;
  const text = await readPageText(document, await document.getPage(1));
  await loading.destroy();
  return text;
}

/**
 * The text goes in unescaped, so it must not hold a backslash or an unpaired parenthesis.
 */
const write = (x: number, y: number, text: string) => `BT /F 12 Tf ${x} ${y} Td (${text}) Tj ET`;

it('reads what is filled into a form or stamped where people read it', async () => {
  const words = [
    write(10, 170, 'Wages'),
    write(30, 140, 'Married'),
    write(10, 110, 'Remarks'),
    write(10, 20, 'Signature'),
  ];
  const field = (rect: string, rest: string) => `<</Subtype/Widget/F 4/Rect[${rect}]${rest}>>`;
  // Seven entries take 6 to 12, which makes the stamp's drawing 13. Flag 8192 marks a password and
  // F 2 a hidden field: neither may show up.
  const fields = [
    field('100 165 200 185', '/FT/Tx/T(a)/V(-1,250.50)'),
    field('10 138 22 150', '/FT/Btn/T(b)/V/Yes/AS/Yes/AP<</N<</Yes 4 0 R>>>>'),
    field('10 50 200 105', '/FT/Tx/T(c)/V(Moved\\nin May)/Ff 4096'),
    field('210 165 300 185', '/FT/Tx/T(d)/V(secret)/Ff 8192'),
    '<</Subtype/Widget/F 2/Rect[210 10 300 30]/FT/Tx/T(e)/V(hidden)>>',
    '<</Subtype/FreeText/F 4/Rect[100 15 200 35]/Contents(Ana Ruiz)/DA(/F 12 Tf 0 g)>>',
    '<</Subtype/Stamp/F 4/Rect[200 135 300 155]/AP<</N 13 0 R>>>>',
  ];
  // The shift of -500 goes beyond the 200 thousandths that count as a blank, hence "PAID 5 May".
  const drawn = 'BT /F 12 Tf 2 5 Td [(PAID)-500(5 May)] TJ ET';
  const stamp = `<</Subtype/Form/BBox[0 0 100 20]/Resources<</Font<</F 5 0 R>>>>/Length ${drawn.length}>>stream\n${drawn}\nendstream `;
  const numbers = fields.map((_, index) => `${index + 6} 0 R`).join(' ');
  const page = `/Resources<</Font<</F 5 0 R>>>>/Annots[${numbers}]`;
  const text = await read(
    words.join(' '),
    page,
    [...fields, stamp],
    `/AcroForm<</Fields[${numbers}]>>`,
  );
  expect(text.split('\n')).toEqual([
    ...['Wages -1,250.50', '☒ Married PAID 5 May', 'Remarks', 'Moved', 'in May'],
    'Signature Ana Ruiz',
  ]);
});

it('leaves out layers that are not shown', async () => {
  // The last words stand outside both layers, so they must stay although a hidden one closes just
  // before them.
  const words = `/OC /New BDC ${write(10, 170, 'Rate 120')} EMC /OC /Old BDC ${write(10, 140, 'Rate 95')} EMC ${write(10, 110, 'per hour')}`;
  const layers = ['<</Type/OCG/Name(New)>>', '<</Type/OCG/Name(Old)>>'];
  const page = '/Resources<</Font<</F 5 0 R>>/Properties<</New 6 0 R/Old 7 0 R>>>>';
  const catalog = '/OCProperties<</OCGs[6 0 R 7 0 R]/D<</OFF[7 0 R]>>>>';
  expect((await read(words, page, layers, catalog)).trim()).toBe('Rate 120\nper hour');
});

it('leaves out what reviewers have struck, and tells what they say', async () => {
  // 450 stands here twice, but the mark covers "not 450,", which matches once; the blanks left
  // around it shrink to one.
  const words = `${write(10, 170, 'Fee 400, not 450, without 450 VAT')} ${write(10, 140, 'Due in May')}`;
  const marks = [
    '<</Subtype/StrikeOut/F 4/Rect[61 166 104 182]/QuadPoints[61 182 104 182 61 166 104 166]/Contents(Agreed)/T(Ana)>>',
    '<</Subtype/Text/F 4/Rect[300 170 320 190]/Contents(Check)>>',
  ];
  const page = '/Resources<</Font<</F 5 0 R>>>>/Annots[6 0 R 7 0 R]';
  expect(await read(words, page, marks, '')).toBe(
    'Fee 400, without 450 VAT\nDue in May\n[Ana: Agreed]\n[Check]',
  );
});
