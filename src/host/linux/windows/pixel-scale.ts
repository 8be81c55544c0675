import type { Rectangle } from '../../host.ts';

/** Between units of the interface and pixels of the display. */
export interface PixelScale {
  toPixels(bounds: Rectangle, options?: { exact: boolean }): Rectangle;
  toUnits(bounds: Rectangle): Rectangle;
}

/** Coarser grids would show. */
const largestGrid = 8;

/**
 * On displays with a scale such as 1.25 the browser takes a part of a unit for a whole one, so that
 * the page's right and lower edge lie outside the window. `exact` avoids it where edges are seen: it
 * places the window where whole pixels are whole units too.
 */
export function createPixelScale(factor: number): PixelScale {
  const grids = Array.from({ length: largestGrid }, (_, index) => index + 1);
  const grid = grids.find((pixels) => Math.abs((pixels / factor) % 1) < 0.001) ?? 1;

  return {
    toPixels({ x, y, width, height }, { exact } = { exact: false }) {
      const step = exact ? grid : 1;
      const place = (units: number) => Math.round((units * factor) / step) * step;
      // Never smaller than what the contents need.
      const extent = (units: number) =>
        exact ? Math.ceil((units * factor) / step - 0.001) * step : Math.round(units * factor);
      return { x: place(x), y: place(y), width: extent(width), height: extent(height) };
    },
    toUnits({ x, y, width, height }) {
      const scale = (pixels: number) => Math.round(pixels / factor);
      return { x: scale(x), y: scale(y), width: scale(width), height: scale(height) };
    },
  };
}
