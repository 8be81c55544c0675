import type { Tagged } from '#api/records/tagged.ts';
import { readFilm } from '../../assistant/uploads/read-film.ts';
import type { Store } from '../../store/store.ts';
import { readContents } from '../recent-contents.ts';
import type { StoredEntry } from '../stored-entry.ts';
import {
  measureRecording,
  type ProbedRecording,
  type ProbedStream,
  runFfprobe,
} from './run-ffmpeg.ts';

/** What clients learn of a recording: its length, and whether it can be cut. Without `ffprobe` only the length. */
export async function describeRecording(
  entry: StoredEntry,
  kind: 'audio' | 'video',
  store: Store,
): Promise<Tagged & Record<string, unknown>> {
  const contents = readContents(entry, store);
  const found: ProbedRecording = await runFfprobe(contents, entry.name).catch(() => ({}));
  const stream = found.streams?.find(({ codec_type }) => codec_type === kind);
  const seconds =
    Number(found.format?.duration) ||
    readFilm(contents)?.seconds ||
    (stream && (await measureRecording(contents, entry.name).catch(() => undefined)));
  return {
    '.tag': kind,
    ...(seconds && { duration: Math.round(seconds), duration_precise: seconds }),
    ...(stream && { codec: stream.codec_name }),
    ...(stream &&
      kind === 'video' && {
        ...resolutionOf(stream),
        frame_rate: rateOf(stream.avg_frame_rate),
      }),
  };
}

/** As it is seen, and cut: phones store upright films lying, with a note to turn them, and television narrow ones. */
function resolutionOf({ height, side_data_list = [], ...stream }: ProbedStream) {
  const [across = 0, down = 0] = stream.sample_aspect_ratio?.split(':').map(Number) ?? [];
  const stretch = across > 0 && down > 0 ? across / down : 1;
  const width = stream.width && Math.round(stream.width * stretch);
  const isTurned = side_data_list.some(({ rotation = 0 }) => Math.abs(rotation) % 180 === 90);
  return isTurned
    ? { resolution_width: height, resolution_height: width }
    : { resolution_width: width, resolution_height: height };
}

/** "30000/1001" */
function rateOf(text = ''): number | undefined {
  const [count, seconds = 1] = text.split('/').map(Number);
  return (count && seconds && count / seconds) || undefined;
}
