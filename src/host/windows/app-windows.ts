import { readFile } from 'node:fs/promises';
import { firstValueFrom, merge, Subject, timer } from 'rxjs';
import { filter, map } from 'rxjs/operators';
import type { WebSocket } from 'ws';
import type { BrowserProcess } from '../browser/browser-process.ts';
import { createRecoveryLimit } from '../browser/recovery-limit.ts';
import type {
  HostWindow,
  HostWindows,
  PageProcessGone,
  Rectangle,
  WindowOptions,
} from '../host.ts';
import { noticePage } from '../pages/notice-page.ts';
import { createPageLink } from '../pages/page-link.ts';
import { type PageKey, replacedCode, restartCode, returnAddress } from '../pages/page-messages.ts';
import { pageScript } from '../pages/page-script.ts';
import { AppPage } from './app-page.ts';
import { AppWindow } from './app-window.ts';
import { goneReason } from './gone-reason.ts';
import type { PanelOptions } from './panel.ts';
import type { OpenFrame } from './window-frame.ts';

export interface AppWindowsOptions {
  openFrame: OpenFrame;
  /** Origin of the pages in our own windows. */
  origin: string;
  /** Origin of the panels' pages. */
  hostOrigin: string;
  scaleFactor: number;
  browser(): Promise<BrowserProcess>;
  colorScheme(): 'light' | 'dark';
  workArea(bounds: Rectangle | undefined): Rectangle;
}

/** All windows of the application, and what the server of the pages has to know of them. */
export class AppWindows implements HostWindows {
  readonly pageProcessGone$ = new Subject<PageProcessGone>();
  /** The last window has closed. */
  readonly allClosed$ = new Subject<void>();
  readonly unhandledKeys$ = new Subject<{ window: HostWindow; key: PageKey }>();

  readonly #options: AppWindowsOptions;
  readonly #windows = new Map<number, { window: AppWindow; options: WindowOptions }>();
  readonly #panels = new Map<number, { window: AppWindow; contents: PanelOptions }>();
  #lastId = 0;

  constructor(options: AppWindowsOptions) {
    this.#options = options;
  }

