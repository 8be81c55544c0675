import { mkdir, readFile, rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { readDesktopEntry } from '#runtime/linux/desktop-entry.ts';
import { configFolder } from '#runtime/linux/standard-folders.ts';
import type { HostApp } from '../../host.ts';
import { desktopEntry, execCommand } from './desktop-entry.ts';

/** Argument of a start by the login, and of one that is to stay hidden. */
const atLogin = '--opened-at-login';
const hidden = '--opened-hidden';

/** Starts the application with the user's session, by a file that the desktop reads at login. */
export function createLoginItem(options: {
  name: string;
  desktopId: string;
  startCommand: readonly string[];
  arguments: readonly string[];
  environment: NodeJS.ProcessEnv;
}): Pick<HostApp, 'getLoginItemSettings' | 'setLoginItemSettings'> {
  const folder = join(configFolder(options.environment), 'autostart');
  const file = join(folder, `${options.desktopId}.desktop`);
  return {
    async getLoginItemSettings() {
      const entry = readDesktopEntry(await readFile(file, 'utf8').catch(() => ''));
      // Desktops switch an item off by one of these and leave its file.
      const isOff =
        entry.get('Hidden') === 'true' || entry.get('X-GNOME-Autostart-enabled') === 'false';
      const command = entry.get('Exec') ?? '';
      return {
        openAtLogin: command !== '' && !isOff,
        openAsHidden: command.includes(hidden),
        wasOpenedAtLogin: options.arguments.includes(atLogin),
        wasOpenedAsHidden: options.arguments.includes(hidden),
      };
    },
    async setLoginItemSettings({ openAtLogin, openAsHidden = false }) {
      if (!openAtLogin) return await rm(file, { force: true });
      const flags = openAsHidden ? [atLogin, hidden] : [atLogin];
      await mkdir(folder, { recursive: true });
      await writeFile(
        file,
        desktopEntry({
          Name: options.name,
          Exec: execCommand([...options.startCommand, ...flags]),
          'X-GNOME-Autostart-enabled': true,
        }),
      );
    },
  };
}
