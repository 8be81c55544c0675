import utif from 'utif2';
import type { Paper } from './paper.ts';
import { drawTurned, pixelLimit, toCanvas } from './turned-picture.ts';

/** The pages of a TIFF file, as scanners and fax machines write them. There are no words in it. */
export function openScan(bytes: Uint8Array): Paper {
  const pages = utif.decode(bytes).flatMap((page) => {
    const [width, height] = [page.t256?.[0] ?? 0, page.t257?.[0] ?? 0];
    if (width * height === 0 || width * height > pixelLimit) return [];
    // Fax machines have more points across than down.
    const stretch = (page.t282?.[0] || 1) / (page.t283?.[0] || 1);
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
      const data = new Uint8ClampedArray(utif.toRGBA8(page).buffer);
      const [widest] = dimensions[index] ?? [0];
      return drawTurned(toCanvas({ width, height, data }), wanted.stored, widest * scale);
    },
    close: async () => {},
  };
}
