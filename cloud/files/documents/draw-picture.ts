/*
 * Decodes a picture into a canvas of limited width, choosing the decoder by the kind found in its
 * bytes. Where the size can be read, the pixels are counted before decoding, so a picture that is
 * too large is refused before it takes memory.
 */
import { type Canvas, type Image, loadImage } from '@napi-rs/canvas';
import { readPictureSize } from '../../assistant/uploads/picture-size.ts';
import { TooLargeError } from '../unpack.ts';
import { applyColorProfile, findHeicProfile } from './color-profile.ts';
import { openScan } from './scan-paper.ts';
import { drawTurned, pixelLimit, toCanvas } from './turned-picture.ts';

/** A picture as it is seen, and no wider than this. */
export async function drawPicture(bytes: Uint8Array, widest: number): Promise<Canvas> {
  const size = readPictureSize(bytes);
  if (size && size.width * size.height > pixelLimit) throw new TooLargeError();
  switch (size?.kind) {
    case 'TIFF':
      return openScan(bytes).draw(0, widest / size.width);
    case 'HEIC': {
      const { default: decode } = await import('heic-decode');
      const drawn = shrink(toCanvas(await decode({ buffer: bytes })), widest);
      // Applied after shrinking, when fewer pixels are left to convert.
      return applyColorProfile(drawn, findHeicProfile(bytes));
    }
    default:
      return shrink(await loadImage(Buffer.from(bytes)), widest);
  }
}

/** The decoders of both have turned it already. */
function shrink(picture: Canvas | Image, widest: number): Canvas {
  // Orientation 1 means upright; another value would turn the picture a second time.
  const { width, height } = picture;
  return drawTurned(picture, { width, height, orientation: 1 }, widest);
}
