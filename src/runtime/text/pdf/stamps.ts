import type { PDFPageProxy } from 'pdfjs-dist';

/** Thousandths of the font's size by which letters are moved apart where a blank would stand. */
const blankWidth = 200;

/** The lines of stamps and signatures, "PAID", by their ids. They are pictures to the library, which only draws them. */
export async function readStamps(page: PDFPageProxy): Promise<Map<string, string[]>> {
  const { OPS } = await import('pdfjs-dist/legacy/build/pdf.mjs');
  const { fnArray, argsArray } = await page.getOperatorList({ annotationMode: 1 });
  const stamps = new Map<string, string[]>();
  let lines: string[] | undefined;
  let isNewLine = true;
  fnArray.forEach((operation, index) => {
    const args = argsArray[index];
    switch (operation) {
      case OPS.beginAnnotation:
        lines = [];
        stamps.set(args[0], lines);
        isNewLine = true;
        break;
      case OPS.endAnnotation:
        lines = undefined;
        break;
      case OPS.beginText:
      case OPS.nextLine:
      case OPS.setTextMatrix:
        isNewLine = true;
        break;
      case OPS.moveText:
        isNewLine ||= args[1] !== 0;
        break;
      case OPS.showText:
        if (!lines) break;
        if (isNewLine) lines.push('');
        else if (lines.length > 0) lines[lines.length - 1] += ' ';
        lines[lines.length - 1] += readGlyphs(args[0]);
        isNewLine = false;
    }
  });
  return stamps;
}

const readGlyphs = (glyphs: readonly (number | { unicode: string } | null)[]) =>
  glyphs
    .map((glyph) => {
      if (typeof glyph === 'number') return glyph < -blankWidth ? ' ' : '';
      return glyph?.unicode ?? '';
    })
    .join('');
