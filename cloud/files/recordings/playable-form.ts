import type { Store } from '../../store/store.ts';
import { extensionOf } from '../media-types.ts';
import { readContents } from '../recent-contents.ts';
import type { StoredEntry } from '../stored-entry.ts';
import { measureRecording, runFfmpeg, runFfprobe } from './run-ffmpeg.ts';
import { toScreenColors } from './screen-colors.ts';

/** Seconds. Players ask for one part after the other, so that a long film begins as soon as a short one. */
const partLength = 6;

/** Files that no browser opens, and those that hold nothing that it plays. */
const unknownEndings: ReadonlySet<string> = new Set(
  '3gp aif aiff avi flv m2ts mpeg mpg mts ogv vob wma wmv'.split(' '),
);

/** What phones and cameras write, and editing desks, in MP4 and QuickTime files. */
const unknownFormats =
  /^(ac-3|alac|ap4[hx]|apc[hnos]|AVd[hn]|dvh[1e]|ec-3|hev1|hvc1|jpeg|mjp[abg]|mp4v)$/;
/** The same in Matroska files. */
const unknownCodecs =
  /A_(AC3|ALAC|DTS|EAC3|TRUEHD)|V_(MJPEG|MPEG1|MPEG2|MPEG4\/ISO\/ASP|MPEGH|PRORES|THEORA)/;

/** Whether browsers lack the codec of its picture or sound: they would show nothing, or a silent film. */
export function isUnknownToBrowsers(recording: Uint8Array, name: string): boolean {
  const file = Buffer.from(recording.buffer, recording.byteOffset, recording.byteLength);
  const extension = extensionOf(name);
  if (unknownEndings.has(extension)) return true;
  if (extension === 'mkv') return unknownCodecs.test(file.toString('latin1', 0, headLimit));
  if (!/^(m4a|m4v|mov|mp4)$/.test(extension)) return false;
  // Each track describes itself once, before the film or behind it.
  for (let at = file.indexOf('stsd'); at >= 0; at = file.indexOf('stsd', at + 4)) {
    if (unknownFormats.test(file.toString('latin1', at + 16, at + 20))) return true;
  }
  return false;
}

/** Bytes. The tracks of these files are described at their beginning. */
const headLimit = 2 ** 20;

/** The recording in a form that all browsers play, whose parts are made when they are asked for. */
export async function listPlayableParts(file: StoredEntry, store: Store): Promise<string> {
  const contents = readContents(file, store);
  const { format } = await runFfprobe(contents, file.name);
  const seconds = Number(format?.duration) || (await measureRecording(contents, file.name));
  const parts = Array.from({ length: Math.ceil(seconds / partLength) }, (_, index) => {
    const length = Math.min(partLength, seconds - index * partLength);
    return `#EXTINF:${length.toFixed(3)},\n${index}.ts`;
  });
  const head = ['#EXTM3U', '#EXT-X-VERSION:3', `#EXT-X-TARGETDURATION:${partLength}`];
  return [...head, '#EXT-X-PLAYLIST-TYPE:VOD', ...parts, '#EXT-X-ENDLIST', ''].join('\n');
}

export async function makePlayablePart(
  file: StoredEntry,
  store: Store,
  index: number,
): Promise<Uint8Array<ArrayBuffer>> {
  const contents = readContents(file, store);
  const colors = toScreenColors(await runFfprobe(contents, file.name), 'film');
  const start = String(index * partLength);
  const codec = '-map 0:V:0? -c:v libx264 -preset ultrafast -crf 20';
  const marks = '-colorspace bt709 -color_primaries bt709 -color_trc bt709';
  const picture = `${codec} ${marks} -vf scale='min(1920,iw)':-2,${colors}`;
  const sound = '-map 0:a:0? -c:a aac -b:a 256k -ac 2';
  const place = `-output_ts_offset ${start} -muxdelay 0 -muxpreload 0`;
  return runFfmpeg(contents, {
    name: file.name,
    ending: 'ts',
    input: ['-ss', start, '-t', String(partLength)],
    output: `${picture} ${sound} ${place}`.split(' '),
  });
}
