import {
  BehaviorSubject,
  combineLatest,
  EMPTY,
  firstValueFrom,
  type Observable,
  timer,
} from 'rxjs';
import { distinctUntilChanged, filter, map, switchMap, take, timeout } from 'rxjs/operators';
import type { BrowserTab } from '../../browser/browser-tab.ts';
import type { Rectangle, Size } from '../../host.ts';
import type { FrameState, WindowFrame, WindowLook } from '../../windows/window-frame.ts';
import { type X11Connection, type X11Event, x11EventMasks } from '../x11/connection.ts';
import { pressZoomKey } from './browser-zoom.ts';
import { watchDialogFocus } from './dialog-focus.ts';
import { noEdges, readFrameEdges, withoutEdges } from './frame-edges.ts';
import { createPixelScale } from './pixel-scale.ts';
import type { WindowFocus } from './window-focus.ts';
import {
  type WindowAtoms,
  writeDecorations,
  writeSizeHints,
  writeWindowHints,
} from './window-hints.ts';

export interface X11FrameOptions {
  connection: X11Connection;
  atoms: WindowAtoms;
  focus: WindowFocus;
  /** Pixels for each unit of the interface. */
  scaleFactor: number;
  window: number;
  tab: BrowserTab;
  look: WindowLook;
  bounds: Rectangle;
  /** Whether the page itself believes that it has the focus. */
  pageFocus$: Observable<boolean>;
}

/**
 * How long a page may take to notice that it lost the focus, before its window goes. Mostly it needs
 * 10 ms; only a busy machine lets the user wait.
 */
const blurTimeMs = 250;
/** How long a page may take to notice that it got the focus, before we give it again. */
const focusTimeMs = 60;
/** How often, and in which milliseconds, a page that still has no focus gets it again. */
const focusRepetitions = { count: 8, intervalMs: 250 } as const;
/** How long we wait for the window manager to give a window the focus that it asked for. */
const managerTimeMs = 1000;
/** How soon a window manager gives the focus to a new window, if it does. */
const newWindowTimeMs = 250;
/** How long we wait for the window manager to take or to let go of a window. */
const withdrawalTimeMs = 1000;
/** Moves and changes of size are reported at most this often: once a frame. */
const boundsIntervalMs = 16;

