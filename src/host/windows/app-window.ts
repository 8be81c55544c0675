import { BehaviorSubject, combineLatest, firstValueFrom, Subject, Subscription } from 'rxjs';
import { distinctUntilChanged, map, skip, timeout } from 'rxjs/operators';
import type { Cancellable, HostWindow, Rectangle, Size, WindowOptions } from '../host.ts';
import type { PageLink } from '../pages/page-link.ts';
import type { AppPage } from './app-page.ts';
import { createCancellable } from './cancellable.ts';
import {
  centered,
  type FrameState,
  type OpenFrame,
  type WindowFrame,
  type WindowLook,
} from './window-frame.ts';

export interface AppWindowOptions {
  id: number;
  page: AppPage;
  options: WindowOptions;
  kind: WindowLook['kind'];
  openFrame: OpenFrame;
  /** Address of one of our pages in this window. */
  addressOf(path: string): string;
  colorScheme(): 'light' | 'dark';
  /** The room for windows on the display that holds the most of the rectangle. */
  workArea(bounds: Rectangle | undefined): Rectangle;
  /** Called before the window appears. */
  showing?(): void;
  /** The page's process died. */
  crashed(status: string, exitCode: number): void;
}

/** How long a page may take to load. Machines are slow when much starts at once. */
const loadingTimeMs = 60_000;
/** A window that lost the focus so shortly before its browser ended, lost it by that. */
const endingTimeMs = 1000;
/** How long a page in the user's own browser may be away, as while it loads again. */
const absenceTimeMs = 3_000;

/**
 * A window of the application. What stands on the desktop is its frame, which is made with the first
 * page and made anew when the browser had to be started again; the window stays the same.
 */
export class AppWindow implements HostWindow {
  readonly id: number;
  readonly page: AppPage;
  readonly focus$ = new Subject<void>();
  readonly blur$ = new Subject<void>();
  readonly show$ = new Subject<void>();
  readonly hide$ = new Subject<void>();
  readonly bounds$ = new Subject<Rectangle>();
  readonly close$ = new Subject<Cancellable>();
  readonly closed$ = new Subject<void>();

  /**
   * Set while a menu or dialog of ours has the keyboard. Other desktops draw those without taking
   * the focus from the window below, and applications count on it.
   */
  readonly keepsFocus$ = new BehaviorSubject(false);

  readonly #options: AppWindowOptions;
  #look: WindowLook;
  #backgroundColor: string | undefined;
  #path: string | undefined;
  #frame: WindowFrame | undefined;
  #subscription = new Subscription();
  #state: FrameState;
  #isShown = false;
  /** Whether a frame that is yet to come takes the focus. One that was behind others comes back there. */
  #isInFront = true;
  #blurTime = Number.NEGATIVE_INFINITY;
  #isDestroyed = false;
  #mayClose = false;
  /** The page in the user's own browser. */
  #visit: PageLink | undefined;
  #absence: NodeJS.Timeout | undefined;
  /** Keeps showing and hiding in the order in which they were asked for. */
  #lastChange: Promise<void> = Promise.resolve();

