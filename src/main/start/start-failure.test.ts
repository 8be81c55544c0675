/*
 * Checks how a failed start is explained, from the choice of the message to the behaviour of the
 * whole application. The later tests run main.ts as a process of its own, with a user-data folder
 * that can't be made, once on a desktop and once without a display.
 */
import { execFile, spawn } from 'node:child_process';
import { once } from 'node:events';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { expect, test, vi } from 'vitest';
import { openX11Connection } from '#host/linux/x11/connection.ts';
import { openDesktop } from '#test/desktop.ts';
import { reasonOf } from './start-failure.ts';

// Of errcode only the lowest byte counts: 1544 is 6 * 256 + 8, and 8 means read-only. The error
// without a code of its own is judged by its cause.
test.each([
  [Object.assign(new Error(), { code: 'ENOSPC' }), 'start_failed_disk_full'],
  [Object.assign(new Error(), { errcode: 13 }), 'start_failed_disk_full'],
  [Object.assign(new Error(), { code: 'EROFS' }), 'start_failed_no_access'],
  [Object.assign(new Error(), { errcode: 1544 }), 'start_failed_no_access'],
  [
    new Error('', { cause: Object.assign(new Error(), { code: 'EACCES' }) }),
    'start_failed_no_access',
  ],
  [new Error('no idea'), 'start_failed_other'],
  [undefined, 'start_failed_other'],
])('%o', (error, reason) => expect(reasonOf(error)).toBe(reason));

test('a start that can’t use its folder ends with a window that says so, and nothing of the former one', async () => {
  await using desktop = await openDesktop();
  const picture = await leavePicture(desktop.display);
  const main = join(import.meta.dirname, '../main.ts');
  const child = spawn(process.execPath, [main], {
    // A folder can't be made below a file, whoever the user is.
    env: {
      ...desktop.env,
      VESK_USER_DATA: join(import.meta.filename, 'data'),
      VESK_WINDOW_PICTURE: `${picture.window}`,
    },
    stdio: 'ignore',
  });
  // Listens before anything else is awaited, since an exit that came earlier would be missed and
  // the test would hang.
  const ended = once(child, 'exit');
  const search = ['search', '--onlyvisible', '--name', '^Vesk'];
  const control = (...args: string[]) => promisify(execFile)('xdotool', args, { env: desktop.env });
  // It fails while there is none, and when another window goes away under its eyes.
  const { stdout } = await vi.waitFor(() => control(...search), { timeout: 50_000 });
  // Nothing in this test closes the picture's connection, so the started application has to bring
  // that about.
  await picture.gone;
  // The keys below go to whichever window has the focus.
  await control('windowfocus', '--sync', stdout.trim());
  // The first keys may come before the page.
  const press = setInterval(() => void control('key', 'Escape').catch(() => {}), 200);
  // Code 1 and no signal: the process ended by itself once the window was closed.
  expect(await ended).toEqual([1, null]);
  clearInterval(press);
}, 60_000);

test('without a display, the terminal says what to do, and about which folder', async () => {
  const main = join(import.meta.dirname, '../main.ts');
  const folder = join(import.meta.filename, 'data');
  const env = { ...process.env, DISPLAY: '', VESK_USER_DATA: folder };
  const failure = promisify(execFile)(process.execPath, [main], { env });
  // execFile rejects when the exit code isn't 0, and its error carries both the code and what was
  // written to stderr.
  await expect(failure).rejects.toMatchObject({
    code: 1,
    stderr: expect.stringContaining(`(${folder})`),
  });
});

/** As an application leaves it that starts again. */
async function leavePicture(display: string) {
  // An X11 window goes away with the connection that made it, so the end of the connection tells
  // that the window is gone.
  const connection = await openX11Connection(display);
  const { root } = connection;
  const window = connection.allocateId();
  connection.send('CreateWindow', window, root, 0, 0, 50, 50, 0, 0, 1, 0, {});
  const atoms = await connection.atoms(['_VESK_WINDOW_PICTURE', 'CARDINAL']);
  connection.setNumbers(window, atoms._VESK_WINDOW_PICTURE, atoms.CARDINAL, [1]);
  return { window, gone: connection.closed };
}
