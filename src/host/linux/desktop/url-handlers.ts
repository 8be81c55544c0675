/*
 * Registers the program for a link scheme and finds the name of the default browser, both by
 * desktop entries and the xdg tools. Registering writes an entry whose command comes from the link
 * starter, makes it the default and asks the desktop whether that took effect. The browser's name
 * is looked up in the entry that the desktop reports. Failures of the tools come back as false or
 * an empty text, not as errors.
 */
import { mkdir, readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { readDesktopEntry } from '#runtime/linux/desktop-entry.ts';
import { dataFolders } from '#runtime/linux/standard-folders.ts';
import type { DesktopApp } from '../../application/host-app.ts';
import { desktopEntry, execCommand } from './desktop-entry.ts';
import { createLinkStarter } from './link-starter.ts';
import { runProgram } from './run-program.ts';

/** Which programs the desktop opens addresses with: ours for our own scheme, the user's browser. */
export function createUrlHandlers(options: {
  name: string;
  desktopId: string;
  startCommand: readonly string[];
  environment: NodeJS.ProcessEnv;
}): Pick<DesktopApp, 'setAsDefaultProtocolClient' | 'defaultBrowser'> & {
  /** Before something is opened in the browser that may answer by one of our links. */
  expectLinks(): Promise<void>;
} {
  const { desktopId, environment } = options;
  const starter = createLinkStarter(options);

  // The output is trimmed because the tools end it with a line break, which would spoil the
  // comparison with a file name.
  async function run(program: string, ...args: string[]): Promise<string> {
    const { stdout } = await runProgram(program, args, { timeoutMs: 10_000, env: environment });
    return stdout.trim();
  }

  return {
    async setAsDefaultProtocolClient(scheme) {
      // The scheme becomes part of a file name and of a MIME type, so slashes, spaces and capitals
      // are refused: "my-app" passes, "My App" does not.
      if (!/^[a-z][a-z0-9+.-]*$/.test(scheme)) return false;
      const mimeType = `x-scheme-handler/${scheme}`;
      const entry = `${desktopId}-${scheme}.desktop`;
      const folder = join(dataFolders(environment)[0], 'applications');
      const file = join(folder, entry);
      const content = desktopEntry({
        Name: options.name,
        Exec: execCommand([...starter.command, '%u']),
        MimeType: `${mimeType};`,
        NoDisplay: true,
      });
      try {
        await starter.prepare();
        // A missing file reads as undefined and so differs too. With equal content neither the
        // file nor the index is touched.
        if ((await readFile(file, 'utf8').catch(() => undefined)) !== content) {
          await mkdir(folder, { recursive: true });
          await writeFile(file, content);
          // Only some desktops need this index, and not all have the program.
          await run('update-desktop-database', folder).catch(() => undefined);
        }
        const current = () => run('xdg-mime', 'query', 'default', mimeType);
        // Nothing is set when the entry is already the default, so repeated calls leave the user's
        // settings alone.
        if ((await current()) === entry) return true;
        await run('xdg-mime', 'default', entry, mimeType);
        // Asked again, since the tool may end without an error and still have changed nothing.
        return (await current()) === entry;
      } catch {
        return false;
      }
    },
    expectLinks: starter.take,
    async defaultBrowser() {
      const entry = await run('xdg-settings', 'get', 'default-web-browser').catch(() => '');
      if (!/^[^/]+\.desktop$/.test(entry)) return '';
      for (const folder of dataFolders(environment)) {
        // The first folder whose entry has a name wins; a missing file counts as empty and leads
        // on to the next folder.
        const content = await readFile(join(folder, 'applications', entry), 'utf8').catch(() => '');
        const name = readDesktopEntry(content).get('Name');
        if (name) return name;
      }
      // No entry gave a name, so the file's own must do: "web.desktop" becomes "web".
      return entry.replace(/\.desktop$/, '');
    },
  };
}
