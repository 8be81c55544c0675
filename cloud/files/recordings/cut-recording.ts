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
  const { streams, format }: ProbedRecording = await runFfprobe(contents, name).catch(() => ({}));
  return runFfmpeg(contents, {
    name,
    input: [...withOpacity(streams), '-ss', String(start), '-to', String(end)],
    output: [
      ...soundAsBefore(streams),
      ...factsAsBefore(format),
      // Chapters would go on after the end, and make the recording as long as that.
      ...['-t', String(end - start)],
      ...(isFilm
        ? [
            ...pictureAsBefore(name, streams),
            ...allTracks(end - start),
            ...['-vf', [...filtersFor(edit), 'null'].join(',')],
          ]
        : withCover(name)),
    ],
  });
}

/** Titles that are laid over a film are seen through. Most readers of these files leave that out. */
function withOpacity(streams: ProbedRecording['streams'] = []): string[] {
  const isSeenThrough = streams.some(
    ({ codec_name, tags }) =>
      codec_name === 'vp9' && (tags?.alpha_mode ?? tags?.ALPHA_MODE) === '1',
  );
  return isSeenThrough ? ['-c:v', 'libvpx-vp9'] : [];
}

const soundWriters: Readonly<Record<string, string>> = {
  aac: 'aac',
  ac3: 'ac3',
  alac: 'alac',
  eac3: 'eac3',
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
    const hasRate = /^(aac|e?ac3|mp3)$/.test(codec_name) && Number(bit_rate) > 0;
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
  const tracks = '-map 0:V -map 0:a? -map 0:s? -map 0:t? -c:s copy -c:t copy'.split(' ');
  return [...tracks, '-bsf:s', `setts=ts=${from}:duration=${duration}`];
}

/** Songs hold the picture of their album as if it was a film. Others can't. */
function withCover(name: string): string[] {
  const hasCover = /^(flac|m4a|mp3)$/.test(extensionOf(name));
  return hasCover ? ['-map', '0:a', '-map', '0:v?', '-c:v', 'copy'] : ['-vn'];
}

/** By the names that profiles have when they are read: those under which they are written. */
const studioProfiles: Readonly<Record<string, string>> = {
  Proxy: 'proxy',
  LT: 'lt',
  Standard: 'standard',
  HQ: 'hq',
  XQ: '4444xq',
};

/**
 * Somebody waits for it, and may cut it again: nobody is to see that. Unless told, many codecs write what is hardly
 * to be recognised.
 */
function pictureAsBefore(name: string, streams: ProbedRecording['streams'] = []): string[] {
  const { codec_name, profile = '' } =
    streams.find(({ codec_type }) => codec_type === 'video') ?? {};
  const extension = extensionOf(name);
  if (extension === 'ogv') return ['-q:v', '10'];
  if (extension === 'webm') return '-crf 18 -b:v 0 -cpu-used 5 -row-mt 1'.split(' ');
  // What goes on to an editing desk, also with its opacity.
  if (codec_name === 'prores') {
    return ['-c:v', 'prores_ks', '-profile:v', studioProfiles[profile] ?? '4444'];
  }
  // Phones film so. They don't play the finer colours of their films in the older codec.
  if (codec_name === 'hevc') {
    const codec = '-c:v libx265 -x265-params log-level=error -preset veryfast -crf 18';
    return `${codec}${extension === 'mkv' ? '' : ' -tag:v hvc1'}`.split(' ');
  }
  return /^(mp4|m4v|mov|mkv)$/.test(extension) ? ['-preset', 'veryfast', '-crf', '18'] : [];
}

/** When it was recorded would be left out, and where and with what, as phones note it. */
function factsAsBefore({ tags = {} }: ProbedRecording['format'] = {}): string[] {
  const isOfPhone = Object.keys(tags).some((key) => /^com\.(apple|android)\./.test(key));
  return ['-map_metadata', '0', ...(isOfPhone ? ['-movflags', 'use_metadata_tags'] : [])];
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
