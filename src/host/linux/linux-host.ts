/*
 * Sets up the application in the order its parts depend on each other: the claim to be the first
 * instance, the display, the page server, the browser's keeper, the windows, the desktop services,
 * and then what ends them. Some parts need one that is created after them, so they get functions
 * that look it up when called. A start that isn't the first prints the answer it receives, opens
 * no display and starts no browser, but still returns a host. With a display the windows get X11
 * frames, otherwise headless ones. A failed browser and a lost display both lead to the same exit.
 */
import { join } from 'node:path';
import { Subject } from 'rxjs';
import { ApplicationEnd } from '../application/application-end.ts';
import { type BrowserChoices, createHostApp } from '../application/host-app.ts';
import { createOpenedLinks } from '../application/opened-links.ts';
import { makePrivateFolder } from '../application/private-folder.ts';
import { becomeInstance, type SecondStart } from '../application/single-instance.ts';
import { browserArguments, browserEnvironment } from '../browser/browser-arguments.ts';
import { keepBrowser } from '../browser/browser-keeper.ts';
import type { BrowserProcess } from '../browser/browser-process.ts';
import { tracePages } from '../browser/trace-pages.ts';
import { findChromium } from '../find-chromium.mjs';
import type { Host, ProcessMetrics, Rectangle } from '../host.ts';
import type { HostOptions } from '../host-options.ts';
import { startPageServer } from '../pages/page-server.ts';
import { leaveVisitorReturn, takeVisitorReturn } from '../pages/visitor-return.ts';
import { AppWindows } from '../windows/app-windows.ts';
import { createHeadlessFrames } from '../windows/headless-frames.ts';
import { createDesktopServices } from './desktop/desktop-services.ts';
import { watchTyping } from './desktop/keyboard/typing-watch.ts';
import { openDisplay } from './open-display.ts';
import { createWindowPicture } from './windows/window-picture.ts';
import { createX11Frames } from './windows/x11-frames.ts';

export interface LinuxHostOptions extends HostOptions {
  /** Such as ":0". Without one the user's own browser shows the interface. */
  display: string | undefined;
}

/** Where windows stand that nobody sees. */
const unseenWorkArea: Rectangle = { x: 0, y: 0, width: 1440, height: 900 };

/**
 * The application on Linux: Chromium draws its windows, and we make of them what an application of
 * the desktop has. Without a display the same pages run unseen, until the user opens them in a
 * browser at an address that we print.
 */
