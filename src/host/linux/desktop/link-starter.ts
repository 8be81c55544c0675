import { mkdir, rename, stat, writeFile } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { dataFolders } from '#runtime/linux/standard-folders.ts';

/** As long as a user may take in the browser, before another start takes the links. */
const answerTimeMs = 15 * 60_000;

/**
 * The script that the desktop opens our links with. Some desktops can't read quotes in the command of a
 * ".desktop" file, and the application may lie below any folder; the script lies where few have a blank
 * in the path. Several applications with a user-data folder of their own share it: the one that last
 * opened something in the browser gets what comes back from there.
 */
export function createLinkStarter(options: {
  desktopId: string;
  startCommand: readonly string[];
  environment: NodeJS.ProcessEnv;
}) {
  const file = join(dataFolders(options.environment)[0], options.desktopId, 'open-link');
  const content = `#!/bin/sh\nexec ${options.startCommand.map(quoted).join(' ')} "$@"\n`;

  async function write() {
    await mkdir(dirname(file), { recursive: true });
    // In one step: somebody may just be opening a link.
    await writeFile(`${file}.${process.pid}`, content, { mode: 0o700 });
    await rename(`${file}.${process.pid}`, file);
  }

  return {
    /** Starts the application, with a link as its argument. */
    command: ['sh', file] as const,
    /** Leaves the links to another application that may be waiting for an answer from the browser. */
    async prepare() {
      const { mtimeMs } = await stat(file).catch(() => ({ mtimeMs: 0 }));
      if (Date.now() - mtimeMs > answerTimeMs) await write();
    },
    /** The links come to this application from now on. */
    take: write,
  };
}

/** For the shell. */
function quoted(argument: string): string {
  return `'${argument.replaceAll("'", String.raw`'\''`)}'`;
}
