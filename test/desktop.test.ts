import { execFile } from 'node:child_process';
import { access, readdir, readFile } from 'node:fs/promises';
import { promisify } from 'node:util';
import { expect, test } from 'vitest';
import { openDesktop } from './desktop.ts';

const run = promisify(execFile);

test('desktops opened at once are separate, manage windows and leave nothing behind', async () => {
  const desktops = await Promise.all([openDesktop(), openDesktop(), openDesktop()]);
  try {
    expect(new Set(desktops.map((desktop) => desktop.display)).size).toBe(3);
    expect(new Set(desktops.map((desktop) => desktop.env.DBUS_SESSION_BUS_ADDRESS)).size).toBe(3);
    for (const { env } of desktops) {
      expect(await programsWith(`HOME=${env.HOME}`)).toHaveLength(3);
      // Fails where no window manager answers.
      await run('xdotool', ['get_num_desktops'], { env });
    }
  } finally {
    await Promise.all(desktops.map((desktop) => desktop.close()));
  }
  // The desktops' display numbers are no proof: another test may have them by now.
  for (const { env } of desktops) {
    expect(await programsWith(`HOME=${env.HOME}`)).toEqual([]);
    await expect(access(String(env.HOME))).rejects.toThrow();
  }
});

/** Ids of the programs that have it in their environment. */
async function programsWith(variable: string): Promise<string[]> {
  const found: string[] = [];
  for (const id of await readdir('/proc')) {
    const environment = await readFile(`/proc/${id}/environ`, 'utf8').catch(() => '');
    if (environment.split('\0').includes(variable)) found.push(id);
  }
  return found;
}
