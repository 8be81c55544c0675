/*
 * Plays the desktop in memory, so that window code can run in tests. A test sets plain fields such
 * as the displays or the pointer and pushes events into the subjects, and the code under test
 * meets both through the host object. Windows created through that object are kept in a list, and
 * much of what they are told is written to one shared log that tests compare. The windows also
 * share the focus: when one takes it, the others in the list lose it first.
 */
import { BehaviorSubject, filter, map, Subject } from 'rxjs';
import type {
  Cancellable,
  ContextMenuRequest,
  Display,
  Host,
  HostApp,
  HostMenus,
  HostPage,
  HostPlatform,
  HostTray,
  HostWindow,
  OpenRequest,
  PagePort,
  Point,
  Rectangle,
  WindowOptions,
} from '#host/host.ts';

/** A desktop in memory, with what the windows and the tray need of it. */
export class FakeHost {
  /**
   * Destroyed windows stay in this list, and `windows.all()` leaves them out. Its length also
   * gives the ids: the first window gets 1, the next 2. A window that a test constructs directly
   * isn't added here.
   */
  readonly created: FakeWindow[] = [];
  /** What windows and application were told, in order, such as "setAlwaysOnTop true". */
  readonly calls: string[] = [];
  readonly beforeQuit$ = new Subject<Cancellable>();
  readonly resume$ = new Subject<void>();
  readonly themeUpdated$ = new Subject<void>();
  readonly displayChanges$ = new Subject<{
    kind: 'added' | 'removed' | 'changed';
    display: Display;
  }>();
  readonly trayClick$ = new Subject<void>();
  readonly trayMenuOpened$ = new Subject<void>();
  readonly menus: Parameters<HostMenus['popup']>[0][] = [];
  tray: Parameters<HostTray['show']>[0] | undefined;
  displays: Display[] = [display('left', { x: 0, y: 0, width: 1440, height: 900 })];
  pointer: Point = { x: 10, y: 10 };
  platform: HostPlatform;
  wasOpenedAsHidden = false;
  isUserElsewhere = false;
  isDesktopDark = false;
  userDataPath = '/nowhere';
  /** Pages that fail to load, one for each. */
  failures: Error[] = [];

  constructor(platform: HostPlatform = 'linux') {
    this.platform = platform;
  }

  /**
   * Builds a new object at each access, so take it once and pass it on: the theme's source lives
   * in that object. Platform and userDataPath are copied at this moment and have to be set before.
   * Displays, pointer and the boolean fields are read when they are asked for and may change
   * later.
   */
  get host(): Host {
    const fake = this;
    // Left and top edges belong to a display, right and bottom edges don't. With a width of 1440
    // from 0, x = 1439 is inside and x = 1440 belongs to a neighbour on the right.
    const contains = ({ x, y, width, height }: Rectangle, point: Point) =>
      point.x >= x && point.x < x + width && point.y >= y && point.y < y + height;
    // A point on no display gets the first of the list, whatever the distance.
    const displayNearest = (point: Point) =>
      fake.displays.find(({ bounds }) => contains(bounds, point)) ?? firstOf(fake.displays);
    const app: Partial<HostApp> = {
      platform: fake.platform,
      name: 'Vesk',
      resourcesPath: '/resources',
      userDataPath: fake.userDataPath,
      arguments: [],
      beforeQuit$: fake.beforeQuit$,
      whenReady: async () => {},
      isUserElsewhere: async () => fake.isUserElsewhere,
      setActivationPolicy: (policy) => void fake.calls.push(`setActivationPolicy ${policy}`),
      setDockVisible: () => {},
      setSecureKeyboardEntry: (isOn) => void fake.calls.push(`setSecureKeyboardEntry ${isOn}`),
      getLoginItemSettings: async () => ({
        openAtLogin: true,
        openAsHidden: true,
        wasOpenedAtLogin: fake.wasOpenedAsHidden,
        wasOpenedAsHidden: fake.wasOpenedAsHidden,
      }),
    };
    const host: { [Part in keyof Host]?: Partial<Host[Part]> } = {
      app,
      windows: {
        async create(options) {
          const window = new FakeWindow(fake, options);
          fake.created.push(window);
          return window;
        },
        all: () => fake.created.filter((window) => !window.isDestroyed()),
      },
      screen: {
        pointer: async () => fake.pointer,
        displays: () => fake.displays,
        primaryDisplay: () => firstOf(fake.displays),
        displayNearest,
        // The centre of the rectangle decides. One at x 1400 with a width of 200 has its centre at
        // 1500, so it belongs to the display right of a 1440 wide one, although it begins on the
        // left.
        displayMatching: ({ x, y, width, height }) =>
          displayNearest({ x: x + width / 2, y: y + height / 2 }),
        changes$: fake.displayChanges$,
      },
      power: { resume$: fake.resume$ },
      theme: {
        source: 'system',
        // Computed at each reading, so a new source counts at once. Nothing is emitted on
        // updated$; a test does that itself.
        get isDark() {
          return this.source === 'system' ? fake.isDesktopDark : this.source === 'dark';
        },
        updated$: fake.themeUpdated$,
      },
      menus: { popup: async (template) => void fake.menus.push(template) },
      tray: {
        click$: fake.trayClick$,
        menuOpened$: fake.trayMenuOpened$,
        show(content) {
          fake.tray = content;
        },
      },
    };
    // The cast hides from the type checker that parts of Host are absent here. Code that calls
    // another member fails at run time until it is added above.
    return host as Host;
  }
}

