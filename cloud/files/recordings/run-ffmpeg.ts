import { execFile } from 'node:child_process';
import { mkdtemp, readFile, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { extensionOf } from '../media-types.ts';

const run = promisify(execFile);

interface Work {
  /** Decides only the ending: names are the users', and none of them reaches the command. */
  name: string;
  /** The ending of the new file's name; by default that of the old one. */
  ending?: string;
  /** Options that come before the file in the command, and after it. */
  input: readonly string[];
  output: readonly string[];
}

/** Makes another file of a recording. Fails where `ffmpeg` is missing. */
export function runFfmpeg(
  contents: Uint8Array,
  { name, ending = extensionOf(name), input, output }: Work,
): Promise<Uint8Array<ArrayBuffer>> {
  return withFile(contents, name, async (before) => {
    const after = `${before}.new.${ending}`;
    await run('ffmpeg', ['-v', 'error', ...input, '-i', before, ...output, after]);
    return new Uint8Array(await readFile(after));
  });
}

/** What `ffprobe` writes about a recording. */
export interface ProbedRecording {
  streams?: readonly ProbedStream[];
  /** Its length in seconds, and what is noted of all of it. */
  format?: { duration?: string; tags?: Readonly<Record<string, string>> };
}

export interface ProbedStream {
  codec_type?: string;
  codec_name?: string;
  profile?: string;
  /** Bits in a second. */
  bit_rate?: string;
  width?: number;
  height?: number;
  /** Of one of its pixels, such as "16:11" in old films for television; "0:1" when nothing is known of it. */
  sample_aspect_ratio?: string;
  avg_frame_rate?: string;
  tags?: Readonly<Record<string, string>>;
  /** How numbers become colours, such as "bt709", and light. */
  color_space?: string;
  color_transfer?: string;
  /** The rotation is in degrees: players turn the picture by it. */
  side_data_list?: readonly { rotation?: number }[];
}

export function runFfprobe(contents: Uint8Array, name: string): Promise<ProbedRecording> {
  return withFile(contents, name, async (path) => {
    const wanted = '-v error -of json -show_streams -show_format'.split(' ');
    const { stdout } = await run('ffprobe', [...wanted, path]);
    return JSON.parse(stdout);
  });
}

/** Seconds until the last picture or sound ends, for recordings that don't tell. It reads all of them. */
export function measureRecording(contents: Uint8Array, name: string): Promise<number> {
  return withFile(contents, name, async (path) => {
    const wanted = '-v error -of csv=p=0 -show_entries packet=pts_time,duration_time'.split(' ');
    const { stdout } = await run('ffprobe', [...wanted, path], { maxBuffer: 2 ** 28 });
    let end = 0;
    for (const [, start, length] of stdout.matchAll(/^([\d.]+)(?:,([\d.]+))?/gm)) {
      end = Math.max(end, Number(start) + Number(length ?? 0));
    }
    return end;
  });
}

async function withFile<Result>(
  contents: Uint8Array,
  name: string,
  use: (path: string) => Promise<Result>,
): Promise<Result> {
  const folder = await mkdtemp(join(tmpdir(), 'vesk-recording-'));
  try {
    const path = join(folder, `file.${extensionOf(name)}`);
    await writeFile(path, contents);
    return await use(path);
  } finally {
    await rm(folder, { recursive: true });
  }
}
