import { type Canvas, createCanvas, type Image, ImageData } from '@napi-rs/canvas';

/** Pixels of a picture, which take four bytes each: a file of kilobytes may have billions. */
export const pixelLimit = 250_000_000;

interface Pixels {
  width: number;
  height: number;
  data: Uint8ClampedArray<ArrayBuffer>;
}

export function toCanvas({ width, height, data }: Pixels): Canvas {
  const canvas = createCanvas(width, height);
  canvas.getContext('2d').putImageData(new ImageData(data, width, height), 0, 0);
  return canvas;
}

export interface StoredSize {
  width: number;
  height: number;
  /** How it is turned or mirrored to be seen, in the numbers of cameras: 1 is not at all. */
  orientation: number;
}

/** Draws a stored picture as it is meant to be seen, no wider than this and never larger than it is. */
export function drawTurned(picture: Canvas | Image, stored: StoredSize, widest: number): Canvas {
  const { width, height, orientation } = stored;
  const isOnItsSide = orientation >= 5;
  const scale = Math.min(1, widest / (isOnItsSide ? height : width));
  const across = Math.max(1, Math.round(width * scale));
  const down = Math.max(1, Math.round(height * scale));
  const canvas = isOnItsSide ? createCanvas(down, across) : createCanvas(across, down);
  const context = canvas.getContext('2d');
  context.imageSmoothingQuality = 'high';
  const [a, b, c, d] = turns[orientation - 1] ?? turns[0];
  // What is mirrored or turned would lie beside the canvas.
  const [x, y] = [a + c < 0 ? canvas.width : 0, b + d < 0 ? canvas.height : 0];
  context.setTransform(a, b, c, d, x, y);
  context.drawImage(picture, 0, 0, across, down);
  return canvas;
}

/** Where the right and the lower side of the stored picture point to, by its orientation. */
const turns = [
  [1, 0, 0, 1],
  [-1, 0, 0, 1],
  [-1, 0, 0, -1],
  [1, 0, 0, -1],
  [0, 1, 1, 0],
  [0, 1, -1, 0],
  [0, -1, -1, 0],
  [0, -1, 1, 0],
] as const;
