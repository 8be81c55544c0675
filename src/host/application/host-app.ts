/*
 * Joins separately built parts into the one HostApp object that the rest of the application talks
 * to. Streams and functions of the windows, the browser, the links, the desktop and the end are
 * mostly handed on as they are. The few methods written here guard the start, record choices for
 * the browser, or answer for things that have no effect here. Choices about hardware acceleration
 * have to come before the browser is started.
 */
import { setFlagsFromString } from 'node:v8';
import { NEVER, type Observable } from 'rxjs';
import { filter, map } from 'rxjs/operators';
import type { BrowserKeeper } from '../browser/browser-keeper.ts';
import type { HostApp } from '../host.ts';
import type { HostOptions } from '../host-options.ts';
import { imagesAddress } from '../pages/page-server.ts';
import type { AppWindows } from '../windows/app-windows.ts';
import type { ApplicationEnd } from './application-end.ts';
import type { createOpenedLinks } from './opened-links.ts';
import type { SecondStart } from './single-instance.ts';

/**
 * Whether this is the first instance has been decided before these parts are put together; nothing
 * here takes the lock.
 */
export interface HostAppOptions {
  options: HostOptions;
  imagesFolder: string;
  arguments: readonly string[];
  isFirstInstance: boolean;
  secondInstance$: Observable<SecondStart>;
  links: ReturnType<typeof createOpenedLinks>;
  linkAddress: string | undefined;
  browser: BrowserKeeper;
  /** What the browser will be started with. */
  browserChoices: BrowserChoices;
  windows: AppWindows;
  end: ApplicationEnd;
  picture: Pick<HostApp, 'keepPicture' | 'dropPicture'>;
  isUserElsewhere: HostApp['isUserElsewhere'];
  desktop: DesktopApp;
}

/** The part of it that the desktop's own services bring. */
export interface DesktopApp
  extends Pick<
    HostApp,
    'path' | 'defaultBrowser' | 'getLoginItemSettings' | 'setLoginItemSettings'
  > {
  /** Links with this scheme open this application. Resolves to whether the system accepted it. */
  setAsDefaultProtocolClient(scheme: string): Promise<boolean>;
}

/**
 * Shared and changed in place: the host app writes the acceleration and the flags, and only reads
 * isStarted. Passing a copy would cut it off from whoever starts the browser.
 */
export interface BrowserChoices {
  isStarted: boolean;
  hardwareAcceleration: boolean;
  scriptEngineFlags: string;
}

/**
 * Functions are handed on without the object they came from. Those of ApplicationEnd are arrow
 * functions and keep their `this`; those of the desktop must not count on theirs. windowAllClosed$
 * is silent while the application is quitting, since closing the windows is then part of the end
 * and not the user's doing.
 */
export function createHostApp(parts: HostAppOptions): HostApp {
  const { options, windows, browser, browserChoices, end, desktop, links } = parts;
  // Systems other than macOS and Windows are all reported as linux, FreeBSD for example.
  const { platform } = process;
  return {
    platform: platform === 'darwin' || platform === 'win32' ? platform : 'linux',
    isPackaged: options.isPackaged,
    name: options.name,
    version: options.version,
    appPath: options.appPath,
    resourcesPath: options.resourcesPath,
    userDataPath: options.userDataPath,
    pageImages: { folder: parts.imagesFolder, address: imagesAddress },
    arguments: parts.arguments,
    path: desktop.path,

    // A second start is rejected before the browser is asked for, so it never waits for one. For
    // the first, ready means that the current browser is there.
    async whenReady() {
      if (!parts.isFirstInstance) throw new Error(`${options.name} is already running`);
      await browser.current();
    },
    // A click on our icon is a second start here.
    activate$: NEVER,
    secondInstance$: parts.secondInstance$,
    openUrl$: links.openUrl$,
    linkAddress: parts.linkAddress,
    windowAllClosed$: windows.allClosed$.pipe(
      filter(() => !end.isQuitting),
      map(() => undefined),
    ),
    beforeQuit$: end.beforeQuit$,
    willQuit$: end.willQuit$,
    quit$: end.quit$,
    closed$: end.closed$,
    childProcessGone$: browser.gone$,
    pageProcessGone$: windows.pageProcessGone$,

    quit: end.quit,
    exit: end.exit,
    relaunch: end.relaunch,
    ...parts.picture,
    isUserElsewhere: parts.isUserElsewhere,
    // Tells the earlier outcome, so asking again neither takes a lock nor changes the answer.
    requestSingleInstanceLock: async () => parts.isFirstInstance,
    // The scheme comes from the options; one that the caller passes is not looked at.
    setAsDefaultProtocolClient: () => desktop.setAsDefaultProtocolClient(options.urlScheme),
    defaultBrowser: desktop.defaultBrowser,

    disableHardwareAcceleration() {
      // Fails loudly, since a choice made after the start would otherwise be ignored without a
      // sign.
      if (browserChoices.isStarted) throw new Error('The application is ready already');
      browserChoices.hardwareAcceleration = false;
    },
    setScriptEngineFlags(flags) {
      // Takes effect in this process at once, while the browser's own engine gets the same flags
      // from the choices.
      setFlagsFromString(flags);
      browserChoices.scriptEngineFlags = flags;
    },

    getLoginItemSettings: desktop.getLoginItemSettings,
    setLoginItemSettings: desktop.setLoginItemSettings,

    // These three do nothing here, so callers can use them without asking for the platform first.
    setActivationPolicy: () => undefined,
    setDockVisible: () => undefined,
    setSecureKeyboardEntry: () => undefined,
  };
}
