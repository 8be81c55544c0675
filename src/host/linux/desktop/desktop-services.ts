import type { HostOptions } from '../../host-options.ts';
import type { CreateDesktopServices, DesktopDisplay } from '../desktop-services-contract.ts';
import { createClipboard } from './clipboard/clipboard.ts';
import { createDialogs } from './dialogs/dialogs.ts';
import { createLoginItem } from './login-item.ts';
import { createMenus } from './menus/menus.ts';
import { connectToBus, sessionBusAddress, systemBusAddress } from './message-bus.ts';
import { createPower } from './power.ts';
import { createProcessMeter } from './process-metrics.ts';
import { runProgram } from './run-program.ts';
import { createScreen } from './screen/screen.ts';
import { createSecrets } from './secrets/secrets.ts';
import { createShell } from './shell.ts';
import { createShortcuts } from './shortcuts/shortcuts.ts';
import { createUserFolders } from './standard-folders.ts';
import { createTheme } from './theme.ts';
import { createTray } from './tray/tray.ts';
import { createUrlHandlers } from './url-handlers.ts';
import { withoutDisplay } from './without-display.ts';

/** All that a Linux desktop offers beside windows. What it lacks says so and holds nobody up. */
export const createDesktopServices: CreateDesktopServices = async (options) => {
  const environment = process.env;
  const { name, desktopId, startCommand, quit } = options;
  const path = createUserFolders(environment);
  // The tray gets this function besides the shared bus, so it can open session bus connections of
  // its own.
  const connect = () => connectToBus(sessionBusAddress(environment));
  const sessionBus = connect();
  const systemBus = connectToBus(systemBusAddress(environment));
  // "expectLinks" is taken out here because it is used by "openExternal" below and isn't part of
  // what "app" offers.
  const { expectLinks, ...urlHandlers } = createUrlHandlers({
    name,
    desktopId,
    startCommand,
    environment,
  });
  const shell = createShell({ sessionBus, environment });
  const tray = createTray({ desktopId, sessionBus, connect, quit });
  const onDisplay =
    options.display &&
    (await servicesOf(options.display, { path, quit, texts: options.dialogTexts }));
  const { close: closeDisplay, ...displayServices } = onDisplay ?? withoutDisplay;

  return {
    ...displayServices,
    app: {
      path,
      ...urlHandlers,
      ...createLoginItem({
        name,
        desktopId,
        startCommand,
        arguments: options.arguments,
        environment,
      }),
    },
    power: createPower(systemBus),
    theme: createTheme(sessionBus),
    tray,
    shell: {
      ...shell,
      // Registration for links comes first, since the opened page may answer with a link to this
      // application. A failure is logged and the address is opened all the same.
      async openExternal(url) {
        await expectLinks().catch((error: unknown) => {
          // What is opened matters more than its answer, which may still come.
          console.error('Links of ours may open another application:', error);
        });
        await shell.openExternal(url);
      },
    },
    secrets: createSecrets({
      application: { id: desktopId, name },
      folder: options.userDataPath,
      sessionBus,
    }),
    diagnostics: {
      processMetrics: createProcessMeter(async () => [
        { pid: process.pid, type: 'Main' },
        ...(await options.browserProcesses()),
      ]),
      tracePages: options.tracePages,
      run: runProgram,
    },
    async close() {
      closeDisplay();
      // The tray works over the session bus, so its closing is awaited before the buses go.
      await tray.close();
      // A bus that couldn't be reached resolves to undefined and is skipped.
      await Promise.all([sessionBus, systemBus].map(async (bus) => (await bus)?.close()));
    },
  };
};

/** The services that draw or take input. */
async function servicesOf(
  display: DesktopDisplay,
  {
    path,
    quit,
    texts,
  }: {
    path: ReturnType<typeof createUserFolders>;
    quit: () => void;
    texts: HostOptions['dialogTexts'];
  },
) {
  const { connection, scaleFactor } = display;
  // Both need answers from the display, so they are started together. The menus and dialogs below
  // use the finished screen.
  const [screen, clipboard] = await Promise.all([
    createScreen({ connection, scaleFactor }),
    createClipboard(connection),
  ]);
  // Shortcuts get the display's name, not the connection that the other services share.
  const shortcuts = createShortcuts(display.name);
  const menus = createMenus({
    display,
    areaAt: (point) => screen.displayNearest(point).workArea,
    quit,
  });
  const dialogs = createDialogs({
    surroundings: {
      display,
      // A dialog with an owner belongs on the display that shows the owner. Without one it goes
      // where the pointer is, which has to be asked for each time.
      async workArea(window) {
        if (window) return screen.displayMatching(window).workArea;
        return screen.displayNearest(await screen.pointer()).workArea;
      },
    },
    userFolder: path,
    texts,
  });
  return {
    screen,
    clipboard,
    shortcuts,
    menus,
    dialogs,
    close() {
      // Dialogs aren't in this list because they have no "close".
      for (const service of [screen, clipboard, shortcuts, menus]) service.close();
    },
  };
}
