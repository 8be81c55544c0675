/** Whether a picture moves, or may: smaller pictures of it would stand still. */
export function isAnimation(picture: Uint8Array): boolean {
  const head = Buffer.from(picture.buffer, picture.byteOffset, Math.min(picture.length, headLimit));
  const read = (from: number, to: number) => head.toString('latin1', from, to);
  if (read(0, 3) === 'GIF' || read(8, 12) === 'avis') return true;
  if (read(8, 16) === 'WEBPVP8X') return ((head[20] ?? 0) & 2) > 0;
  // Its number of pictures stands before the first of them.
  return read(1, 4) === 'PNG' && head.subarray(0, head.indexOf('IDAT')).includes('acTL');
}

/** Bytes. Colours and names of cameras may come before the pictures. */
const headLimit = 2 ** 18;