/** A real window, hidden at first. It belongs to the browser; we and the window manager move it. */
export function createX11Frame(options: X11FrameOptions): WindowFrame {
  const { connection, atoms, focus, window, tab, pageFocus$ } = options;
  const { root } = connection;
  let { look } = options;
  let isShown = false;
  /** On the screen, and placed by the window manager. */
  let isMapped = false;
  /** While we give the window the focus it may lose it for a moment, which is nobody's business. */
  let isTakingFocus = false;
  let previousWindow = 0;
  /** Where the application has put it, whatever the browser or the user did since. */
  let givenBounds = options.bounds;
  let boundsTimer: NodeJS.Timeout | undefined;
  /** Edges that the window manager draws. They count as a part of a window that is to have a frame. */
  let edges = noEdges;
  /** Where the window was asked to stand last, with its edges and, in pixels, without. */
  let asked = { bounds: options.bounds, pixels: options.bounds };
  let isPlaced = false;
  const state$ = new BehaviorSubject<FrameState>({
    isFocused: false,
    isMinimized: false,
    isMaximized: false,
    isFullScreen: false,
    bounds: options.bounds,
  });
  const changeState = (change: Partial<FrameState>) => {
    const entries = Object.entries({ ...state$.value, ...change });
    const isChanged = entries.some(([key, value]) => Reflect.get(state$.value, key) !== value);
    if (isChanged) state$.next({ ...state$.value, ...change });
  };

  const { structureNotify, propertyChange, focusChange } = x11EventMasks;
  const endListening = connection.listen(
    window,
    structureNotify | propertyChange | focusChange,
    (event) => {
      switch (event.name) {
        case 'FocusIn':
        case 'FocusOut':
          if (isRealFocusChange(event)) void readFocus();
          break;
        case 'MapNotify':
        case 'ConfigureNotify':
          isMapped ||= isShown && event.name === 'MapNotify';
          if (isMapped) boundsTimer ??= setTimeout(() => void readBounds(), boundsIntervalMs);
          break;
        case 'PropertyNotify':
          if (isShown && event.atom === atoms._NET_WM_STATE) void readState();
          if (event.atom === atoms._MOTIF_WM_HINTS) void keepLook();
          if (event.atom === atoms._NET_FRAME_EXTENTS && !isShown) void expectEdges();
          break;
        case 'DestroyNotify':
          clearTimeout(boundsTimer);
          endListening();
          dialogFocus.end();
          focusWatch.unsubscribe();
          // The browser takes seconds to notice when somebody else destroyed its window.
          tab.close();
          break;
      }
    },
  );

  const hasFocus = async () =>
    (await connection.call('GetInputFocus').catch(() => undefined))?.focus === window;

  let focusReadings = 0;
  const dialogFocus = watchDialogFocus(connection, atoms, window, {
    changed: () => void readFocus(),
    closed: () => void takeFocusBack(),
  });

  /**
   * The user goes on where they have opened the dialog. Before that, the window manager may give the focus to
   * another window: the launcher would hide if it heard of it.
   */
  async function takeFocusBack() {
    isTakingFocus = true;
    await takeFocus().catch(() => undefined);
    isTakingFocus = false;
    await readFocus();
  }

  /** Who has the focus now counts: on a busy machine the event tells of a time that is over. */
  async function readFocus() {
    focusReadings += 1;
    const reading = focusReadings;
    const isFocused = await hasFocus();
    if (isFocused) focus.got(window);
    const isDialogFocused = !isFocused && isShown && (await dialogFocus.read());
    // Looking for a dialog takes longer, and the focus may be back by now.
    if (reading !== focusReadings) return;
    if (isFocused || !isTakingFocus) changeState({ isFocused, isDialogFocused });
  }

  async function readBounds() {
    boundsTimer = undefined;
    const [geometry, origin, tree, told] = await Promise.all([
      connection.call('GetGeometry', window),
      connection.call('TranslateCoordinates', window, root, 0, 0),
      connection.call('QueryTree', window),
      readFrameEdges(connection, atoms, window),
    ]).catch(() => []);
    if (!geometry || !origin || !isMapped) return;
    // A window manager that has ended leaves the window where its frame stood. Another one may come.
    const isManaged = tree.parent !== root;
    if (isManaged) {
      const { pixels, bounds } = asked;
      const isAsAsked = isSameSize(geometry, pixels);
      if (told) edges = told;
      else if (isAsAsked && !isPlaced) {
        edges = { ...edges, left: origin.destX - pixels.x, top: origin.destY - pixels.y };
      }
      isPlaced = true;
      // The frame is another one than was expected.
      if (isAsAsked && !isSameSize(pixelsWithin(bounds), pixels)) return place(bounds);
    }
    const around = look.frame ? edges : noEdges;
    const bounds = scale.toUnits({
      x: origin.destX - (isManaged ? edges.left : 0),
      y: origin.destY - (isManaged ? edges.top : 0),
      width: geometry.width + around.left + around.right,
      height: geometry.height + around.top + around.bottom,
    });
    if (!isSameRectangle(bounds, state$.value.bounds)) changeState({ bounds });
  }

  /** Some window managers only guess, and say nothing of the frame that the window really gets. */
  async function expectEdges() {
    const told = await readFrameEdges(connection, atoms, window).catch(() => undefined);
    if (!told || isShown) return;
    edges = told;
    connection.send('DeleteProperty', window, atoms._NET_FRAME_EXTENTS);
  }

  async function readState() {
    const states = await connection.getNumbers(window, atoms._NET_WM_STATE).catch(() => undefined);
    if (!states || !isShown) return;
    changeState({
      isMinimized: states.includes(atoms._NET_WM_STATE_HIDDEN),
      isMaximized:
        states.includes(atoms._NET_WM_STATE_MAXIMIZED_HORZ) &&
        states.includes(atoms._NET_WM_STATE_MAXIMIZED_VERT),
      isFullScreen: states.includes(atoms._NET_WM_STATE_FULLSCREEN),
    });
  }

  /** The browser sometimes gives its windows the frame and size that it finds right. */
  async function keepLook() {
    const hints = await connection.getNumbers(window, atoms._MOTIF_WM_HINTS).catch(() => []);
    if (hints.length === 0 || hints[2] === Number(look.frame)) return;
    writeDecorations(connection, atoms, window, look);
    // By now the state may tell of the browser's own size, which comes with its look.
    const bounds = look.frame ? state$.value.bounds : givenBounds;
    place(bounds);
  }

  const scale = createPixelScale(options.scaleFactor);
  const toPixels = (bounds: Rectangle) => scale.toPixels(bounds, { exact: !look.frame });
  /** Of the window itself. */
  const pixelsWithin = (bounds: Rectangle) =>
    withoutEdges(toPixels(bounds), look.frame ? edges : noEdges);
  function place(bounds: Rectangle) {
    const pixels = pixelsWithin(bounds);
    asked = { bounds, pixels };
    connection.send('ConfigureWindow', window, pixels);
  }
  const pixelLook = (): WindowLook => ({
    ...look,
    minimumSize: toPixels({ x: 0, y: 0, ...look.minimumSize }),
  });

  const becomes = async (focused: boolean, timeMs: number) => {
    const change = pageFocus$.pipe(
      filter((isFocused) => isFocused === focused),
      timeout(timeMs),
    );
    return firstValueFrom(change).then(
      () => true,
      () => false,
    );
  };

  /** Keys that come sooner go elsewhere. What the page says may still tell of its last time on the screen. */
  const hasKeyboard = () =>
    firstValueFrom(
      combineLatest([state$, pageFocus$]).pipe(
        filter(([{ isFocused }, isPageFocused]) => isFocused && isPageFocused),
        timeout(managerTimeMs),
      ),
    ).catch(() => undefined);

  /** Some window managers give the focus to every new window, whatever that asks for. */
  const returnFocus = (former: number) =>
    firstValueFrom(
      state$.pipe(
        filter(({ isFocused }) => isFocused),
        timeout(newWindowTimeMs),
      ),
    ).then(
      () => focus.activate(former),
      () => undefined,
    );

  const nextEvent = (isAwaited: (event: X11Event) => boolean, timeMs: number) =>
    new Promise<void>((resolve) => {
      const finish = () => {
        clearTimeout(limit);
        end();
        resolve();
      };
      const limit = setTimeout(finish, timeMs);
      const end = connection.listen(window, 0, (event) => {
        if (isAwaited(event)) finish();
      });
    });

  let takingFocus: Promise<void> | undefined;
  /** Whoever asks in the meantime shares it: two at once would take the focus from each other. */
  const shareFocusing = (act: () => Promise<void>) => {
    takingFocus ??= act().finally(() => {
      takingFocus = undefined;
    });
    return takingFocus;
  };
  const takeFocus = async () => {
    await shareFocusing(async () => {
      focus.activate(window);
      // The display may tell of it later than the page.
      if (await becomes(true, focusTimeMs)) await readFocus();
      else await giveFocusAgain();
    });
    await hasKeyboard();
  };

  /** The browser sometimes misses that its window got the focus. Then no key reaches the page. */
  async function giveFocusAgain() {
    const isActive = (await focus.activeWindow()) === window;
    if (!isShown || !isActive || !focus.isLatest(window)) return;
    isTakingFocus = true;
    focus.release();
    focus.activate(window);
    // A busy window manager takes its time. Without the focus the launcher would hide.
    const deadline = performance.now() + managerTimeMs;
    while (isShown && !(await hasFocus()) && performance.now() < deadline) {
      await nextEvent(({ name }) => name === 'FocusIn', focusTimeMs);
      await focus.complete(window);
    }
    isTakingFocus = false;
    await readFocus();
  }

  // What the page says may be late, and then tells of the time before the window was shown.
  const focusWatch = combineLatest([state$, pageFocus$])
    .pipe(
      map(([{ isFocused }, isPageFocused]) => isFocused && !isPageFocused),
      distinctUntilChanged(),
      switchMap((isMissed) => {
        const { count, intervalMs } = focusRepetitions;
        return isMissed ? timer(intervalMs, intervalMs).pipe(take(count)) : EMPTY;
      }),
    )
    .subscribe(() => void shareFocusing(giveFocusAgain).catch(() => undefined));

  /** The window's workspace, if the user is on another one. */
  async function otherWorkspace(): Promise<number | undefined> {
    const [[own], [current]] = await Promise.all([
      connection.getNumbers(window, atoms._NET_WM_DESKTOP),
      connection.getNumbers(root, atoms._NET_CURRENT_DESKTOP),
    ]);
    const all = 0xffffffff;
    return own === all || own === current ? undefined : own;
  }

  /**
   * Most window managers take the user to the window's workspace, or it to theirs. Others only mark it in lists of
   * windows, and the user sees nothing come: then we take them there.
   */
  async function meetOnWorkspace() {
    if ((await otherWorkspace()) === undefined) return;
    focus.activate(window);
    await nextEvent(({ name }) => name === 'FocusIn', newWindowTimeMs);
    const workspace = await otherWorkspace();
    if (workspace === undefined) return;
    connection.messageToManager(root, atoms._NET_CURRENT_DESKTOP, [workspace, 0, 0, 0, 0]);
  }

  /** Adds or removes states of a window that the window manager looks after. */
  function changeManagedState(isSet: boolean, first: number, second = 0) {
    const fromApplication = 1;
    const data = [isSet ? 1 : 0, first, second, fromApplication, 0];
    connection.messageToManager(window, atoms._NET_WM_STATE, data);
  }

  if (look.frame) {
    // Many window managers answer, so that the window has its size when it appears.
    writeDecorations(connection, atoms, window, look);
    connection.messageToManager(window, atoms._NET_REQUEST_FRAME_EXTENTS, [0, 0, 0, 0, 0]);
  }

  return {
    tab,
    nativeId: window,
    state$,

    async show({ withFocus }) {
      if (isShown) {
        if (!withFocus && !state$.value.isMinimized) return;
        await meetOnWorkspace().catch(() => undefined);
        await takeFocus();
        return;
      }
      isShown = true;
      isPlaced = false;
      // The server answers in order, so with what was active before. Nobody waits for it.
      const active = focus.activeWindow();
      const { bounds } = state$.value;
      writeWindowHints(connection, atoms, window, {
        look: pixelLook(),
        bounds: pixelsWithin(bounds),
        state: state$.value,
      });
      if (withFocus) connection.send('DeleteProperty', window, atoms._NET_WM_USER_TIME);
      else connection.setNumbers(window, atoms._NET_WM_USER_TIME, atoms.CARDINAL, [0]);
      // Otherwise the server paints the window white until the browser has drawn.
      connection.send('ChangeWindowAttributes', window, { backgroundPixmap: 0 });
      place(bounds);
      const mapped = nextEvent(({ name }) => name === 'MapNotify', withdrawalTimeMs);
      connection.send('MapWindow', window);
      await Promise.all([withFocus ? takeFocus() : mapped, active]);
      const former = await active;
      // Called up again at once, it may still count as active itself, or nobody does yet.
      if (former === 0 || former === window) return;
      previousWindow = former;
      if (!withFocus) await returnFocus(former);
    },

    async hide() {
      if (!isShown) return;
      const hadFocus = await focus.isWith(window);
      if (hadFocus) {
        // Another window of ours may just be getting it, and would lose it by this.
        if (focus.isLatest(window)) focus.release();
        await becomes(false, blurTimeMs);
      }
      isShown = false;
      isMapped = false;
      dialogFocus.end();
      const withdrawn = nextEvent(
        ({ name, atom }) => name === 'PropertyNotify' && atom === atoms.WM_STATE,
        withdrawalTimeMs,
      );
      connection.send('UnmapWindow', window);
      const { substructureNotify, substructureRedirect } = x11EventMasks;
      connection.send('SendEvent', root, 0, substructureNotify | substructureRedirect, {
        name: 'UnmapNotify',
        event: root,
        wid: window,
        fromConfigure: 0,
      });
      if (await focus.isManaged()) await withdrawn;
      // Pages of ordinary windows may rest now. The others stay ready to appear at once.
      if (!look.skipTaskbar) {
        connection.setNumbers(window, atoms._NET_WM_STATE, atoms.ATOM, [
          atoms._NET_WM_STATE_HIDDEN,
        ]);
      }
      changeState({ isFocused: false, isDialogFocused: false, isMinimized: false });
      if (hadFocus && focus.isLatest(window)) await focus.giveBack(previousWindow);
    },

    focus: takeFocus,
    async blur() {
      if (!(await focus.isWith(window))) return;
      focus.release();
      await focus.giveBack(previousWindow);
    },

    minimize() {
      const iconic = 3;
      if (isShown) connection.messageToManager(window, atoms.WM_CHANGE_STATE, [iconic, 0, 0, 0, 0]);
    },
    setMaximized(isMaximized) {
      const { _NET_WM_STATE_MAXIMIZED_HORZ, _NET_WM_STATE_MAXIMIZED_VERT } = atoms;
      if (!isShown) changeState({ isMaximized });
      else {
        changeManagedState(isMaximized, _NET_WM_STATE_MAXIMIZED_HORZ, _NET_WM_STATE_MAXIMIZED_VERT);
      }
    },
    setFullScreen(isFullScreen) {
      if (!isShown) changeState({ isFullScreen });
      else changeManagedState(isFullScreen, atoms._NET_WM_STATE_FULLSCREEN);
    },
    setBounds(bounds) {
      givenBounds = bounds;
      changeState({ bounds });
      if (!look.resizable) {
        const pixels = pixelsWithin(bounds);
        writeSizeHints(connection, atoms, window, { look, bounds: pixels, minimum: pixels });
      }
      place(bounds);
    },

    update(changed) {
      const before = look;
      look = changed;
      if (!isShown) return;
      const bounds = pixelsWithin(state$.value.bounds);
      const { minimumSize } = pixelLook();
      writeSizeHints(connection, atoms, window, { look, bounds, minimum: minimumSize });
      writeDecorations(connection, atoms, window, look);
      if (look.alwaysOnTop !== before.alwaysOnTop) {
        changeManagedState(look.alwaysOnTop, atoms._NET_WM_STATE_ABOVE);
      }
      if (look.visibleOnAllWorkspaces !== before.visibleOnAllWorkspaces) {
        changeManagedState(look.visibleOnAllWorkspaces, atoms._NET_WM_STATE_STICKY);
      }
    },

    zoom(step) {
      pressZoomKey(connection, window, step).catch(() => undefined);
    },
  };
}

/** Grabs of keys and the pointer's mere presence also send focus events. */
function isRealFocusChange({ mode, detail }: X11Event) {
  const grab = 1;
  const ungrab = 2;
  const pointer = 5;
  return mode !== grab && mode !== ungrab && detail !== pointer;
}

function isSameRectangle(a: Rectangle, b: Rectangle) {
  return a.x === b.x && a.y === b.y && isSameSize(a, b);
}

function isSameSize(a: Size, b: Size) {
  return a.width === b.width && a.height === b.height;
}
