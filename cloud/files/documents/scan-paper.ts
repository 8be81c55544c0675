import utif, { type Page } from 'utif2';
import { applyColorProfile } from './color-profile.ts';
import type { Paper } from './paper.ts';
import { readPixels } from './scan-pixels.ts';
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
      const data = readPixels(bytes, page);
      const width = page.t256?.[0] ?? 0;
      const height = page.t257?.[0] ?? 0;
      const [widest] = dimensions[index] ?? [0];
      const drawn = drawTurned(toCanvas({ width, height, data }), wanted.stored, widest * scale);
      return applyColorProfile(drawn, page.t34675 && Uint8Array.from(page.t34675));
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
