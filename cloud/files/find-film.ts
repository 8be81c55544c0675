import { readPictureSize } from '../assistant/uploads/picture-size.ts';

/** Motion photos are photos with a film behind them, in one file. */
export function findFilm(picture: Uint8Array): { offset: number; size: number } | undefined {
  const file = Buffer.from(picture.buffer, picture.byteOffset, picture.byteLength);
  if (file.length < 4 || file.readUInt16BE(0) !== 0xffd8) return undefined;
  // The end of the photo, and the head of the first part of a film after its length.
  const offset = file.indexOf('ftyp') - 4;
  const isAfterPhoto = offset > 4 && file.readUInt16BE(offset - 2) === 0xffd9;
  return isAfterPhoto ? { offset, size: file.length - offset } : undefined;
}

export function describePicture(picture: Uint8Array) {
  const { width, height } = readPictureSize(picture) ?? {};
  const film = findFilm(picture);
  return {
    '.tag': 'image',
    width,
    height,
    motion_photo: film !== undefined,
    hvk_video_offset: film?.offset ?? 0,
    hvk_video_size: film?.size ?? 0,
  };
}
