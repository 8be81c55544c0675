import { homedir } from 'node:os';
import { join } from 'node:path';
import { createHost } from '#host/create-host.ts';
import type { HostWindow } from '#host/host.ts';
import { applicationFiles } from './application-files.ts';

const host = await createHost({
  name: 'Vesk',
  version: '1.0.0',
  desktopId: 'vesk',
  isPackaged: applicationFiles.isBuilt,
  appPath: import.meta.dirname,
  resourcesPath: applicationFiles.resources,
  userDataPath:
    process.env.VESK_USER_DATA ??
    join(process.env.XDG_CONFIG_HOME ?? join(homedir(), '.config'), 'vesk'),
  pages: applicationFiles.pages,
  allowedHosts: [],
});

if (await host.app.requestSingleInstanceLock()) await start();
else host.app.exit();

/** Shows both windows with a first page, which tells whether its port works. */
async function start() {
  let isQuitting = false;
  host.app.beforeQuit$.subscribe(() => {
    isQuitting = true;
  });
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) process.on(signal, host.app.quit);
  await host.app.whenReady();

  const open = async (options: Parameters<typeof host.windows.create>[0]) => {
    const window = await host.windows.create({
      bridgeScript: applicationFiles.bridgeScript,
      ...options,
    });
    window.page.port$.subscribe((port) => {
      port.on('message', (message) => port.postMessage(message));
    });
    window.page.openRequest$.subscribe(({ url }) => host.shell.openExternal(url));
    window.close$.subscribe((closing) => {
      if (isQuitting) return;
      closing.preventDefault();
      void window.hide();
    });
    await window.load('index.html');
    return window;
  };

  const main = await open({ width: 1024, height: 720, minWidth: 480, minHeight: 360 });
  await main.show();
  host.app.secondInstance$.subscribe(() => void main.show());

  const launcher = await open({
    width: 680,
    height: 360,
    frame: false,
    resizable: false,
    alwaysOnTop: true,
    skipTaskbar: true,
    visibleOnAllWorkspaces: true,
    pageArguments: ['--launcher'],
  });
  launcher.blur$.subscribe(() => void launcher.hide());
  const toggle = (window: HostWindow) => (window.isVisible() ? window.hide() : window.show());
  await host.shortcuts.register('Control+Alt+Space', () => void toggle(launcher));
}
