import { execFile } from 'node:child_process';
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { type RunningApplication, startApplication } from './application.ts';
import { type Desktop, openDesktop, temporaryFolder } from './desktop.ts';
import { openOtherWindow } from './other-window.ts';

const patience = { timeout: 180_000 };
const stack = new AsyncDisposableStack();
let desktop: Desktop;
let userDataPath: string;
let application: RunningApplication;

beforeAll(async () => {
  desktop = stack.use(await openDesktop());
  userDataPath = stack.use(await temporaryFolder()).path;
  application = await startApplication({ desktop, userDataPath });
});
afterAll(async () => {
  await application?.[Symbol.asyncDispose]();
  await stack.disposeAsync();
});

const run = promisify(execFile);
const xdotool = async (...args: string[]) => {
  // It fails when there is no such window.
  const { stdout } = await run('xdotool', args, { env: desktop.env }).catch(() => ({ stdout: '' }));
  return stdout.trim();
};
const activeWindow = () => xdotool('getactivewindow', 'getwindowname');
const ourWindows = ['search', '--onlyvisible', '--class', '^vesk$'];
/** Position and size of the main window; empty while no window of ours is to be seen. */
const place = async () => {
  const geometry = await xdotool(...ourWindows, 'getwindowgeometry', '--shell');
  // Its number is another one in each run.
  return geometry.replace(/^WINDOW=.*\n/, '');
};
const becomes = (read: () => Promise<unknown>, value: unknown) =>
  vi.waitFor(async () => expect(await read()).toEqual(value), patience);

test('the launcher comes over another application and gives the focus back', async () => {
  await application.page('launcher');
  // Else the main window would take the focus from the other one when it comes.
  await becomes(activeWindow, 'Vesk');
  const mainWindow = await xdotool('getactivewindow');
  const isLauncherActive = async () =>
    (await activeWindow()) === 'Vesk' && (await xdotool('getactivewindow')) !== mainWindow;
  using other = await openOtherWindow(desktop, 'Other');
  await becomes(activeWindow, 'Other');
  await other.callUp('ctrl+alt+space');
  await becomes(isLauncherActive, true);
  await xdotool('key', 'ctrl+alt+space');
  await becomes(activeWindow, 'Other');

  // For desktops that give such keys to no application.
  await application.startAgain('--launcher');
  await becomes(isLauncherActive, true);
  await xdotool('key', 'ctrl+alt+space');
  await becomes(activeWindow, 'Other');
});

test('Alt and the arrows lead back and forth', async () => {
  await becomes(activeWindow, 'Vesk');
  const page = await application.page('main');
  await page.evaluate(() => history.pushState(history.state, '', '#/settings'));
  const hash = () => page.evaluate(() => location.hash);
  await xdotool('key', 'alt+Left');
  await becomes(hash, '');
  await xdotool('key', 'alt+Right');
  await becomes(hash, '#/settings');
});

test('the main window hides when it is closed, comes back and keeps its place and page', async () => {
  await becomes(activeWindow, 'Vesk');
  const page = await application.page('main');
  await page.evaluate(() => Reflect.set(globalThis, 'mark', 'kept'));
  // The test's own connection would let the page be closed before the application can say no.
  page.on('dialog', (dialog) => void dialog.dismiss().catch(() => undefined));
  const before = await place();
  await xdotool(...ourWindows, 'windowmove', '150', '90', 'windowsize', '700', '500');
  await vi.waitFor(async () => {
    const remembered = await readFile(join(userDataPath, 'windows.json'), 'utf8');
    // With what the window manager draws around it.
    expect(remembered).toMatch(/"width":70\d,"height":5\d\d/);
  }, patience);
  const moved = await place();
  expect(moved).not.toBe(before);

  // The window manager's key for closing windows.
  await xdotool('key', 'alt+F4');
  await becomes(place, '');
  await application.startAgain();
  await becomes(place, moved);
  expect(await page.evaluate(() => Reflect.get(globalThis, 'mark'))).toBe('kept');

  await application[Symbol.asyncDispose]();
  // Whoever types elsewhere meanwhile goes on there.
  using _ = await openOtherWindow(desktop, 'Other');
  await becomes(activeWindow, 'Other');
  application = await startApplication({ desktop, userDataPath });
  await vi.waitFor(async () => {
    await xdotool('key', 'a');
    expect(await place()).toEqual(moved);
  }, patience);
  expect(await activeWindow()).toBe('Other');
});
