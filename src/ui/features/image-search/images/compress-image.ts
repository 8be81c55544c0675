import { readAsDataUrl } from '#ui/page/read-blob.ts';

/** Bytes. The cloud takes no larger pictures. */
const uploadLimit = 5 * 1024 * 1024;

const scales = [0.75, 0.5, 0.25, 0.125];

/**
 * The picture itself when it is small enough, else the largest smaller one that is. Only the size
 * changes: with less quality other pictures would look alike.
 */
export async function compressImageUnderLimit(image: Blob, limit = uploadLimit): Promise<Blob> {
  if (image.size <= limit) return image;
  const bitmap = await createImageBitmap(image);
  try {
    for (const scale of scales) {
      const smaller = await draw(bitmap, scale, { type: 'image/jpeg', quality: 0.92 });
      if (smaller.size <= limit) return smaller;
    }
  } finally {
    bitmap.close();
  }
  throw new Error('Unable to compress image below the upload size limit of 5 MB');
}

/** Pixels of the longer side. */
const previewSize = 256;

/** A small copy as an address that lasts; undefined for pictures that the browser can't draw. */
export async function createPreviewUrl(image: Blob): Promise<string | undefined> {
  const bitmap = await createImageBitmap(image).catch(() => undefined);
  if (!bitmap) return undefined;
  const scale = Math.min(1, previewSize / Math.max(bitmap.width, bitmap.height));
  // This format keeps what is transparent.
  const preview = await draw(bitmap, scale, { type: 'image/webp' });
  bitmap.close();
  return readAsDataUrl(preview);
}

function draw(image: ImageBitmap, scale: number, format: ImageEncodeOptions): Promise<Blob> {
  const width = Math.max(1, Math.round(image.width * scale));
  const height = Math.max(1, Math.round(image.height * scale));
  const canvas = new OffscreenCanvas(width, height);
  const context = canvas.getContext('2d');
  if (!context) throw new Error('Failed to get OffscreenCanvas 2d context');
  context.drawImage(image, 0, 0, width, height);
  return canvas.convertToBlob(format);
}
