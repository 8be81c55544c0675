import { execFile } from 'node:child_process';
import { join } from 'node:path';
import { setImmediate } from 'node:timers/promises';
import { promisify } from 'node:util';
import { expect, test } from 'vitest';
import { ApplicationEnd } from './application-end.ts';

/** A process that is asked for its end in these ways, and all that it and the next one say. */
async function endBy(...ways: ('quit' | 'exit' | 'relaunch')[]): Promise<string> {
  const script = `
    import { ApplicationEnd } from ${JSON.stringify(join(import.meta.dirname, 'application-end.ts'))};
    const end = new ApplicationEnd({
      windows: () => [],
      startCommand: [process.execPath, '--print', '"again"'],
      arguments: [],
      async release(closed) {
        for (const _ of [1, 2]) await new Promise(setImmediate);
        closed();
      },
    });
    end.closed$.subscribe(() => console.log('closed'));
    for (const way of ${JSON.stringify(ways)}) end[way]();
  `;
  const args = ['--no-warnings', '--input-type=module', '--eval', script];
  const { stdout } = await promisify(execFile)(process.execPath, args);
  return stdout.trim();
}

test('whoever ends the application while it starts again doesn’t get it back', async () => {
  const outcomes = await Promise.all([
    endBy('relaunch', 'relaunch'),
    endBy('relaunch', 'quit'),
    endBy('quit', 'relaunch'),
    endBy('relaunch', 'exit'),
    endBy('exit', 'relaunch'),
  ]);
  expect(outcomes).toEqual(['again', 'closed', 'closed', 'closed', 'closed']);
});

test('who has something to finish before the end is on their way out', async () => {
  const end = new ApplicationEnd({ windows: () => [], startCommand: [], arguments: [] });
  end.willQuit$.subscribe((event) => event.preventDefault());
  expect(end.isLast).toBe(false);
  end.quit();
  await setImmediate();
  expect(end.isLast).toBe(true);
});
