import { crc32, deflateSync } from 'node:zlib';
import { type Canvas, createCanvas, loadImage } from '@napi-rs/canvas';

/** Bytes of a PNG file before its second part: the signature and the part with the size. */
const pngHeadSize = 33;

/**
 * Cameras and photographers mix their colours in other ways than screens, which the profile in the file tells. Read
 * as those of a screen, they are pale. Profiles of other pictures than red, green and blue ones change nothing.
 */
export async function applyColorProfile(
  picture: Canvas,
  profile: Uint8Array | undefined,
): Promise<Canvas> {
  if (!profile || colorSpaceOf(profile) !== 'RGB ') return picture;
  // Decoders know profiles, canvases don't.
  const png = picture.toBuffer('image/png');
  const part = Buffer.concat([Buffer.from('iCCPprofile\0\0', 'latin1'), deflateSync(profile)]);
  const [size, sum] = [Buffer.alloc(4), Buffer.alloc(4)];
  size.writeUInt32BE(part.length - 4);
  sum.writeUInt32BE(crc32(part));
  const marked = [png.subarray(0, pngHeadSize), size, part, sum, png.subarray(pngHeadSize)];
  const seen = await loadImage(Buffer.concat(marked));
  const canvas = createCanvas(picture.width, picture.height);
  canvas.getContext('2d').drawImage(seen, 0, 0);
  return canvas;
}

/** In photos of phones (HEIC): the parts of such files have their size before their name. */
export function findHeicProfile(photo: Uint8Array): Uint8Array | undefined {
  const file = Buffer.from(photo.buffer, photo.byteOffset, photo.byteLength);
  const name = 'colrprof';
  const at = file.indexOf(name);
  return at < 4 ? undefined : file.subarray(at + name.length, at - 4 + file.readUInt32BE(at - 4));
}

function colorSpaceOf(profile: Uint8Array): string {
  return Buffer.from(profile.subarray(16, 20)).toString('latin1');
}
