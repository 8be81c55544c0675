import type { Tagged } from '#api/records/tagged.ts';
import { readFilm } from '../../assistant/uploads/read-film.ts';
import type { Store } from '../../store/store.ts';
import { CloudFiles } from '../cloud-files.ts';
import type { StoredEntry } from '../stored-entry.ts';
import { type ProbedRecording, runFfprobe } from './run-ffmpeg.ts';

/** What clients learn of a recording: its length, and whether it can be cut. Without `ffprobe` only the length. */
export async function describeRecording(
  entry: StoredEntry,
  kind: 'audio' | 'video',
  store: Store,
): Promise<Tagged & Record<string, unknown>> {
  const contents = new CloudFiles(store).read(entry);
  const found: ProbedRecording = await runFfprobe(contents, entry.name).catch(() => ({}));
  const stream = found.streams?.find(({ codec_type }) => codec_type === kind);
  const seconds = Number(found.format?.duration) || readFilm(contents)?.seconds;
  return {
    '.tag': kind,
    ...(seconds && { duration: Math.round(seconds), duration_precise: seconds }),
    ...(stream && { codec: stream.codec_name }),
    ...(stream &&
      kind === 'video' && {
        resolution_width: stream.width,
        resolution_height: stream.height,
        frame_rate: rateOf(stream.avg_frame_rate),
      }),
  };
}

/** "30000/1001" */
function rateOf(text = ''): number | undefined {
  const [count, seconds = 1] = text.split('/').map(Number);
  return (count && seconds && count / seconds) || undefined;
}
