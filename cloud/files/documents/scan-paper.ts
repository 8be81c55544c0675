import utif, { type Page } from 'utif2';
import type { Paper } from './paper.ts';
import { drawTurned, pixelLimit, toCanvas } from './turned-picture.ts';

/** The pages of a TIFF file, as scanners and fax machines write them. There are no words in it. */
export function openScan(bytes: Uint8Array): Paper {
  const pages = utif.decode(bytes).flatMap((page) => {
    const [width, height] = [page.t256?.[0] ?? 0, page.t257?.[0] ?? 0];
    if (width * height === 0 || width * height > pixelLimit) return [];
    // Fax machines have more points across than down.
    const stretch = readFraction(page.t282) / readFraction(page.t283);
    const orientation = page.t274?.[0] ?? 1;
    return { page, stored: { width, height: height * stretch, orientation } };
  });
  if (pages.length === 0) throw new Error('There is no page');
  const dimensions = pages.map(({ stored: { width, height, orientation } }) =>
    orientation >= 5 ? ([height, width] as const) : ([width, height] as const),
  );
  return {
    dimensions,
    read: async () => ({ boxes: [], links: [], fonts: [] }),
    async draw(index, scale) {
      const wanted = pages[index];
      if (!wanted) throw new Error('There is no such page');
      // A copy, which holds what is unpacked no longer than needed.
      const page = { ...wanted.page };
      utif.decodeImage(bytes, page);
      const { width, height } = page;
      const data = new Uint8ClampedArray(toPixels(page).buffer);
      const [widest] = dimensions[index] ?? [0];
      return drawTurned(toCanvas({ width, height, data }), wanted.stored, widest * scale);
    },
    close: async () => {},
  };
}

/** Points to an inch, which are two numbers: one above the line, one below. 1 when there are none. */
function readFraction(field: Page[`t${number}`]): number {
  const [above = 1, below = 1] = [field?.[0] ?? 1].flat();
  const value = above / below;
  return Number.isFinite(value) && value > 0 ? value : 1;
}

/** For pictures in printing colours, the library looks for a more exact mixer in a `window`, which threads lack. */
function toPixels(page: Page): Uint8Array<ArrayBuffer> {
  const scope: { window?: unknown } = globalThis;
  scope.window = {};
  try {
    return utif.toRGBA8(page);
  } finally {
    delete scope.window;
  }
}
