import type { PictureSize } from '../assistant/uploads/picture-size.ts';

/** Pixels of the longer side. */
const usualLength = 1600;

/**
 * The size at which a drawing (SVG) is seen whole that says only what shape it has, as plans do. Browsers would make
 * a stamp of it. Undefined for those that tell their size.
 */
export function sizeOfDrawing(bytes: Uint8Array): PictureSize | undefined {
  const head = new TextDecoder().decode(bytes.subarray(0, headLimit));
  const [tag] = /<svg\b[^>]*>/.exec(head) ?? [];
  if (!tag || /\s(?:width|height)\s*=\s*["'][\d.]+\s*[a-z]*["']/.test(tag)) return undefined;
  const [, box = ''] = /\sviewBox\s*=\s*["']([^"']*)["']/.exec(tag) ?? [];
  const [, , width = 0, height = 0] = box
    .trim()
    .split(/[\s,]+/)
    .map(Number);
  if (!(width > 0 && height > 0)) return undefined;
  const scale = usualLength / Math.max(width, height);
  const toPixels = (length: number) => Math.max(1, Math.round(length * scale));
  return { kind: 'SVG', width: toPixels(width), height: toPixels(height) };
}

/** Bytes. Programs write licences and names before the drawing. */
const headLimit = 2 ** 16;
