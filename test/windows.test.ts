import { type ChildProcess, execFile, spawn } from 'node:child_process';
import { once } from 'node:events';
import { readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { createInterface } from 'node:readline';
import { promisify } from 'node:util';
import { build } from 'vite';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { type Desktop, openDesktop, temporaryFolder } from './desktop.ts';

const patience = { timeout: 30_000 };
const stack = new AsyncDisposableStack();
let desktop: Desktop;
let pages: string;
let env: NodeJS.ProcessEnv;
let app: Awaited<ReturnType<typeof start>>;

beforeAll(async () => {
  desktop = stack.use(await openDesktop());
  pages = stack.use(await temporaryFolder()).path;
  env = { ...desktop.env, VESK_USER_DATA: stack.use(await temporaryFolder()).path };
  await buildScript('src/main/bridge/bridge.ts', 'bridge');
  await buildScript('test/windows-app/page.ts', 'page');
  const page = '<!doctype html><title>Loading</title><script src="page.js" defer></script>';
  await writeFile(join(pages, 'index.html'), page);
  app = await start();
}, 120_000);
afterAll(async () => {
  await app?.[Symbol.asyncDispose]();
  await stack.disposeAsync();
});

async function buildScript(entry: string, name: string) {
  await build({
    configFile: false,
    publicDir: false,
    logLevel: 'warn',
    build: {
      outDir: pages,
      emptyOutDir: false,
      minify: false,
      lib: { entry, name, formats: ['iife'], fileName: () => `${name}.js` },
    },
  });
}

/** Resolves when it is ready, or has ended because it runs already. */
async function start(...args: string[]): Promise<ChildProcess & AsyncDisposable> {
  const script = join(import.meta.dirname, 'windows-app/main.ts');
  const child = spawn(process.execPath, [script, pages, ...args], {
    env,
    stdio: ['ignore', 'pipe', 'inherit'],
  });
  const lines = createInterface({ input: child.stdout });
  await Promise.race([once(lines, 'line'), once(child, 'exit')]);
  return Object.assign(child, {
    async [Symbol.asyncDispose]() {
      if (child.exitCode !== null) return;
      child.kill('SIGTERM');
      await once(child, 'exit');
    },
  });
}

const run = promisify(execFile);
const xdotool = async (...args: string[]) => {
  // It fails when there is no such window.
  const { stdout } = await run('xdotool', args, { env }).catch(() => ({ stdout: '' }));
  return stdout.trim();
};
const activeWindow = () => xdotool('getactivewindow', 'getwindowname');
const main = ['search', '--onlyvisible', '--name', '^pelloc-persistent'];
/** Position and size of the main window; empty while it is hidden. */
const place = () => xdotool(...main, 'getwindowgeometry', '--shell');
const becomes = (read: () => Promise<string>, value: unknown) =>
  vi.waitFor(async () => expect(await read()).toEqual(value), patience);

test('the launcher comes over another application and gives the focus back', async () => {
  await becomes(activeWindow, 'pelloc-persistent NORMAL');
  const other = spawn('zenity', ['--info', '--title=Other', '--text=Text'], { env });
  await becomes(activeWindow, 'Other');
  await xdotool('key', 'ctrl+alt+space');
  await becomes(activeWindow, 'pelloc-launcher MODAL');
  await xdotool('key', 'ctrl+alt+space');
  await becomes(activeWindow, 'Other');

  // The same for desktops that have no such keys for applications.
  await start('--launcher');
  await becomes(activeWindow, 'pelloc-launcher MODAL');
  other.kill();
  await once(other, 'exit');
  await xdotool('key', 'ctrl+alt+space');
  await becomes(activeWindow, 'pelloc-persistent NORMAL');
}, 120_000);

test('the main window hides when it is closed, comes back and keeps its place', async () => {
  const before = await place();
  await xdotool(...main, 'windowmove', '150', '90', 'windowsize', '700', '500');
  await vi.waitFor(async () => {
    const remembered = await readFile(join(String(env.VESK_USER_DATA), 'windows.json'), 'utf8');
    expect(remembered).toMatch(/"width":700,"height":500/);
  }, patience);
  const moved = await place();
  expect(moved).not.toBe(before);

  // The window manager's key for closing windows.
  await xdotool('key', 'alt+F4');
  await becomes(place, '');
  await start();
  await becomes(place, moved);

  await app[Symbol.asyncDispose]();
  app = await start();
  await becomes(place, moved);
}, 120_000);
