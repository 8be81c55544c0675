/*
 * Runs as the child process of the page call measurement and answers what the page sends. Counter
 * calls go through the services, while an echo goes straight back over the window's own messages.
 * The page's report is passed on to the parent process.
 */
import { join } from 'node:path';
import { createHost } from '#host/create-host.ts';
import { dialogTexts } from '#main/dialog-texts.ts';
import { createServices } from '#mesh/services.ts';
import type { PageCallServices } from './contract.ts';

/** A main process with one window and the two services that its page asks for. */
const [folder = ''] = process.argv.slice(2);
const host = await createHost({
  name: 'Measurement',
  version: '1.0.0',
  desktopId: 'vesk-bench',
  isPackaged: false,
  appPath: import.meta.dirname,
  resourcesPath: import.meta.dirname,
  userDataPath: join(folder, 'data'),
  urlScheme: 'vesk-test',
  pages: { folder },
  allowedHosts: [],
  dialogTexts: async () => dialogTexts(),
});
// The parent ends this process with SIGTERM. The disconnect covers a parent that has gone without
// doing so.
process.on('SIGTERM', () => host.app.exit());
process.once('disconnect', () => host.app.exit());
await host.app.requestSingleInstanceLock();
await host.app.whenReady();

const services = createServices<PageCallServices>();
services.provide('counter', { next: (value) => value + 1 }, { dependencies: [] });
services.provide(
  'results',
  { report: (times) => void process.send?.(times) },
  { dependencies: [] },
);
const window = await host.windows.create({ bridgeScript: join(folder, 'page.js') });
// Both subscriptions come before the load, so that the page's first messages find someone
// listening.
window.page.port$.subscribe((port) => services.attachPort(port));
window.page.receive('echo').subscribe(([value]) => window.page.send('echo', value));
await window.load('index.html');
window.show();
