/*
 * Generates the schema code afresh into a temporary folder and compares it, file by file, with the
 * generated folder of the repository. An edit by hand, a forgotten run of the generator or a
 * leftover file makes it fail.
 */
import { execFile } from 'node:child_process';
import { mkdtemp, readdir, readFile, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { delimiter, dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { promisify } from 'node:util';
import { expect, test } from 'vitest';

const root = fileURLToPath(new URL('../..', import.meta.url));

test('the committed code is what the sources give', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'vesk-schemas-'));
  try {
    const tools = join(root, 'node_modules/.bin');
    await promisify(execFile)(join(tools, 'buf'), ['generate', '--output', folder], {
      cwd: root,
      env: {
        ...process.env,
        BUF_CACHE_DIR: folder,
        PATH: [dirname(process.execPath), tools, process.env.PATH].join(delimiter),
      },
    });
    const committed = await readAll(join(root, 'src/schemas/generated'));
    const fresh = await readAll(join(folder, 'src/schemas/generated'));
    // The keys of both sides are merged, so a file that only one side has compares its text with
    // undefined and is listed too.
    const stale = Object.keys({ ...committed, ...fresh }).filter(
      (path) => committed[path] !== fresh[path],
    );
    // Two empty folders would agree with each other.
    expect(Object.keys(fresh)).not.toEqual([]);
    expect(stale, 'run `npm run generate`').toEqual([]);
  } finally {
    await rm(folder, { recursive: true });
  }
}, 120_000);

/** The text of each file by its path. */
async function readAll(folder: string): Promise<Record<string, string>> {
  const entries = await readdir(folder, { recursive: true, withFileTypes: true });
  // Cutting off the folder leaves the same key for the same file under both roots.
  return Object.fromEntries(
    await Promise.all(
      entries
        .filter((entry) => entry.isFile())
        .map((entry) => join(entry.parentPath, entry.name))
        .map(async (path) => [path.slice(folder.length), await readFile(path, 'utf8')]),
    ),
  );
}