export class FakeWindow implements HostWindow {
  readonly id: number;
  readonly options: WindowOptions;
  readonly focus$ = new Subject<void>();
  readonly blur$ = new Subject<void>();
  readonly show$ = new Subject<void>();
  readonly hide$ = new Subject<void>();
  readonly bounds$ = new Subject<Rectangle>();
  readonly close$ = new Subject<Cancellable>();
  readonly closed$ = new Subject<void>();
  readonly page: FakePage = new FakePage();
  readonly #host: FakeHost;
  #bounds: Rectangle;
  #is = { visible: false, focused: false, destroyed: false, fullScreen: false, maximized: false };

  constructor(host: FakeHost, options: WindowOptions) {
    this.#host = host;
    this.options = options;
    this.id = host.created.length + 1;
    const { position = { x: 100, y: 100 }, width = 800, height = 600 } = options;
    this.#bounds = { ...position, width, height };
  }

  /**
   * Each load takes one failure from the list that all windows share. With one error in it, the
   * first load rejects and the second succeeds.
   */
  async load() {
    const failure = this.#host.failures.shift();
    if (failure) throw failure;
  }
  async reload() {}

  /**
   * The call is logged each time, but show$ fires just when the window was hidden. It comes before
   * focus$, and isVisible is already true for those who hear it.
   */
  async show() {
    this.#tell('show');
    const wasVisible = this.#is.visible;
    this.#is.visible = true;
    if (!wasVisible) this.show$.next();
    await this.focus();
  }
  async showInactive() {}
  async hide() {
    if (!this.#is.visible) return;
    // The focus goes first, so blur$ is heard while isVisible is still true. A "MODAL" window may
    // answer by calling hide again. That inner call finishes first, and the second check keeps
    // hide$ from firing twice.
    await this.blur();
    // Whoever heard of it may have hidden it already.
    if (!this.#is.visible) return;
    this.#is.visible = false;
    this.hide$.next();
  }
  async focus() {
    if (this.#is.focused) return;
    // The others emit blur$ before this window emits focus$, so no two windows in the list have
    // the focus at once.
    for (const other of this.#host.created) await other.blur();
    this.#is.focused = true;
    this.focus$.next();
  }
  async blur() {
    if (!this.#is.focused) return;
    this.#is.focused = false;
    this.blur$.next();
  }
  /** As the user does it. */
  close() {
    // Subjects deliver synchronously, so the answer is known when `next` returns. A preventDefault
    // after an await would come too late.
    let isPrevented = false;
    this.close$.next({
      preventDefault() {
        isPrevented = true;
      },
    });
    if (!isPrevented) this.destroy();
  }
  destroy() {
    // A second call does nothing, so closed$ fires once. Neither close$, blur$ nor hide$ is
    // emitted on this way.
    if (this.#is.destroyed) return;
    this.#is = { ...this.#is, destroyed: true, visible: false, focused: false };
    this.closed$.next();
  }

  isVisible = () => this.#is.visible;
  isMinimized = () => false;
  isFocused = () => this.#is.focused;
  isDestroyed = () => this.#is.destroyed;
  isFullScreen = () => this.#is.fullScreen;
  isMaximized = () => this.#is.maximized;
  setFullScreen(isFullScreen: boolean) {
    this.#is.fullScreen = isFullScreen;
  }
  maximize() {
    this.#is.maximized = true;
  }
  minimize() {}
  restore() {}

  getBounds = () => this.#bounds;
  /**
   * Fields that are left out keep their value. bounds$ stays silent; a test that needs the event
   * pushes it.
   */
  setBounds(bounds: Partial<Rectangle>) {
    this.#bounds = { ...this.#bounds, ...bounds };
  }
  setMinimumSize = () => {};
  center = () => {};
  setFocusable = (isOn: boolean) => this.#tell(`setFocusable ${isOn}`);
  setMaximizable = (isOn: boolean) => this.#tell(`setMaximizable ${isOn}`);
  setFullScreenable = (isOn: boolean) => this.#tell(`setFullScreenable ${isOn}`);
  setAlwaysOnTop = (isOn: boolean) => this.#tell(`setAlwaysOnTop ${isOn}`);
  setVisibleOnAllWorkspaces = (isOn: boolean) => this.#tell(`setVisibleOnAllWorkspaces ${isOn}`);
  setBackgroundColor = (color: string) => this.#tell(`setBackgroundColor ${color}`);
  setTitleBarOverlay({ color, symbolColor }: { color: string; symbolColor: string }) {
    // As Windows does for windows without a title bar.
    if (this.options.frame === false) throw new Error('There is no title bar');
    this.#tell(`setTitleBarOverlay ${color} ${symbolColor}`);
  }

  /**
   * A window without a frame is logged as the launcher, any other as the main one: showing a
   * frameless window gives "launcher: show".
   */
  #tell(call: string) {
    this.#host.calls.push(`${this.options.frame === false ? 'launcher' : 'main'}: ${call}`);
  }
}

class FakePage implements HostPage {
  readonly port$ = new Subject<PagePort>();
  readonly openRequest$ = new Subject<OpenRequest>();
  readonly contextMenu$ = new Subject<ContextMenuRequest>();
  readonly loaded$ = new Subject<void>();
  /**
   * Starts as drawn, so waiting for the first drawing ends at once. A test emits false to play a
   * page that is still empty.
   */
  readonly isDrawn$ = new BehaviorSubject(true);
  readonly received$ = new Subject<{ channel: string; values: unknown[] }>();
  readonly sent: unknown[][] = [];
  readonly edits: string[] = [];
  processId = 4711;
  zoomFactor = 1;
  /** How the developer tools are open. */
  tools: 'closed' | 'docked' | 'detached' = 'closed';

  send = (...message: unknown[]) => void this.sent.push(message);
  receive = (channel: string) =>
    this.received$.pipe(
      filter((message) => message.channel === channel),
      map(({ values }) => values),
    );
  setZoomLimits() {}

  /**
   * Each access returns a new object, but the state is kept in `tools`, so all of them agree.
   * Opening without options means detached.
   */
  get developerTools() {
    const page = this;
    return {
      get isOpen() {
        return page.tools !== 'closed';
      },
      open({ docked = false } = {}) {
        page.tools = docked ? 'docked' : 'detached';
      },
      close() {
        page.tools = 'closed';
      },
      inspect: ({ x, y }: Point) => void page.edits.push(`inspect ${x} ${y}`),
    };
  }

  cut = () => void this.edits.push('cut');
  copy = () => void this.edits.push('copy');
  paste = () => void this.edits.push('paste');
  pasteAndMatchStyle = () => {};
  selectAll = () => void this.edits.push('selectAll');
  undo = () => {};
  redo = () => {};
}

/**
 * The bounds equal the work area, so no space is lost to a taskbar. Only the id "left" is marked
 * as primary, while the host's primaryDisplay goes by the order of the list.
 */
export function display(id: string, workArea: Rectangle): Display {
  return { id, workArea, bounds: workArea, scaleFactor: 1, isPrimary: id === 'left' };
}

function firstOf(displays: readonly Display[]): Display {
  const [first] = displays;
  if (!first) throw new Error('There is no display');
  return first;
}
