import type { MediaEdit } from '#api/records/media-edit.ts';
import { extensionOf, mediaTypeOf } from '../media-types.ts';
import { type ProbedRecording, runFfmpeg, runFfprobe } from './run-ffmpeg.ts';

/** Gives the recording as the edit wants it. */
export async function cutRecording(
  contents: Uint8Array,
  name: string,
  edit: MediaEdit,
): Promise<Uint8Array> {
  const { start, end } = edit.trim;
  const isFilm = mediaTypeOf(name).startsWith('video/');
  const { streams }: ProbedRecording = await runFfprobe(contents, name).catch(() => ({}));
  return runFfmpeg(contents, {
    name,
    input: ['-ss', String(start), '-to', String(end)],
    output: [
      ...soundAsBefore(streams),
      ...(isFilm
        ? [
            ...quick(name),
            ...allTracks(end - start),
            ...['-vf', [...filtersFor(edit), 'null'].join(',')],
          ]
        : withCover(name)),
    ],
  });
}

const soundWriters: Readonly<Record<string, string>> = {
  aac: 'aac',
  flac: 'flac',
  mp3: 'libmp3lame',
  opus: 'libopus',
  vorbis: 'libvorbis',
};

/** Unless told, music would come back as telephones sound, and studio recordings with fewer bits. */
function soundAsBefore(streams: ProbedRecording['streams'] = []): string[] {
  const sounds = streams.filter(({ codec_type }) => codec_type === 'audio');
  return sounds.flatMap(({ codec_name = '', bit_rate }, track) => {
    const writer = codec_name.startsWith('pcm_') ? codec_name : soundWriters[codec_name];
    // The others reach their quality by themselves, and refuse some rates.
    const hasRate = /^(aac|mp3)$/.test(codec_name) && Number(bit_rate) > 0;
    return [
      ...(writer ? [`-c:a:${track}`, writer] : []),
      ...(hasRate ? [`-b:a:${track}`, String(Number(bit_rate))] : []),
    ];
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

/** Somebody waits for it, and may cut it again: nobody is to see that. Other codecs don't know the options. */
function quick(name: string): string[] {
  const isKnown = /^(mp4|m4v|mov|mkv)$/.test(extensionOf(name));
  return isKnown ? ['-preset', 'veryfast', '-crf', '18'] : [];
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
