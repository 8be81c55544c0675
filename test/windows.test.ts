import { execFile, spawn } from 'node:child_process';
import { once } from 'node:events';
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { type RunningApplication, startApplication } from './application.ts';
import { type Desktop, openDesktop, temporaryFolder } from './desktop.ts';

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
  const launcher = await application.page('launcher');
  const isFocused = () => launcher.evaluate(() => document.hasFocus());
  const pressShortcut = () => xdotool('key', 'ctrl+alt+space');
  // Else the main window would take the focus from the other one when it comes.
  await becomes(activeWindow, 'Vesk');
  const other = spawn('zenity', ['--info', '--title=Other', '--text=Text'], { env: desktop.env });
  await becomes(activeWindow, 'Other');
  // The keys work from some moment of the start on. Pressed once more they put the launcher away.
  await vi.waitFor(async () => {
    await pressShortcut();
    await vi.waitFor(async () => expect(await isFocused()).toBe(true), { timeout: 10_000 });
  }, patience);
  await pressShortcut();
  await becomes(activeWindow, 'Other');

  // For desktops that give such keys to no application.
  await application.startAgain('--launcher');
  // The page alone may still mean the time before.
  await becomes(activeWindow, 'Vesk');
  await becomes(isFocused, true);
  await pressShortcut();
  await becomes(activeWindow, 'Other');
  other.kill();
  await once(other, 'exit');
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
    expect(remembered).toMatch(/"width":700,"height":500/);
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
  application = await startApplication({ desktop, userDataPath });
  await becomes(place, moved);
});