export async function createLinuxHost(options: LinuxHostOptions): Promise<Host> {
  const { name, userDataPath, desktopId } = options;
  const args = options.arguments ?? process.argv.slice(2);
  const startCommand = options.startCommand ?? presentCommand();
  const program = options.browser ?? findChromium();
  if (!program) {
    throw new Error(`${name} needs Chromium. Install it, or name its program in VESK_CHROMIUM.`);
  }

  if (!(await makePrivateFolder(userDataPath))) {
    console.warn(`Others may read what ${name} stores: they use ${userDataPath}, too.`);
  }
  const secondInstance$ = new Subject<SecondStart>();
  const links = createOpenedLinks(options.urlScheme);
  links.addArguments(args);
  // The callback answers later starts. It reads `end`, a constant declared much further down, so a
  // start that arrives during the setup gets a ReferenceError from that first line.
  const instance = await becomeInstance(
    userDataPath,
    { arguments: args, workingDirectory: process.cwd() },
    (start) => {
      // Fails while this one is still being set up, too: then the other one asks again.
      if (end.isLast) throw new Error(`${name} is ending`);
      // Comes before the start is passed on: if no address can be made, this throws while neither
      // the subject nor the links have heard of the start.
      const answer = invitation();
      secondInstance$.next(start);
      links.addArguments(start.arguments);
      return answer;
    },
  );
  // The answer is empty where the first instance has a display, and then nothing is printed.
  if (!instance.isFirst && instance.answer) console.log(instance.answer);

  const display = instance.isFirst ? await openDisplay(options.display) : undefined;
  const isUserElsewhere = display && watchTyping(display.connection);
  const scaleFactor = display?.scaleFactor ?? 1;
  const profilePath = join(userDataPath, 'browser');
  const imagesFolder = join(userDataPath, 'images');
  const visitorReturn = takeVisitorReturn();
  const server = await startPageServer({
    name,
    pages: options.pages,
    imagesFolder,
    allowedHosts: instance.isFirst ? findAllowedHosts(options) : [],
    // `windows` can't exist yet, because it needs the origin of this server. Naming its methods
    // directly would throw here, while these functions read it only when a page asks.
    pageScript: (id) => windows.pageScript(id),
    hostPage: (path) => windows.hostPage(path),
    entryPath: () => windows.entryPath(),
    connected: (id, socket, isEmbedded) => windows.connected(id, socket, isEmbedded),
    sessionMissing() {
      // A browser that has ended as a whole gets its session when it starts again.
      browser
        .current()
        .then(openSession, () => undefined)
        .catch(() => undefined);
    },
    ...(!display && { linkOpened: links.open, visitorReturn }),
  });
  const invitation = () =>
    display ? '' : `${name} is running. Open ${server.createEntryAddress()} in your browser.`;

  const browserChoices: BrowserChoices = {
    isStarted: false,
    hardwareAcceleration: true,
    scriptEngineFlags: '',
  };
  const browser = keepBrowser({
    program,
    // A function, so that it reads the shared `browserChoices` when the arguments are needed. A
    // list made here would keep the defaults, whatever the application chooses afterwards.
    args: () =>
      browserArguments({
        profilePath,
        proxyPort: server.port,
        scaleFactor: display?.scaleFactor,
        ...browserChoices,
      }),
    env: browserEnvironment(profilePath, display?.name),
    profilePath,
    prepare: openSession,
  });
  // Gives a browser the server's cookie for both origins, and the microphone for the pages' origin
  // alone. It runs as the keeper's `prepare` and again when the server misses the session. If one
  // of the commands fails, the whole call rejects.
  async function openSession(started: BrowserProcess) {
    const cookie = { ...server.cookie, httpOnly: true, sameSite: 'Strict' } as const;
    await Promise.all([
      started.send('Storage.setCookies', {
        cookies: [server.origin, server.hostOrigin].map((url) => ({ ...cookie, url })),
      }),
      // Applications of this desktop need no leave for it, and the browser would ask in its own name.
      started.send('Browser.setPermission', {
        permission: { name: 'microphone' },
        setting: 'granted',
        origin: server.origin,
      }),
    ]);
  }

  const windows = new AppWindows({
    openFrame: display
      ? await createX11Frames({
          connection: display.connection,
          scaleFactor,
          browser: browser.current,
          program,
          profilePath,
          windowClass: desktopId,
        })
      : createHeadlessFrames(browser.current),
    origin: server.origin,
    hostOrigin: server.hostOrigin,
    scaleFactor,
    browser: browser.current,
    // Windows and services need each other. The services receive `windows` itself, so the windows
    // can reach the services only through functions like this one, which must not run before the
    // setup below has finished.
    colorScheme: () => (services.theme.isDark ? 'dark' : 'light'),
    workArea(bounds) {
      if (!display) return unseenWorkArea;
      const { screen } = services;
      return (bounds ? screen.displayMatching(bounds) : screen.primaryDisplay()).workArea;
    },
  });

  const services = await createDesktopServices({
    name,
    version: options.version,
    desktopId,
    userDataPath,
    resourcesPath: options.resourcesPath,
    startCommand: [...environmentOf(options), ...startCommand],
    arguments: args,
    quit: () => end.quit(),
    dialogTexts: options.dialogTexts,
    display: display && {
      name: display.name,
      connection: display.connection,
      scaleFactor,
      windows,
      nativeId: (window) => windows.nativeId(window),
      unhandledKeys$: windows.unhandledKeys$,
      createPanel: (panel) => windows.createPanel(panel),
    },
    // Process types without an entry in `processTypes` count as utilities: "renderer" becomes
    // "Page", while a name that isn't listed becomes "Utility".
    async browserProcesses() {
      const { processInfo } = await (await browser.current()).send('SystemInfo.getProcessInfo', {});
      return processInfo.map(({ id, type }) => ({
        pid: id,
        type: processTypes[type] ?? 'Utility',
      }));
    },
    tracePages: async () => tracePages(await browser.current()),
  });
  services.theme.updated$.subscribe(() => windows.updateColorScheme());

  const end = new ApplicationEnd({
    windows: windows.all,
    startCommand,
    arguments: args,
    release: instance.isFirst ? release : undefined,
  });
  const picture = createWindowPicture(display, () => {
    const focused = windows.all().find((window) => window.isFocused());
    return focused && windows.nativeId(focused);
  });
  // The order matters. The picture and the windows go first, while browser and display are still
  // there. The display's connection closes only after browser and services have settled, and the
  // claim to be the first instance is given up last, when the server no longer runs.
  async function release(closed: () => void) {
    await picture.dropPicture();
    for (const window of windows.all()) window.destroy();
    // What can't be closed must not keep the rest open.
    for (const result of await Promise.allSettled([browser.close(), services.close()])) {
      if (result.status === 'rejected') console.error('While ending:', result.reason);
    }
    display?.connection.close();
    // What is left here is the counterpart of `takeVisitorReturn` above. It has to be fetched
    // before the server closes, and is of use only without a display, where the server is given
    // `visitorReturn`.
    if (!display && !end.isLast) leaveVisitorReturn(await server.handOver());
    await server.close();
    closed();
    if (instance.isFirst) await instance.release();
  }
  // Quitting closes the display's connection too, which leads here again. Without the first check
  // an orderly end would be reported as a failure and exit with 1.
  const giveUp = (reason: Error) => {
    if (end.isQuitting) return;
    console.error(`${name} has to end. ${reason.message}`);
    end.exit(1);
  };
  display?.connection.closed.then(() => giveUp(new Error('The display has gone away.')));
  browser.failed$.subscribe(giveUp);
  browser.lost$.subscribe(() => windows.browserEnded());
  browser.replaced$.subscribe(() => {
    windows.browserStarted().catch((error: unknown) => {
      // If the browser has ended again, the next one brings them.
      console.error('A window could not be opened again:', error);
    });
  });

  // `setImmediate` runs after the pending promise callbacks, so code directly behind the caller's
  // `await` of this function still comes before the browser's start.
  if (instance.isFirst) {
    // Until then the application can still choose how the browser starts.
    setImmediate(() => {
      browserChoices.isStarted = true;
      browser.start();
    });
    if (!display) {
      browser.current().then(() => console.log(invitation()), giveUp);
    }
  }

  const app = createHostApp({
    options,
    imagesFolder,
    arguments: args,
    isFirstInstance: instance.isFirst,
    secondInstance$,
    links,
    linkAddress: display ? undefined : server.linkAddress,
    browser,
    browserChoices,
    windows,
    end,
    picture,
    isUserElsewhere: isUserElsewhere ?? (async () => false),
    desktop: services.app,
  });
  // `close` is held back from the returned host, as closing the services belongs to `release`. The
  // `app` and `shell` below replace those of the services because they come after the spread.
  const { shell, close: _, ...desktop } = services;
  return {
    ...desktop,
    app,
    windows,
    shell: {
      ...shell,
      // Where the interface is open in the user's own browser, that one opens everything else too.
      openExternal: async (url) => {
        if (!windows.openInVisitingBrowser(url)) await shell.openExternal(url);
      },
    },
  };
}

