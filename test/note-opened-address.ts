import { chmod, readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { createUrlHandlers } from '#host/linux/desktop/url-handlers.ts';
import type { Desktop } from './desktop.ts';

/** A busy machine can take this long for what usually takes a second. */
const patienceMs = 60_000;

/**
 * Makes a program the user's browser that only notes what it should open. The returned function waits
 * for an address other than the one before.
 */
export async function noteOpenedAddress(
  { env }: Desktop,
  folder: string,
): Promise<() => Promise<string>> {
  const note = join(folder, 'opened');
  const program = join(folder, 'browser');
  await writeFile(
    program,
    `#!/bin/sh\nprintf '%s' "$1" > '${note}.part'\nmv '${note}.part' '${note}'\n`,
  );
  await chmod(program, 0o700);
  const options = { name: 'Chromium', desktopId: 'test-browser', startCommand: [program] };
  const handlers = createUrlHandlers({ ...options, environment: env });
  for (const scheme of ['http', 'https']) {
    if (await handlers.setAsDefaultProtocolClient(scheme)) continue;
    throw new Error('The desktop took no other browser');
  }
  let last = '';
  return async () => {
    const deadline = performance.now() + patienceMs;
    while (performance.now() < deadline) {
      // Until the first one there is no file.
      const address = await readFile(note, 'utf8').catch(() => last);
      if (address !== last) {
        last = address;
        return address;
      }
      await wait(50);
    }
    throw new Error('No address was opened');
  };
}
