import { createRequire } from 'node:module';
import { dirname, join } from 'node:path';
import { createCanvas } from '@napi-rs/canvas';
import type { PDFDocumentProxy, PDFPageProxy } from 'pdfjs-dist';
import { readPageWords } from '#runtime/text/pdf/words.ts';
import { joinToLines } from './line-boxes.ts';
import {
  type DocFont,
  type DocLink,
  type DocTextBox,
  LockedDocumentError,
  type Paper,
} from './paper.ts';

export async function openPdf(bytes: Uint8Array, password?: string): Promise<Paper> {
  const [{ getDocument, Util }, worker] = await Promise.all([
    import('pdfjs-dist/legacy/build/pdf.mjs'),
    import('pdfjs-dist/legacy/build/pdf.worker.mjs'),
  ]);
  // Else it would look for this file beside itself, where a bundle has none.
  Object.assign(globalThis, { pdfjsWorker: worker });
  const loading = getDocument({
    data: new Uint8Array(bytes),
    verbosity: 0,
    useSystemFonts: true,
    ...(password !== undefined && { password }),
    ...fontFolders(),
  });
  const document = await loading.promise.catch((error: unknown) => {
    const isLocked = error instanceof Error && error.name === 'PasswordException';
    throw isLocked ? new LockedDocumentError() : error;
  });
  const dimensions: [number, number][] = [];
  for (let number = 1; number <= document.numPages; number++) {
    const { width, height } = (await document.getPage(number)).getViewport({ scale: 1 });
    dimensions.push([round(width), round(height)]);
  }

  return {
    dimensions,
    async read(index) {
      const page = await document.getPage(index + 1);
      const { pieces, styles } = await readPageWords(document, page);
      const { transform, height } = page.getViewport({ scale: 1 });
      const boxes = pieces.flatMap((item): DocTextBox[] => {
        // Blanks without a width only part words for who reads them without their places.
        if (!item.str || (!item.width && !item.str.trim())) return [];
        const [a, b, c, d, x, y] = Util.transform(transform, item.transform) as number[];
        const size = Math.hypot(c ?? 0, d ?? 0);
        const angle = Math.atan2(-(b ?? 0), a ?? 1);
        // Large plans count in units of their own.
        const width = item.width * page.userUnit;
        const place = [x ?? 0, height - (y ?? 0), width, size].map(round);
        const turned = Math.abs(angle) > 0.001 && { d: Math.round(angle * 1e4) / 1e4 };
        return [{ t: item.str, r: place, h: round(size), f: item.fontName, ...turned }];
      });
      const fonts = Object.entries(styles).map(([f, { fontFamily }]): DocFont => {
        const drawn = page.commonObjs.has(f) ? page.commonObjs.get(f) : undefined;
        return { f, family: fontFamily, bold: drawn?.bold ? 1 : 0, italic: drawn?.italic ? 1 : 0 };
      });
      return { boxes: joinToLines(boxes), links: await readLinks(document, page), fonts };
    },
    async draw(index, scale) {
      const page = await document.getPage(index + 1);
      const viewport = page.getViewport({ scale });
      const canvas = createCanvas(Math.round(viewport.width), Math.round(viewport.height));
      // The reader takes the canvas of this library as well as a browser's.
      const target = canvas as unknown as HTMLCanvasElement;
      await noteValues(document, page);
      await page.render({ canvas: target, viewport, annotationMode }).promise;
      page.cleanup();
      return canvas;
    },
    close: () => loading.destroy(),
  };
}

/** Draws the values that were noted for fields of forms as well. */
const annotationMode = 3;

/**
 * Programs that fill in a form may leave it to the reader to draw what stands in its fields. Some leave there the
 * picture of the empty field.
 */
async function noteValues(document: PDFDocumentProxy, page: PDFPageProxy): Promise<void> {
  for (const field of await page.getAnnotations()) {
    const { subtype, fieldType, id, hasAppearance, textContent, fieldValue } = field;
    const value: unknown = Array.isArray(fieldValue) ? fieldValue[0] : fieldValue;
    // Boxes to be ticked have pictures of their own, and the words of chosen entries aren't told.
    const isDrawn = hasAppearance && (fieldType !== 'Tx' || textContent);
    const isText = subtype === 'Widget' && (fieldType === 'Tx' || fieldType === 'Ch');
    if (isText && !isDrawn && value) document.annotationStorage.setValue(id, { value });
  }
}

async function readLinks(document: PDFDocumentProxy, page: PDFPageProxy): Promise<DocLink[]> {
  const viewport = page.getViewport({ scale: 1 });
  const links: DocLink[] = [];
  for (const { subtype, url, dest, rect } of await page.getAnnotations()) {
    if (subtype !== 'Link') continue;
    const pn = url ? undefined : await pageOfTarget(document, dest);
    if (!url && pn === undefined) continue;
    const [x1 = 0, y1 = 0] = viewport.convertToViewportPoint(rect[0], rect[1]);
    const [x2 = 0, y2 = 0] = viewport.convertToViewportPoint(rect[2], rect[3]);
    const left = Math.min(x1, x2);
    const bottom = viewport.height - Math.max(y1, y2);
    const r = [left, bottom, Math.abs(x2 - x1), Math.abs(y2 - y1)].map(round);
    links.push({ a: pn === undefined ? { ur: String(url) } : { pn }, r });
  }
  return links;
}

async function pageOfTarget(document: PDFDocumentProxy, target: unknown) {
  const place = typeof target === 'string' ? await document.getDestination(target) : target;
  const page: unknown = Array.isArray(place) ? place[0] : undefined;
  if (typeof page === 'number') return page;
  if (typeof page !== 'object' || page === null) return undefined;
  // A link to a page that was taken out leads nowhere.
  return document
    .getPageIndex(page as Parameters<typeof document.getPageIndex>[0])
    .catch(() => undefined);
}

/** Where the library's fonts lie, for files that don't bring theirs along. */
function fontFolders() {
  try {
    const packageFile = createRequire(import.meta.url).resolve('pdfjs-dist/package.json');
    const folder = (name: string) => `${join(dirname(packageFile), name)}/`;
    return {
      standardFontDataUrl: folder('standard_fonts'),
      cMapUrl: folder('cmaps'),
      wasmUrl: folder('wasm'),
    };
  } catch {
    return {};
  }
}

const round = (value: number) => Math.round(value * 100) / 100;
