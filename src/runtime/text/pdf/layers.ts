import type { PDFDocumentProxy, PDFPageProxy } from 'pdfjs-dist';

/**
 * Tells of each piece of a page's text, one after the other, whether it stands on a layer that isn't shown: former
 * versions, other languages. Undefined for files without such layers. The library draws none of them but reads all.
 */
export async function hiddenWordsOf(
  document: PDFDocumentProxy,
  page: PDFPageProxy,
): Promise<((text: string) => boolean) | undefined> {
  const layers = await document.getOptionalContentConfig();
  if (Array.from(layers, ([, { visible }]) => visible).every(Boolean)) return undefined;
  const { OPS } = await import('pdfjs-dist/legacy/build/pdf.mjs');
  const { fnArray, argsArray } = await page.getOperatorList({ annotationMode: 0 });
  let shownText = '';
  /** Where what is shown and what isn't begin to take turns. */
  const turns = [{ start: 0, isHidden: false }];
  const open: boolean[] = [];
  fnArray.forEach((operation, index) => {
    const args = argsArray[index];
    if (operation === OPS.showText) {
      for (const glyph of args[0]) shownText += plain(glyph?.unicode ?? '');
      return;
    }
    if (operation === OPS.beginMarkedContent) open.push(false);
    else if (operation === OPS.beginMarkedContentProps) {
      open.push(args[0] === 'OC' && !layers.isVisible(args[1]));
    } else if (operation === OPS.endMarkedContent) open.pop();
    else return;
    turns.push({ start: shownText.length, isHidden: open.includes(true) });
  });
  let end = 0;
  let isHidden = false;
  return (text) => {
    const words = plain(text);
    // Blanks and ends of lines go with the words before them.
    if (!words) return isHidden;
    const start = shownText.indexOf(words, end);
    if (start < 0) return false;
    end = start + words.length;
    isHidden = turns.findLast((turn) => turn.start <= start)?.isHidden ?? false;
    return isHidden;
  };
}

/** The library leaves out blanks, adds others, and parts joined letters. */
const plain = (text: string) => text.normalize('NFKC').replace(/\s/g, '');
