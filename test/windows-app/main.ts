/*
 * Assembles a small main process from the real host, bridge and window service, with a fixed value
 * in place of the settings service. The order matters: the lock comes before everything that makes
 * windows, and the bridge and the settings are there before the window service starts. The
 * launcher, second starts and the shortcut follow, as they call on that service.
 */
import { join } from 'node:path';
import { BehaviorSubject } from 'rxjs';
import { createHost } from '#host/create-host.ts';
import { attachRendererPeer } from '#main/bridge/attach-renderer-peer.ts';
import { answerSecondStart } from '#main/windows/second-start.ts';
import { startWindowService } from '#main/windows/start-window-service.ts';
import { getp } from '#mesh/services.ts';
import { JsonFileStore } from '#runtime/storage/node/json-file-store.ts';
import { startTestProcess } from '#runtime/test-process.ts';

/** Nothing but the windows, on the real desktop. Its first argument is a folder with built pages. */
const [pages = ''] = process.argv.slice(2);
const host = await createHost({
  name: 'Vesk',
  version: '1.2.3',
  desktopId: 'vesk-test',
  isPackaged: false,
  appPath: import.meta.dirname,
  resourcesPath: import.meta.dirname,
  userDataPath: String(process.env.VESK_USER_DATA),
  pages: { folder: pages },
  allowedHosts: [],
});
// Only one process can hold the lock. A further start exits, and the first one hears of it through
// secondInstance$ below.
if (!(await host.app.requestSingleInstanceLock())) host.app.exit();
process.on('SIGTERM', host.app.quit);
attachRendererPeer();
const settings$ = new BehaviorSubject({ enableDarkMode: 0 });
// Whatever is listened to, the answer is the same subject, which gives its current value at once.
// The cast lets this reduced form pass as the whole service.
startTestProcess().provide('settings', { listen: (() => settings$) as never });

await startWindowService({
  host,
  store: new JsonFileStore(join(host.app.userDataPath, 'windows.json')).namespace('windows'),
  bridgeScript: join(pages, 'bridge.js'),
  initialPath: 'index.html',
  onInactivity() {},
  menus: { installApplicationMenu() {}, installTrayMenu() {} },
});
await getp('pelloc-window').initializeLauncherOnStartup();
host.app.secondInstance$.subscribe((start) => void answerSecondStart(start.arguments));
await host.shortcuts.register('Control+Alt+Space', () => {
  void getp('pelloc-window').toggleVisibility('pelloc-launcher', 'open_shortcut');
});
// Printed last, when the shortcut and second starts already have their handlers, so a reader of
// the output can begin to use them.
console.log('ready');
