import { isRecord } from '#mesh/is-record.ts';
import { getFileExtension } from '../state/file-extensions.ts';

export type EditBlockReason =
  | 'codecNotSupported'
  | 'clientDeviceNotSupportedTablet'
  | 'tooBig'
  | 'tooLong'
  | 'tooShort'
  | 'over4k'
  | 'extensionNotSupported';

/** Of a recording that can be cut. */
export const editLimits = { gigabytes: 2, minutes: 60, width: 3840, height: 2160 };

const extensions: ReadonlySet<string> = new Set(
  'mp4 m4v mov webm mkv m4a mp3 wav aac flac ogg opus'.split(' '),
);

/** Codecs that the cloud can read, and whether it writes them, too. Others become H.264 or AAC. */
const codecs: Readonly<Record<string, 'kept' | 'replaced'>> = {
  h264: 'kept',
  vp9: 'kept',
  hevc: 'kept',
  vp8: 'replaced',
  av1: 'replaced',
  mpeg4: 'replaced',
  mjpeg: 'replaced',
  prores: 'kept',
  aac: 'kept',
  mp3: 'kept',
  opus: 'kept',
  vorbis: 'kept',
  flac: 'kept',
  alac: 'kept',
  pcm_s16le: 'kept',
  pcm_s24le: 'kept',
  pcm_u8: 'kept',
};

/** Clouds don't tell the codec of every file: the save says whether it could be read. */
function isCodecSupported(codec: unknown): boolean {
  return !codec || Object.hasOwn(codecs, String(codec));
}

/** Whether an edited file has another one than before. */
export function needsCodecUpdate(codec: unknown): boolean {
  return Object.hasOwn(codecs, String(codec)) && codecs[String(codec)] === 'replaced';
}

/** Undefined for what can be cut. `facts` is what the cloud has found in the file. */
export function getEditBlockReason(
  facts: unknown,
  size: number | undefined,
  fileName: string | undefined,
  isTablet: boolean,
): EditBlockReason | undefined {
  const kind = isRecord(facts) ? facts['.tag'] : undefined;
  if (!isRecord(facts) || (kind !== 'video' && kind !== 'audio') || !size || !fileName) {
    return 'codecNotSupported';
  }
  if (isTablet) return 'clientDeviceNotSupportedTablet';
  if (size > editLimits.gigabytes * 1024 ** 3) return 'tooBig';
  const seconds = Number(facts.duration || facts.duration_precise || 0);
  if (seconds > editLimits.minutes * 60) return 'tooLong';
  if (seconds < 1) return 'tooShort';
  const sides = [Number(facts.resolution_width ?? 0), Number(facts.resolution_height ?? 0)];
  // Films of phones stand upright.
  if (Math.max(...sides) > editLimits.width || Math.min(...sides) > editLimits.height) {
    return 'over4k';
  }
  if (!extensions.has(getFileExtension(fileName))) return 'extensionNotSupported';
  return isCodecSupported(facts.codec) ? undefined : 'codecNotSupported';
}