/**
 * Being async, it turns a plain list, a function's result and an error thrown by that function
 * alike into a promise, which is handed to the server without waiting.
 */
async function findAllowedHosts({ allowedHosts }: HostOptions): Promise<readonly string[]> {
  return typeof allowedHosts === 'function' ? allowedHosts() : allowedHosts;
}

/** How this process was started, without what belongs to this start alone. */
function presentCommand(): string[] {
  // `slice(1, 2)` keeps the script and drops its arguments: "node --flag main.js file" gives node,
  // "--flag" and "main.js". Without a script it adds nothing, where `argv[1]` would add undefined.
  return [process.execPath, ...process.execArgv, ...process.argv.slice(1, 2)];
}

/** Begins a command of the desktop, whose own environment is another one than ours. */
function environmentOf({ startEnvironment = {} }: HostOptions): string[] {
  const values = Object.entries(startEnvironment).map(([name, value]) => `${name}=${value}`);
  // With `{ A: '1' }` the command begins with "env", "A=1". Without values it gets no prefix at
  // all.
  return values.length > 0 ? ['env', ...values] : [];
}

/** The browser's names for its processes. */
const processTypes: Readonly<Record<string, ProcessMetrics['type']>> = {
  browser: 'Browser',
  renderer: 'Page',
  GPU: 'GPU',
};
