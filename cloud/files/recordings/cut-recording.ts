import type { MediaEdit } from '#api/records/media-edit.ts';
import { extensionOf, mediaTypeOf } from '../media-types.ts';
import { runFfmpeg } from './run-ffmpeg.ts';

/** Gives the recording as the edit wants it. */
export function cutRecording(
  contents: Uint8Array,
  name: string,
  edit: MediaEdit,
): Promise<Uint8Array> {
  const { start, end } = edit.trim;
  const isFilm = mediaTypeOf(name).startsWith('video/');
  return runFfmpeg(contents, {
    name,
    input: ['-ss', String(start), '-to', String(end)],
    output: isFilm ? [...quick(name), '-vf', [...filtersFor(edit), 'null'].join(',')] : ['-vn'],
  });
}

/** Somebody waits for it. Other codecs don't know the option. */
function quick(name: string): string[] {
  return /^(mp4|m4v|mov|mkv)$/.test(extensionOf(name)) ? ['-preset', 'veryfast'] : [];
}

function filtersFor({ crop, rotate, horizontalFlip }: MediaEdit): string[] {
  const even = (pixels: number) => Math.max(2, Math.floor(pixels / 2) * 2);
  const turns = { 0: [], 90: ['transpose=1'], 180: ['hflip', 'vflip'], 270: ['transpose=2'] };
  return [
    // Films have even sizes.
    ...(crop ? [`crop=${even(crop.width)}:${even(crop.height)}:${crop.left}:${crop.top}`] : []),
    ...turns[rotate],
    ...(horizontalFlip ? ['hflip'] : []),
  ];
}