  async create(options: WindowOptions): Promise<HostWindow> {
    const window = this.#make(options, 'normal');
    this.#windows.set(window.id, { window, options });
    window.page.keys$.subscribe((key) => this.unhandledKeys$.next({ window, key }));
    window.closed$.subscribe(() => {
      this.#windows.delete(window.id);
      if (this.#windows.size === 0) this.allClosed$.next();
    });
    return window;
  }

  all = (): readonly HostWindow[] => [...this.#windows.values()].map(({ window }) => window);

  async createPanel(contents: PanelOptions): Promise<HostWindow> {
    const { kind, bounds, ...look } = contents;
    const options: WindowOptions = {
      ...look,
      width: bounds.width,
      height: bounds.height,
      position: bounds,
      frame: false,
      alwaysOnTop: true,
      skipTaskbar: true,
      resizable: false,
    };
    const window = this.#make(options, kind, () => this.#keepFocusBelow(window));
    this.#panels.set(window.id, { window, contents });
    window.closed$.subscribe(() => this.#panels.delete(window.id));
    try {
      await window.load(`host/panel/${window.id}`);
    } catch (error) {
      // Nobody else knows of it, so it would stay.
      window.destroy();
      throw error;
    }
    return window;
  }

  #make(options: WindowOptions, kind: 'normal' | PanelOptions['kind'], showing?: () => void) {
    this.#lastId += 1;
    const id = this.#lastId;
    const recoveries = createRecoveryLimit();
    const window: AppWindow = new AppWindow({
      id,
      kind,
      options,
      page: new AppPage((url) => this.#pathOf(url)),
      openFrame: this.#options.openFrame,
      addressOf: (path) => `${this.#originOf(kind)}/${withWindow(path, id)}`,
      colorScheme: this.#options.colorScheme,
      workArea: this.#options.workArea,
      showing,
      crashed: (status, exitCode) => {
        window.page.processId = undefined;
        this.pageProcessGone$.next({ window, reason: goneReason(status), exitCode });
        if (!recoveries.mayTryAgain()) {
          console.error(`A page has ended again and again (${status}, ${exitCode}).`);
        } else if (!window.isDestroyed()) window.reload().catch(() => undefined);
      },
    });
    window.page.loaded$.subscribe(() => {
      // The browser may end meanwhile. Then the page will load again.
      this.#findProcess(window).catch(() => undefined);
    });
    return window;
  }

  #originOf(kind: 'normal' | PanelOptions['kind']) {
    return kind === 'normal' ? this.#options.origin : this.#options.hostOrigin;
  }

  /** While a panel is open, the window below it counts as focused. */
  #keepFocusBelow(panel: AppWindow) {
    const below = [...this.#windows.values()].find(({ window }) => window.isFocused())?.window;
    if (!below) return;
    below.keepsFocus$.next(true);
    merge(panel.hide$, panel.closed$)
      .pipe(map(() => undefined))
      .subscribe(async () => {
        // The desktop takes a moment to give the focus back.
        await firstValueFrom(merge(below.page.focus$.pipe(filter(Boolean)), timer(focusReturnMs)));
        below.keepsFocus$.next(false);
      });
  }

  /** The browser doesn't say which process is whose, but each page has one of its own. */
  async #findProcess(window: AppWindow) {
    const browser = await this.#options.browser();
    const { processInfo } = await browser.send('SystemInfo.getProcessInfo', {});
    const present = processInfo.filter(({ type }) => type === 'renderer').map(({ id }) => id);
    const others = [...this.#windows.values(), ...this.#panels.values()]
      .filter((entry) => entry.window !== window)
      .map((entry) => entry.window.page.processId);
    const free = present.filter((id) => !others.includes(id));
    const { processId } = window.page;
    if (processId !== undefined && free.includes(processId)) return;
    window.page.processId = free.length === 1 ? free[0] : undefined;
  }

  /** Path of one of our pages, as `load` takes it. */
  #pathOf(url: string): string | undefined {
    const address = new URL(url);
    if (address.origin !== this.#options.origin) return undefined;
    address.searchParams.delete('window');
    return address.pathname.slice(1) + address.search + address.hash;
  }

  /** The script that runs in a window's page before all others. */
  async pageScript(id: number): Promise<string | undefined> {
    const window = this.#windows.get(id);
    const panel = this.#panels.get(id);
    if (!window && !panel) return undefined;
    const { bridgeScript, pageArguments = [], pageEnvironment = {} } = window?.options ?? {};
    const runtime = {
      windowId: id,
      title: window?.options.title ?? panel?.contents.title ?? '',
      arguments: pageArguments,
      environment: pageEnvironment,
      embeddedOrigin: panel ? this.#options.hostOrigin : this.#options.origin,
      scaleFactor: this.#options.scaleFactor,
      replacedCode,
      restartCode,
      returnAddress,
    };
    if (panel) {
      const start = `{ const host = vesk_host;
addEventListener('DOMContentLoaded', () => (${panel.contents.script})(host)); }`;
      return pageScript(runtime, start);
    }
    return pageScript(runtime, bridgeScript ? await readFile(bridgeScript, 'utf8') : '');
  }

  /** A page that the host itself makes. */
  hostPage(path: string): string | undefined {
    const panel = this.#panels.get(Number(path.match(/^panel\/(\d+)$/)?.[1]));
    if (panel) {
      const { css, body } = panel.contents;
      return `<!doctype html><html><head><meta charset="utf-8"><style>${css}</style></head><body>${body}</body></html>`;
    }
    if (path === 'replaced') {
      return noticePage({
        title: 'Open elsewhere',
        text: 'This page is open in another tab.',
        link: { href: '/', text: 'Use it here' },
      });
    }
    return undefined;
  }

  /** The page of the first window, for the user's own browser. */
  entryPath(): string | undefined {
    const [first] = this.#windows.values();
    return first?.window.path && `/${withWindow(first.window.path, first.window.id)}`;
  }

  nativeId(wanted: HostWindow): number | undefined {
    return [...this.#allEntries()].find(({ window }) => window === wanted)?.window.nativeId;
  }

  /** Opens an address in the user's own browser, if a page of ours is open there. */
  openInVisitingBrowser(url: string): boolean {
    const visited = [...this.#windows.values()].find(({ window }) => window.isVisited);
    visited?.window.page.openInBrowser(url);
    return visited !== undefined;
  }

  connected(id: number, socket: WebSocket, isEmbedded: boolean) {
    const window = this.#windows.get(id)?.window ?? this.#panels.get(id)?.window;
    if (window) window.connect(createPageLink(socket), isEmbedded);
    else socket.close();
  }

  updateColorScheme() {
    for (const { window } of this.#allEntries()) window.updateColorScheme();
  }

  browserEnded() {
    for (const { window } of this.#allEntries()) {
      window.page.processId = undefined;
      window.loseFrame();
    }
  }

  /** Opens every window again in a new browser, shown or hidden as it was. */
  async browserStarted() {
    await Promise.all([...this.#allEntries()].map(({ window }) => window.openFrame()));
  }

  *#allEntries() {
    yield* this.#windows.values();
    yield* this.#panels.values();
  }
}

/** How long the focus may take to come back to the window below a panel. */
const focusReturnMs = 200;

/** Pages of all windows have one origin; the server tells them apart by this parameter. */
function withWindow(path: string, id: number) {
  const address = new URL(path, 'http://host/');
  address.searchParams.set('window', String(id));
  return address.href.slice('http://host/'.length);
}
