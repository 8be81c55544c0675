import { mkdir, writeFile } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { vi } from 'vitest';
import { type TemporaryFolder, temporaryFolder } from '#test/desktop.ts';
import { makeHistory, type VisitedPage } from './make-history.ts';

/** A home folder with browsers in it, and a folder for temporary files, which tests see instead. */
export interface BrowserHome extends AsyncDisposable {
  path: string;
  temporaryFiles: string;
  write(path: string, content: string | object): Promise<string>;
  /** A history of Chrome's, as Chromium makes it. Times are its own. */
  writeHistory(path: string, pages: readonly VisitedPage[]): Promise<string>;
}

export async function makeBrowserHome(): Promise<BrowserHome> {
  const folder: TemporaryFolder = await temporaryFolder();
  const temporaryFiles = join(folder.path, 'tmp');
  await mkdir(temporaryFiles);
  vi.stubEnv('HOME', folder.path);
  vi.stubEnv('XDG_CONFIG_HOME', '');
  vi.stubEnv('TMPDIR', temporaryFiles);
  const write = async (path: string, content: string | object) => {
    const file = join(folder.path, path);
    await mkdir(dirname(file), { recursive: true });
    await writeFile(file, typeof content === 'string' ? content : JSON.stringify(content));
    return file;
  };
  return {
    path: folder.path,
    temporaryFiles,
    write,
    async writeHistory(path, pages) {
      const file = await write(path, '');
      makeHistory(file, pages);
      return file;
    },
    async [Symbol.asyncDispose]() {
      vi.unstubAllEnvs();
      await folder.remove();
    },
  };
}
