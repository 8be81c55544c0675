import { execFile } from 'node:child_process';
import { mkdtemp, readFile, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { promisify } from 'node:util';
import type { MediaEdit } from '#api/records/media-edit.ts';
import { extensionOf, mediaTypeOf } from '../media-types.ts';

const run = promisify(execFile);

/** Gives the recording as the edit wants it. Needs `ffmpeg`. */
export async function cutRecording(
  contents: Uint8Array,
  name: string,
  edit: MediaEdit,
): Promise<Uint8Array> {
  const folder = await mkdtemp(join(tmpdir(), 'vesk-cut-'));
  try {
    // Names are the users': none of them reaches the command.
    const ending = extensionOf(name);
    const [before, after] = [join(folder, `before.${ending}`), join(folder, `after.${ending}`)];
    await writeFile(before, contents);
    const { start, end } = edit.trim;
    const times = ['-ss', String(start), '-to', String(end)];
    const isFilm = mediaTypeOf(name).startsWith('video/');
    const filters = isFilm ? ['-vf', [...filtersFor(edit), 'null'].join(',')] : ['-vn'];
    await run('ffmpeg', ['-v', 'error', ...times, '-i', before, ...filters, after]);
    return await readFile(after);
  } finally {
    await rm(folder, { recursive: true });
  }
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
