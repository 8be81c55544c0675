import { execFile } from 'node:child_process';
import { access } from 'node:fs/promises';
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
      // Fails where no window manager answers.
      await run('xdotool', ['get_num_desktops'], { env });
    }
  } finally {
    await Promise.all(desktops.map((desktop) => desktop.close()));
  }
  for (const { env } of desktops) {
    await expect(run('xdotool', ['getmouselocation'], { env })).rejects.toThrow();
    await expect(access(String(env.HOME))).rejects.toThrow();
  }
});
