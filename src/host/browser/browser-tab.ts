import type { BrowserProcess } from './browser-process.ts';
import { createDeveloperTools, type DeveloperToolsWindow } from './developer-tools.ts';

/** A page as the browser sees it. */
export interface BrowserTab {
  navigate(url: string): Promise<void>;
  reload(): Promise<void>;
  /** What the browser's own edit menu does. */
  edit(command: EditCommand): void;
  setColorScheme(scheme: 'light' | 'dark'): void;
  /** Shown until the page draws, as "#rrggbb". */
  setBackgroundColor(color: string): void;
  readonly developerTools: DeveloperToolsWindow;
  /** Closes the page and its window without asking. */
  close(): void;
}

export type EditCommand =
  'copy' | 'cut' | 'paste' | 'pasteAndMatchStyle' | 'redo' | 'selectAll' | 'undo';

export interface BrowserTabEvents {
  /** The user wants to close the window. Answers whether it may. */
  closing(): boolean;
  closed(): void;
  /** The page's process has died; the window stands there without contents. */
  crashed(status: string, exitCode: number): void;
}

export async function attachToTab(
  browser: BrowserProcess,
  targetId: string,
  events: BrowserTabEvents,
): Promise<BrowserTab> {
  const { sessionId } = await browser.send('Target.attachToTarget', { targetId, flatten: true });
  /** We leave the page ourselves: nobody is asked. */
  let isLeaving = false;

  const ends = [
    browser.on(
      'Page.javascriptDialogOpening',
      ({ type }) => {
        const accept = type !== 'beforeunload' || isLeaving || events.closing();
        browser.send('Page.handleJavaScriptDialog', { accept }, sessionId).catch(ignore);
      },
      sessionId,
    ),
    browser.on(
      'Page.loadEventFired',
      () => {
        isLeaving = false;
        allowCloseQuestion();
      },
      sessionId,
    ),
    browser.on('Target.targetCrashed', (crash) => {
      if (crash.targetId === targetId) events.crashed(crash.status, crash.errorCode);
    }),
    browser.on('Target.targetDestroyed', (target) => {
      if (target.targetId !== targetId) return;
      for (const end of ends) end();
      events.closed();
    }),
  ];

  /**
   * The browser asks a page before it closes the window only if the user has touched that page. So
   * we touch it ourselves, once for each load.
   */
  function allowCloseQuestion() {
    browser
      .send('Runtime.evaluate', { expression: '0', userGesture: true }, sessionId)
      .catch(ignore);
  }

  await browser.send('Page.enable', {}, sessionId);
  allowCloseQuestion();

  return {
    async navigate(url) {
      isLeaving = true;
      const { errorText } = await browser.send('Page.navigate', { url }, sessionId);
      if (errorText) throw new Error(`${url}: ${errorText}`);
    },
    async reload() {
      isLeaving = true;
      await browser.send('Page.reload', {}, sessionId);
    },
    edit(command) {
      const key = { type: 'rawKeyDown' as const, commands: [command] };
      browser.send('Input.dispatchKeyEvent', key, sessionId).catch(ignore);
    },
    setColorScheme(scheme) {
      const features = [{ name: 'prefers-color-scheme', value: scheme }];
      browser.send('Emulation.setEmulatedMedia', { features }, sessionId).catch(ignore);
    },
    setBackgroundColor(color) {
      const [r = 255, g = 255, b = 255] = (color.match(/[\da-f]{2}/gi) ?? []).map((part) =>
        Number.parseInt(part, 16),
      );
      const override = { color: { r, g, b, a: 1 } };
      browser
        .send('Emulation.setDefaultBackgroundColorOverride', override, sessionId)
        .catch(ignore);
    },
    developerTools: createDeveloperTools(browser, targetId, sessionId),
    close() {
      isLeaving = true;
      browser.send('Target.closeTarget', { targetId }).catch(ignore);
    },
  };
}

/** The page or the whole browser went away meanwhile, which its owner hears by itself. */
const ignore = () => undefined;
