/*
 * Pins down two results of openPdf on tiny PDF files that are written as strings: values noted for
 * form fields show up as dark pixels, and the width of words follows the unit of their page.
 */
import { expect, it } from 'vitest';
import { openPdf } from './pdf-paper.ts';

/**
 * An object's number is its place plus one, so references such as 4 0 R depend on the order, and
 * the catalog must come first, since the trailer names object 1.
 */
function makePdf(objects: readonly string[]): Uint8Array {
  const body = objects.map((object, index) => `${index + 1} 0 obj${object}endobj`).join('\n');
  return new TextEncoder().encode(`%PDF-1.7\n${body}\ntrailer<</Root 1 0 R>>`);
}

it.each([
  ['nothing', ''],
  ['the empty field', '/AP<</N 6 0 R>>'],
])('draws what stands in the fields of a form whose program has drawn %s', async (_, drawn) => {
  const objects = [
    '<</Type/Catalog/Pages 2 0 R/AcroForm<</Fields[4 0 R]/DR<</Font<</F 5 0 R>>>>>>>>',
    '<</Type/Pages/Count 1/Kids[3 0 R]>>',
    '<</Type/Page/Parent 2 0 R/MediaBox[0 0 200 50]/Annots[4 0 R]>>',
    `<</Subtype/Widget/FT/Tx/T(name)/V(Ingrid Moe)/DA(/F 20 Tf 0 g)/Rect[0 0 200 50]/F 4${drawn}>>`,
    '<</Type/Font/Subtype/Type1/BaseFont/Helvetica>>',
    '<</Subtype/Form/BBox[0 0 200 50]/Length 3>>stream\nq Q\nendstream ',
  ];
  const paper = await openPdf(makePdf(objects));
  const canvas = await paper.draw(0, 1);
  const { data } = canvas.getContext('2d').getImageData(0, 0, 200, 50);
  // A pixel has four bytes, of which only red is counted: the black words must darken more than 50
  // of 10,000 pixels.
  expect(data.filter((value, place) => place % 4 === 0 && value < 100).length).toBeGreaterThan(50);
  paper.close();
});

it('tells how wide the words of a plan are that counts in larger units', async () => {
  const widthIn = async (unit: number) => {
    const words = 'BT /F 20 Tf 10 10 Td (Ground floor) Tj ET';
    const paper = await openPdf(
      makePdf([
        '<</Type/Catalog/Pages 2 0 R>>',
        '<</Type/Pages/Count 1/Kids[3 0 R]>>',
        `<</Type/Page/Parent 2 0 R/MediaBox[0 0 200 50]/UserUnit ${unit}/Contents 4 0 R/Resources<</Font<</F 5 0 R>>>>>>`,
        `<</Length ${words.length}>>stream\n${words}\nendstream `,
        '<</Type/Font/Subtype/Type1/BaseFont/Helvetica>>',
      ]),
    );
    const { boxes } = await paper.read(0);
    await paper.close();
    return boxes[0]?.r[2] ?? 0;
  };
  // One digit leaves room for widths that are rounded to hundredths.
  expect((await widthIn(3)) / (await widthIn(1))).toBeCloseTo(3, 1);
});
