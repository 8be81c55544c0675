import { withinPartLimit } from '#runtime/text/pdf/limits.ts';
import { readPageText } from '#runtime/text/pdf/words.ts';

/** Characters after which the rest of a document is left out. */
const textLimit = 500_000;

/** The words of a PDF file. Its reader is large: it is loaded when the first one comes. */
export async function readPdfText(content: Uint8Array): Promise<string> {
  const [{ getDocument, VerbosityLevel }, worker] = await Promise.all([
    import('pdfjs-dist/legacy/build/pdf.mjs'),
    import('pdfjs-dist/legacy/build/pdf.worker.mjs'),
  ]);
  // Else it would look for this file beside itself, where a bundle has none.
  Object.assign(globalThis, { pdfjsWorker: worker });
  return withinPartLimit(async () => {
    const loading = getDocument({
      data: new Uint8Array(content),
      disableFontFace: true,
      verbosity: VerbosityLevel.ERRORS,
    });
    try {
      const document = await loading.promise;
      let text = '';
      for (let number = 1; number <= document.numPages && text.length < textLimit; number++) {
        const page = await document.getPage(number);
        text += `${await readPageText(document, page, textLimit)}\n`;
        page.cleanup();
      }
      return text;
    } finally {
      await loading.destroy();
    }
  });
}
