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
    output: isFilm
      ? [
          ...quick(name),
          ...allTracks(end - start),
          ...['-vf', [...filtersFor(edit), 'null'].join(',')],
        ]
      : withCover(name),
  });
}

/**
 * Unless told, only one track of each kind is kept. Subtitles that stand at the first or the last picture are
 * shortened: the film would become longer, or begin late.
 */
function allTracks(seconds: number): string[] {
  const from = 'max(PTS\\,0)';
  const duration = `max(0\\,min(PTS+DURATION\\,${seconds}/TB)-${from})`;
  const tracks = ['-map', '0:V', '-map', '0:a?', '-map', '0:s?'];
  return [...tracks, '-c:s', 'copy', '-bsf:s', `setts=ts=${from}:duration=${duration}`];
}

/** Songs hold the picture of their album as if it was a film. Others can't. */
function withCover(name: string): string[] {
  const hasCover = /^(flac|m4a|mp3)$/.test(extensionOf(name));
  return hasCover ? ['-map', '0:a', '-map', '0:v?', '-c:v', 'copy'] : ['-vn'];
}

/** Somebody waits for it. Other codecs don't know the option. */
function quick(name: string): string[] {
  return /^(mp4|m4v|mov|mkv)$/.test(extensionOf(name)) ? ['-preset', 'veryfast'] : [];
}

function filtersFor({ crop, rotate, horizontalFlip }: MediaEdit): string[] {
  const even = (pixels: number) => Math.max(2, Math.floor(pixels / 2) * 2);
  const turns = { 0: [], 90: ['transpose=1'], 180: ['hflip', 'vflip'], 270: ['transpose=2'] };
  return [
    // Measured as the film is seen, whose pixels may be wider than high. Films have even sizes.
    ...(crop
      ? [
          'scale=round(iw*sar):ih',
          'setsar=1',
          `crop=${even(crop.width)}:${even(crop.height)}:${crop.left}:${crop.top}`,
        ]
      : []),
    ...turns[rotate],
    ...(horizontalFlip ? ['hflip'] : []),
  ];
}
