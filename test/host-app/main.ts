/*
 * Starts the host as a process of its own and lets the process that forked it run code inside.
 * Each IPC message carries a function's text, which is evaluated and called with a shared scope;
 * its result or error goes back under the same id. The scope finds windows and page ports by name,
 * while focus, ports, processes and repeated starts leave their traces in one list of strings.
 * Standard output tells when the host is ready and how quitting proceeds.
 */
import { join } from 'node:path';
import { runInThisContext } from 'node:vm';
import { createHost } from '#host/create-host.ts';
import type { PagePort } from '#host/host.ts';
import { dialogTexts } from '#main/dialog-texts.ts';
import type { HostAppScope } from './start-host-app.ts';

/** The smallest application on the host. Tests tell it what to do. */
const host = await createHost({
  name: 'Test',
  version: '1.2.3',
  desktopId: 'vesk-test',
  isPackaged: false,
  appPath: import.meta.dirname,
  resourcesPath: import.meta.dirname,
  userDataPath: String(process.env.VESK_USER_DATA),
  urlScheme: 'vesk-test',
  pages: { folder: join(import.meta.dirname, 'pages') },
  allowedHosts: [],
  dialogTexts: async () => dialogTexts(),
});
// The exit code 3 stands for a refused lock, so whoever started this process can tell that end
// from others.
if (!(await host.app.requestSingleInstanceLock())) host.app.exit(3);

const ports = new Map<string, PagePort>();
const events: string[] = [];
const windows = new Map<string, Awaited<ReturnType<typeof host.windows.create>>>();
let lastQuestion = 0;

const scope: HostAppScope = {
  host,
  kept: {},
  events,
  async open(name, options) {
    const window = await host.windows.create({
      bridgeScript: join(import.meta.dirname, 'pages/bridge.js'),
      ...options,
    });
    windows.set(name, window);
    window.focus$.subscribe(() => events.push(`${name}: focus`));
    window.blur$.subscribe(() => events.push(`${name}: blur`));
    window.closed$.subscribe(() => events.push(`${name}: closed`));
    // Subscribed before the page loads, since the page's bridge opens its port while loading. A
    // later port under the same name replaces the earlier one, and `ask` then uses that.
    window.page.port$.subscribe((port) => {
      events.push(`${name}: port`);
      ports.set(name, port);
      port.on('close', () => events.push(`${name}: port closed`));
      port.start();
    });
    await window.load('index.html');
    return window;
  },
  window(name) {
    const window = windows.get(name);
    if (!window) throw new Error(`There is no window ${name}`);
    return window;
  },
  // The page sends the id back, so questions may overlap: each listener passes over answers to
  // others and takes itself off after its own. The window's port must have come before, since
  // without one nothing is sent and the promise stays pending.
  ask(name, question) {
    lastQuestion += 1;
    const id = lastQuestion;
    const port = ports.get(name);
    return new Promise((resolve) => {
      const receive = (message: unknown) => {
        if (typeof message !== 'object' || message === null || Reflect.get(message, 'id') !== id) {
          return;
        }
        port?.off('message', receive);
        resolve(Reflect.get(message, 'answer'));
      };
      port?.on('message', receive);
      port?.postMessage({ ...question, id });
    });
  },
};

host.app.secondInstance$.subscribe((start) => events.push(`again: ${start.arguments.join(' ')}`));
host.app.childProcessGone$.subscribe((gone) => events.push(`gone: ${gone.type}`));
host.app.pageProcessGone$.subscribe((gone) => events.push(`page gone: ${gone.reason}`));
host.app.beforeQuit$.subscribe(() => console.log('before quit'));
host.app.willQuit$.subscribe(() => console.log('will quit'));
host.app.quit$.subscribe(() => console.log('quit'));
host.app
  .whenReady()
  .then(() => console.log(`ready ${process.pid} ${host.app.arguments.join(' ')}`));
process.on('SIGTERM', () => host.app.exit());

process.on(
  'message',
  async ({ id, script, input }: { id: number; script: string; input: unknown }) => {
    try {
      await host.app.whenReady();
      // The parentheses make the text an expression whose value is the function. It runs in the
      // global scope, so it sees globals and its two arguments but none of this module's names.
      const run: (scope: HostAppScope, input: unknown) => unknown = runInThisContext(`(${script})`);
      process.send?.({ id, result: await run(scope, input) });
    } catch (error) {
      process.send?.({ id, error });
    }
  },
);
process.once('disconnect', () => process.exit());