  constructor(options: AppWindowOptions) {
    this.id = options.id;
    this.page = options.page;
    this.#options = options;
    const wanted = options.options;
    const size = { width: wanted.width ?? 800, height: wanted.height ?? 600 };
    const position = wanted.position ?? centered(size, options.workArea(undefined));
    this.#backgroundColor = wanted.backgroundColor;
    this.#state = {
      isFocused: false,
      isMinimized: false,
      isMaximized: false,
      isFullScreen: false,
      bounds: { ...position, ...size },
    };
    this.#look = {
      kind: options.kind,
      frame: wanted.frame ?? true,
      resizable: wanted.resizable ?? true,
      minimizable: wanted.minimizable ?? true,
      maximizable: wanted.maximizable ?? true,
      fullscreenable: wanted.fullscreenable ?? true,
      focusable: wanted.focusable ?? true,
      alwaysOnTop: wanted.alwaysOnTop ?? false,
      skipTaskbar: wanted.skipTaskbar ?? false,
      visibleOnAllWorkspaces: wanted.visibleOnAllWorkspaces ?? false,
      minimumSize: { width: wanted.minWidth ?? 0, height: wanted.minHeight ?? 0 },
    };
  }

  /** The page that was loaded last. */
  get path() {
    return this.#path;
  }

  get nativeId() {
    return this.#frame?.nativeId;
  }

  async load(path: string) {
    this.#path = path;
    const loaded = firstValueFrom(this.page.loaded$.pipe(timeout(loadingTimeMs)));
    await Promise.all([
      loaded,
      this.#frame ? this.#frame.tab.navigate(this.#options.addressOf(path)) : this.openFrame(),
    ]);
  }

  /**
   * A page of this window has connected. One in the user's own browser takes the place of ours,
   * which rests until that one is gone.
   */
  connect(link: PageLink, isEmbedded: boolean) {
    if (isEmbedded && this.#visit) {
      // Ours was still loading when the user came.
      link.replace();
      this.#rest();
      return;
    }
    this.page.connect(link);
    clearTimeout(this.#absence);
    if (isEmbedded) return;
    this.#visit = link;
    this.#rest();
    link.messages$.subscribe({
      complete: () => {
        if (this.#visit !== link) return;
        this.#visit = undefined;
        this.#absence = setTimeout(() => {
          const address = this.#options.addressOf(this.#path ?? '');
          this.#frame?.tab.navigate(address).catch(() => undefined);
        }, absenceTimeMs);
      },
    });
  }

  #rest() {
    this.#frame?.tab.navigate('about:blank').catch(() => undefined);
  }

  /** Open in the user's own browser. */
  get isVisited() {
    return this.#visit !== undefined;
  }

  /** Puts the window on the desktop, hidden or shown as it is to be. */
  async openFrame() {
    const look = this.#look;
    const { bounds } = this.#state;
    const frame = await this.#options.openFrame(this.#options.addressOf(this.#path ?? ''), {
      look,
      bounds,
      pageFocus$: this.page.focus$,
      events: {
        closing: () => this.#askToClose(),
        closed: () => this.#frameClosed(),
        crashed: this.#options.crashed,
      },
    });
    if (this.#isDestroyed) return frame.tab.close();
    // The user may have called for the window meanwhile, which places it anew.
    if (look !== this.#look) frame.update(this.#look);
    if (bounds !== this.#state.bounds) frame.setBounds(this.#state.bounds);
    this.#frame = frame;
    this.page.setFrame(frame);
    frame.tab.setColorScheme(this.#options.colorScheme());
    if (this.#backgroundColor) frame.tab.setBackgroundColor(this.#backgroundColor);
    this.#follow(frame);
    if (this.#isShown) await frame.show({ withFocus: this.#look.focusable && this.#isInFront });
  }

  /** The browser is gone, and the frame with it. */
  loseFrame() {
    this.#isInFront = this.#state.isFocused || performance.now() - this.#blurTime < endingTimeMs;
    this.#subscription.unsubscribe();
    this.#frame = undefined;
    this.page.setFrame(undefined);
  }

  #follow(frame: WindowFrame) {
    this.#subscription = new Subscription();
    this.#subscription.add(
      frame.state$.subscribe((state) => {
        if (this.#state.isFocused && !state.isFocused) this.#blurTime = performance.now();
        this.#state = state;
      }),
    );
    const isFocused$ = combineLatest([frame.state$, this.keepsFocus$]).pipe(
      map(([state, keepsFocus]) => hasFocus(state) || keepsFocus),
    );
    this.#subscription.add(
      isFocused$.pipe(distinctUntilChanged(), skip(1)).subscribe((isFocused) => {
        (isFocused ? this.focus$ : this.blur$).next();
      }),
    );
    const bounds$ = frame.state$.pipe(map((state) => state.bounds));
    this.#subscription.add(
      bounds$
        .pipe(distinctUntilChanged(), skip(1))
        .subscribe((bounds) => this.bounds$.next(bounds)),
    );
  }

  updateColorScheme() {
    this.#frame?.tab.setColorScheme(this.#options.colorScheme());
  }

  async reload() {
    const loaded = firstValueFrom(this.page.loaded$.pipe(timeout(loadingTimeMs)));
    await Promise.all([loaded, this.#frame?.tab.reload()]);
  }

  show = () => this.#change(true, this.#look.focusable);
  showInactive = () => this.#change(true, false);
  hide = () => this.#change(false, false);

  #change(isShown: boolean, withFocus: boolean): Promise<void> {
    this.#lastChange = this.#lastChange
      // Its own caller has heard of the failure.
      .catch(() => undefined)
      .then(() =>
        this.#whileOpen(async () => {
          const isChanged = this.#isShown !== isShown;
          if (!isShown && !isChanged) return;
          this.#isShown = isShown;
          this.#isInFront = withFocus;
          if (isShown && isChanged) this.#options.showing?.();
          if (isShown) await this.#frame?.show({ withFocus });
          else await this.#frame?.hide();
          if (isChanged) (isShown ? this.show$ : this.hide$).next();
        }),
      );
    return this.#lastChange;
  }

  /** What was begun with a window may fail, and matters no more, once the window is gone. */
  async #whileOpen(act: () => Promise<void> | undefined) {
    if (this.#isDestroyed) return;
    try {
      await act();
    } catch (error) {
      if (!this.#isDestroyed) throw error;
    }
  }

  focus = () =>
    this.#whileOpen(async () => {
      if (this.#isShown && this.#look.focusable) await this.#frame?.focus();
    });

  blur = () => this.#whileOpen(() => this.#frame?.blur());

  close() {
    if (!this.#isDestroyed && this.#askToClose()) this.destroy();
  }

  #askToClose(): boolean {
    if (this.#isDestroyed) return true;
    const closing = createCancellable();
    this.close$.next(closing);
    this.#mayClose = !closing.isPrevented;
    return this.#mayClose;
  }

  #frameClosed() {
    if (!this.#frame || this.#isDestroyed) return;
    this.loseFrame();
    // The browser closed it without asking, as it does before a page has loaded.
    if (this.#mayClose || this.#askToClose()) {
      this.destroy();
      return;
    }
    this.openFrame().catch((error: unknown) => {
      console.error('A window that was closed could not be opened again:', error);
      this.destroy();
    });
  }

  destroy() {
    if (this.#isDestroyed) return;
    this.#isDestroyed = true;
    this.#isShown = false;
    clearTimeout(this.#absence);
    this.#frame?.tab.close();
    this.loseFrame();
    this.closed$.next();
  }

  isVisible = () => this.#isShown && !this.#state.isMinimized;
  isMinimized = () => this.#state.isMinimized;
  isFocused = () => this.#isShown && (hasFocus(this.#state) || this.keepsFocus$.value);
  isDestroyed = () => this.#isDestroyed;
  isFullScreen = () => this.#state.isFullScreen;
  isMaximized = () => this.#state.isMaximized;

  setFullScreen(isFullScreen: boolean) {
    if (this.#look.fullscreenable || !isFullScreen) this.#frame?.setFullScreen(isFullScreen);
  }

  maximize() {
    if (this.#look.maximizable) this.#frame?.setMaximized(true);
  }

  minimize() {
    if (this.#look.minimizable) this.#frame?.minimize();
  }

  restore() {
    if (this.#state.isMinimized) void this.focus();
    else this.#frame?.setMaximized(false);
  }

  getBounds = (): Rectangle => ({ ...this.#state.bounds });

  setBounds(bounds: Partial<Rectangle>) {
    const changed = { ...this.#state.bounds, ...bounds };
    this.#state = { ...this.#state, bounds: changed };
    this.#frame?.setBounds(changed);
  }

  center() {
    const { bounds } = this.#state;
    this.setBounds(centered(bounds, this.#options.workArea(bounds)));
  }

  setMinimumSize = (minimumSize: Size) => this.#update({ minimumSize });
  setFocusable = (focusable: boolean) => this.#update({ focusable });
  setMaximizable = (maximizable: boolean) => this.#update({ maximizable });
  setFullScreenable = (fullscreenable: boolean) => this.#update({ fullscreenable });
  setAlwaysOnTop = (alwaysOnTop: boolean) => this.#update({ alwaysOnTop });
  setVisibleOnAllWorkspaces = (visible: boolean) =>
    this.#update({ visibleOnAllWorkspaces: visible });

  #update(change: Partial<WindowLook>) {
    this.#look = { ...this.#look, ...change };
    this.#frame?.update(this.#look);
  }

  setBackgroundColor(color: string) {
    this.#backgroundColor = color;
    this.#frame?.tab.setBackgroundColor(color);
  }

  setTitleBarOverlay() {
    // Window managers draw the title bar here.
  }
}

function hasFocus({ isFocused, isDialogFocused = false }: FrameState): boolean {
  return isFocused || isDialogFocused;
}
