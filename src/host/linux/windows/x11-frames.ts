import PQueue from 'p-queue';
import type { BrowserProcess } from '../../browser/browser-process.ts';
import { attachToTab } from '../../browser/browser-tab.ts';
import type { OpenFrame } from '../../windows/window-frame.ts';
import type { X11Connection } from '../x11/connection.ts';
import { requestAppWindow } from './app-window-request.ts';
import { closeUnseenBubbles } from './unseen-bubbles.ts';
import { catchNextWindow, recognizeWindows } from './window-catcher.ts';
import { createWindowFocus } from './window-focus.ts';
import { loadWindowAtoms } from './window-hints.ts';
import { createX11Frame } from './x11-frame.ts';

export interface X11FramesOptions {
  connection: X11Connection;
  scaleFactor: number;
  /** The running browser; another one after it had to be started again. */
  browser(): Promise<BrowserProcess>;
  program: string;
  profilePath: string;
  /** What system and window lists know the application by. */
  windowClass: string;
}

/** Opens real windows on an X11 display. */
export async function createX11Frames(options: X11FramesOptions): Promise<OpenFrame> {
  const { connection, scaleFactor, program, profilePath, windowClass } = options;
  const atoms = await loadWindowAtoms(connection);
  const focus = createWindowFocus(connection, atoms);
  // The next window is told from others only by its time.
  const openings = new PQueue({ concurrency: 1 });
  let watched: BrowserProcess | undefined;
  let endWatching = () => {};
  /** Once it has a window it is connected to the display. */
  async function watchBubbles(browser: BrowserProcess) {
    if (browser === watched) return;
    watched = browser;
    endWatching();
    const isFromBrowser = await recognizeWindows(connection, browser.processId);
    endWatching = await closeUnseenBubbles(connection, focus, isFromBrowser);
  }

  return (url, { look, bounds, pageFocus$, events }) =>
    openings.add(async () => {
      const browser = await options.browser();
      const [window, targetId] = await Promise.all([
        catchNextWindow(connection, browser.processId, () =>
          requestAppWindow(program, profilePath, browser.env, url),
        ),
        nextTarget(browser, url),
      ]);
      await watchBubbles(browser);
      const className = Buffer.from(`${windowClass}\0${windowClass}\0`);
      connection.setBytes(window, atoms.WM_CLASS, atoms.STRING, className);
      const tab = await attachToTab(browser, targetId, events);
      return createX11Frame({
        connection,
        atoms,
        focus,
        scaleFactor,
        window,
        tab,
        look,
        bounds,
        pageFocus$,
      });
    });
}

/** Resolves to the id of the next page with this address. */
function nextTarget(browser: BrowserProcess, url: string): Promise<string> {
  return new Promise((resolve, reject) => {
    const end = browser.on('Target.targetCreated', ({ targetInfo }) => {
      if (targetInfo.url !== url) return;
      end();
      resolve(targetInfo.targetId);
    });
    browser.ended.then(() => reject(new Error('The browser ended while it opened a window')));
  });
}
