import { pictureSizes } from '#api/picture-sizes.ts';
import type { AudioContent, VideoContent } from '#api/records/preview.ts';
import type { FeatureConfig } from '../../state/feature-config.ts';

/** Formats that browsers play as they are. Everything else is a list of qualities. */
const plainEndings = /\.(3gp|aac|flac|m4a|m4v|mkv|mov|mp3|mp4|oga|ogg|ogv|opus|wav|webm)$/i;

export function isPlainMedia(address: string): boolean {
  return plainEndings.test(URL.parse(address)?.pathname ?? '');
}

/** Asks for a picture that is sharp in this window, and not much larger. Undefined for what is no address. */
export function withWindowSizeParam(address: string | undefined): string | undefined {
  const url = URL.parse(address ?? '');
  const size =
    pictureSizes.find(({ width, height }) => width >= innerWidth || height >= innerHeight) ??
    pictureSizes.at(-1);
  url?.searchParams.set('size', size?.name ?? '');
  url?.searchParams.set('size_mode', '2');
  return url?.href;
}

/** Where a recording is played from, as the host wants it. */
export function mediaAddress(
  { transcode_url }: VideoContent | AudioContent,
  { use_highest_audio_bitrate }: Pick<FeatureConfig, 'use_highest_audio_bitrate'>,
): string | undefined {
  const url = URL.parse(transcode_url ?? '');
  if (!url || !use_highest_audio_bitrate || isPlainMedia(url.href)) return transcode_url;
  url.searchParams.set('use_highest_audio_bitrate', '1');
  return url.href;
}
