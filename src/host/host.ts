import type { Observable } from 'rxjs';

/**
 * What the application asks of the desktop that it runs on: windows, tray, shortcuts, dialogs.
 *
 * Everything above this layer knows only this interface. An implementation is a folder beside this
 * file; where its system lacks a thing (a dock, a tray, global shortcuts), the operation answers
 * "not available" in the way its comment says and stops nothing.
 */
export interface Host {
  readonly app: HostApp;
  readonly windows: HostWindows;
  readonly screen: HostScreen;
  readonly power: HostPower;
  readonly theme: HostTheme;
  readonly menus: HostMenus;
  readonly tray: HostTray;
  readonly shortcuts: HostShortcuts;
  readonly dialogs: HostDialogs;
  readonly shell: HostShell;
  readonly clipboard: HostClipboard;
  readonly secrets: HostSecrets;
  readonly diagnostics: HostDiagnostics;
}

/** An event whose default the listener may prevent. */
export interface Cancellable {
  preventDefault(): void;
}

export type HostPlatform = 'darwin' | 'win32' | 'linux';

export interface HostApp {
  readonly platform: HostPlatform;
  /** Built and started as users do, not from sources. */
  readonly isPackaged: boolean;
  readonly name: string;
  readonly version: string;
  /** Folder of the application itself. */
  readonly appPath: string;
  /** Folder with the files that come with the application: pages, images, templates. */
  readonly resourcesPath: string;
  /** Folder of all that is stored for this user of the machine. Exists once the host is there. */
  readonly userDataPath: string;
  /**
   * Pages can load the images of this folder by their names below the address, which is relative to
   * the pages. An image never changes: another one gets another name.
   */
  readonly pageImages: { readonly folder: string; readonly address: string };
  /** The user's own folders; absent when the system names none. */
  path(name: 'home' | 'desktop' | 'documents' | 'downloads' | 'temp'): string | undefined;
  /** Arguments that the application was started with, without the program and its script. */
  readonly arguments: readonly string[];

  /** Resolves once windows can be made. Also for those who ask after it happened. */
  whenReady(): Promise<void>;
  /** The user called the application up by its icon. */
  readonly activate$: Observable<{ hasVisibleWindows: boolean }>;
  /** The application was started again; the arguments of that start. */
  readonly secondInstance$: Observable<{ arguments: readonly string[]; workingDirectory: string }>;
  /** A link of our own scheme was opened, also the one that started the application. */
  readonly openUrl$: Observable<{ url: string } & Cancellable>;
  /**
   * Without a display no desktop hands links over. There the user's browser opens "vesk://path" by this
   * address with "vesk/path" after it.
   */
  readonly linkAddress: string | undefined;
  readonly windowAllClosed$: Observable<void>;
  /** Quitting has begun; preventing it keeps the application running. */
  readonly beforeQuit$: Observable<Cancellable>;
  /**
   * All windows are closed and the process is about to end. Who prevents it to finish something has to
   * quit again: starts of the application wait until then, and come in its place.
   */
  readonly willQuit$: Observable<Cancellable>;
  readonly quit$: Observable<{ exitCode: number }>;
  /**
   * Everything is closed, the browser too, and no other start has begun. The process ends when the
   * listeners return. Not before a relaunch: the next start finds all as this one left it.
   */
  readonly closed$: Observable<void>;
  readonly childProcessGone$: Observable<ChildProcessGone>;
  readonly pageProcessGone$: Observable<PageProcessGone>;

  /** Ends the application by way of the quit events. */
  quit(): void;
  /** Ends it at once, without quit events. */
  exit(exitCode?: number): void;
  /** Starts the application again with its present arguments and exits with 0, without quit events. */
  relaunch(options?: { arguments?: readonly string[]; env?: Record<string, string> }): void;
  /**
   * Before `relaunch`: what the focused window shows stays on the screen as a picture, until the next
   * start calls `dropPicture` or has ended itself. Does nothing without such a window, or where the
   * desktop can't.
   */
  keepPicture(): Promise<void>;
  /** Never fails. */
  dropPicture(): Promise<void>;
  /** False when another instance of the same user-data folder runs; it has been told of this start. */
  requestSingleInstanceLock(): Promise<boolean>;
  /** Our links open this application. Resolves to whether the system accepted it. */
  setAsDefaultProtocolClient(): Promise<boolean>;
  /** Name of the user's browser, as the system gives it; empty when unknown. */
  defaultBrowser(): Promise<string>;

  /**
   * Whether the user has gone on in another application since this one was started, and types there: its first
   * window shouldn't take the keyboard. False where the desktop looks after that. To be asked once.
   */
  isUserElsewhere(): Promise<boolean>;

  /** Only before the application is ready. */
  disableHardwareAcceleration(): void;
  /** Flags of the script engine of this process, as on its command line. */
  setScriptEngineFlags(flags: string): void;

  /** macOS, where applications have one place to live. Absent elsewhere. */
  readonly installLocation?: InstallLocation;

  getLoginItemSettings(): Promise<LoginItemSettings>;
  setLoginItemSettings(settings: { openAtLogin: boolean; openAsHidden?: boolean }): Promise<void>;

  /** macOS: "accessory" has neither dock icon nor menu bar. Nothing happens elsewhere. */
  setActivationPolicy(policy: 'regular' | 'accessory' | 'prohibited'): void;
  /** macOS: the dock icon. Nothing happens elsewhere. */
  setDockVisible(visible: boolean): void;
  /** macOS: keeps other programs from reading typed keys. Nothing happens elsewhere. */
  setSecureKeyboardEntry(enabled: boolean): void;
}

export interface InstallLocation {
  readonly isInApplicationsFolder: boolean;
  /** Moves the application and starts it from there. Asks first if there is one already. */
  moveToApplicationsFolder(
    mayReplace: (existing: 'exists' | 'existsAndRunning') => Promise<boolean>,
  ): Promise<void>;
}

export interface LoginItemSettings {
  openAtLogin: boolean;
  openAsHidden: boolean;
  /** This run was started by the login, and is to stay hidden. */
  wasOpenedAsHidden: boolean;
  wasOpenedAtLogin: boolean;
}

export type GoneReason =
  'clean-exit' | 'abnormal-exit' | 'killed' | 'crashed' | 'oom' | 'launch-failed';

export interface ChildProcessGone {
  /** "GPU" is the process that draws. */
  type: 'GPU' | 'Utility' | 'Browser' | 'Unknown';
  reason: GoneReason;
  exitCode: number;
}

export interface PageProcessGone {
  window: HostWindow;
  reason: GoneReason;
  exitCode: number;
}

export interface Point {
  x: number;
  y: number;
}

export interface Size {
  width: number;
  height: number;
}

export interface Rectangle extends Point, Size {}

export interface HostWindows {
  /** Makes a hidden window; nothing of it is seen before `show`. */
  create(options: WindowOptions): Promise<HostWindow>;
  /** The windows that aren't destroyed, in the order of their creation. */
  all(): readonly HostWindow[];
}

export interface WindowOptions {
  /** For pages that have no title of their own. */
  title?: string;
  width?: number;
  height?: number;
  minWidth?: number;
  minHeight?: number;
  /** Upper left corner; the middle of the screen when absent. */
  position?: Point;
  /** False: no title bar or border, as the launcher has it. */
  frame?: boolean;
  /** macOS and Windows: the page draws below the window's buttons, without a bar of its own. */
  titleBarHidden?: boolean;
  resizable?: boolean;
  minimizable?: boolean;
  maximizable?: boolean;
  fullscreenable?: boolean;
  focusable?: boolean;
  alwaysOnTop?: boolean;
  /** Task bar and window lists don't show the window. */
  skipTaskbar?: boolean;
  /** Colour behind the page until it has drawn, as "#rrggbb". */
  backgroundColor?: string;
  /** Shown on all workspaces. */
  visibleOnAllWorkspaces?: boolean;
  /**
   * File with the script that runs in each page of the window before the page's own. It alone
   * reaches the main process, through the object that `page-bridge.ts` describes.
   */
  bridgeScript?: string;
  /** What the bridge script finds as the page's arguments. */
  pageArguments?: readonly string[];
  /** What the bridge script finds as the page's environment. */
  pageEnvironment?: Readonly<Record<string, string>>;
}

export interface HostWindow {
  readonly id: number;
  readonly page: HostPage;

  /** Loads a page of the application by its path, such as "index.html"; resolves when it has loaded. */
  load(path: string): Promise<void>;
  reload(): Promise<void>;

  show(): Promise<void>;
  /** Shows without taking the focus. */
  showInactive(): Promise<void>;
  /** Gives the focus back to the window that had it before, if ours had it. */
  hide(): Promise<void>;
  focus(): Promise<void>;
  blur(): Promise<void>;
  /** Asks to close, as the user's click does: `close$` first, which may prevent it. */
  close(): void;
  /** Closes the window without asking. */
  destroy(): void;

  isVisible(): boolean;
  isMinimized(): boolean;
  isFocused(): boolean;
  isDestroyed(): boolean;
  isFullScreen(): boolean;
  isMaximized(): boolean;
  setFullScreen(fullScreen: boolean): void;
  maximize(): void;
  minimize(): void;
  /** From minimised or maximised back to its normal place. */
  restore(): void;

  /** With the title bar and the borders that the desktop draws, as `setBounds` takes them. */
  getBounds(): Rectangle;
  setBounds(bounds: Partial<Rectangle>): void;
  setMinimumSize(size: Size): void;
  center(): void;
  setFocusable(focusable: boolean): void;
  setMaximizable(maximizable: boolean): void;
  setFullScreenable(fullScreenable: boolean): void;
  setAlwaysOnTop(onTop: boolean): void;
  setVisibleOnAllWorkspaces(visible: boolean): void;
  setBackgroundColor(color: string): void;
  /** Windows: colours of the title bar's buttons. Nothing happens elsewhere. */
  setTitleBarOverlay(options: { color: string; symbolColor: string; height?: number }): void;

  readonly focus$: Observable<void>;
  readonly blur$: Observable<void>;
  readonly show$: Observable<void>;
  readonly hide$: Observable<void>;
  /** Moved or resized, by whomever; at most once a frame. */
  readonly bounds$: Observable<Rectangle>;
  readonly close$: Observable<Cancellable>;
  readonly closed$: Observable<void>;
}

/** The contents of a window. */
export interface HostPage {
  /** Process id of the page; undefined when it has none of its own or died. */
  readonly processId: number | undefined;
  send(channel: string, ...values: unknown[]): void;
  /** Messages of this page, in order. */
  receive(channel: string): Observable<unknown[]>;
  /**
   * The port that the page's bridge transferred to the main process, once for each load.
   * The former one has closed by then.
   */
  readonly port$: Observable<PagePort>;
  /** The user can't zoom the contents beyond these factors by touch. */
  setZoomLimits(minimum: number, maximum: number): void;
  /** Size of everything on the page; 1 is normal. */
  zoomFactor: number;
  /** Each address that the page wants to open. Nothing opens by itself, and the page stays. */
  readonly openRequest$: Observable<OpenRequest>;
  readonly contextMenu$: Observable<ContextMenuRequest>;
  readonly loaded$: Observable<void>;
  /** Whether the page shows something yet; the present state first. Hidden pages don't draw. */
  readonly isDrawn$: Observable<boolean>;
  readonly developerTools: DeveloperTools;
  cut(): void;
  copy(): void;
  paste(): void;
  pasteAndMatchStyle(): void;
  selectAll(): void;
  undo(): void;
  redo(): void;
}

export interface OpenRequest {
  url: string;
  /** Set for pages of the application itself, as `load` takes them: "index.html#/stacks". */
  path: string | undefined;
  /** A link that asks for a window of its own, or one that would replace the page. */
  kind: 'new window' | 'navigation';
}

export interface DeveloperTools {
  readonly isOpen: boolean;
  /** Docked ones stand inside the window, where the system can do that. */
  open(options?: { docked?: boolean }): void;
  close(): void;
  /** Opens them with the element at this point of the page. */
  inspect(point: Point): void;
}

/**
 * One end of a message port to a page. Messages arrive in order as structured copies: big integers,
 * dates, maps, sets, typed arrays, cycles and absent values keep what they are. The same operations
 * as the ports of worker threads have, so that the mesh takes either.
 */
export interface PagePort {
  postMessage(message: unknown): void;
  on(event: 'message', listener: (message: unknown) => void): void;
  on(event: 'close', listener: () => void): void;
  off(event: 'message', listener: (message: unknown) => void): void;
  off(event: 'close', listener: () => void): void;
  start(): void;
  close(): void;
}

export interface ContextMenuRequest extends Point {
  isEditable: boolean;
  selectionText: string;
  linkUrl: string;
}

export interface Display {
  id: string;
  bounds: Rectangle;
  /** Without panels and docks. */
  workArea: Rectangle;
  scaleFactor: number;
  isPrimary: boolean;
}

export interface HostScreen {
  pointer(): Promise<Point>;
  displays(): readonly Display[];
  primaryDisplay(): Display;
  displayNearest(point: Point): Display;
  /** The display that holds the most of the rectangle. */
  displayMatching(rectangle: Rectangle): Display;
  readonly changes$: Observable<{ kind: 'added' | 'removed' | 'changed'; display: Display }>;
}

export interface HostPower {
  /** The machine woke up. */
  readonly resume$: Observable<void>;
}

export interface HostTheme {
  /** "system" follows the desktop. Pages see the result as their preferred colour scheme. */
  source: 'system' | 'light' | 'dark';
  readonly isDark: boolean;
  readonly updated$: Observable<void>;
}

export type MenuRole =
  | 'about'
  | 'close'
  | 'copy'
  | 'cut'
  | 'delete'
  | 'forceReload'
  | 'front'
  | 'hide'
  | 'hideOthers'
  | 'minimize'
  | 'paste'
  | 'pasteAndMatchStyle'
  | 'quit'
  | 'redo'
  | 'reload'
  | 'resetZoom'
  | 'selectAll'
  | 'services'
  | 'toggleDevTools'
  | 'togglefullscreen'
  | 'undo'
  | 'unhide'
  | 'window'
  | 'zoom'
  | 'zoomIn'
  | 'zoomOut';

export interface MenuItem {
  id?: string;
  label?: string;
  type?: 'normal' | 'separator' | 'submenu' | 'checkbox' | 'radio';
  /** What the item does and, without a label, what it is called. Unknown ones here are not shown. */
  role?: MenuRole;
  /** Such as "CommandOrControl+Shift+P". */
  accelerator?: string;
  /** False: the key is shown but works elsewhere. */
  registerAccelerator?: boolean;
  enabled?: boolean;
  visible?: boolean;
  checked?: boolean;
  submenu?: readonly MenuItem[];
  click?: () => void;
}

export interface HostMenus {
  /** The menu's accelerators work in every window of ours; where the desktop has a menu bar, it shows it. */
  setApplicationMenu(template: readonly MenuItem[]): void;
  /** Resolves when the menu has closed. Without a position it opens at the pointer. */
  popup(
    template: readonly MenuItem[],
    options: { window: HostWindow; position?: Point },
  ): Promise<void>;
}

export interface HostTray {
  /** False while the desktop has no place for tray icons. */
  readonly isAvailable: boolean;
  readonly available$: Observable<boolean>;
  show(options: {
    icon: TrayIcon;
    tooltip: string;
    title?: string;
    menu: readonly MenuItem[];
  }): void;
  remove(): void;
  /** A click on the icon itself; desktops that open the menu instead send none. */
  readonly click$: Observable<void>;
  /** The user has opened the menu. */
  readonly menuOpened$: Observable<void>;
}

/** Path of a PNG file; a template image is drawn in the colour of the panel where that exists. */
export interface TrayIcon {
  path: string;
  isTemplate?: boolean;
}

/** The text of an "invalid" one names no keys at all. */
export type ShortcutResult =
  'registered' | 'taken' | 'not on this keyboard' | 'invalid' | 'not available';

export interface HostShortcuts {
  /**
   * Calls back each time the keys are pressed, whichever application has the focus. What is typed until the
   * answer has settled, is for the window that has the focus then. Keys that are not on this
   * keyboard work from the moment that its layout has them, unless they are unregistered.
   */
  register(accelerator: string, pressed: () => void | Promise<void>): Promise<ShortcutResult>;
  unregister(accelerator: string): void;
  unregisterAll(): void;
}

export interface MessageBoxOptions {
  type?: 'none' | 'info' | 'warning' | 'error' | 'question';
  title?: string;
  message: string;
  detail?: string;
  /** One "OK" when absent. */
  buttons?: readonly string[];
  defaultId?: number;
  /** The answer when the user closes the box instead. */
  cancelId?: number;
  window?: HostWindow;
}

export interface HostDialogs {
  /** Resolves to the index of the chosen button. */
  messageBox(options: MessageBoxOptions): Promise<{ response: number }>;
  errorBox(title: string, content: string): void;
  /** Resolves to undefined when the user cancels. */
  saveFile(options: {
    title?: string;
    defaultPath?: string;
    window?: HostWindow;
  }): Promise<string | undefined>;
  openFolders(options: {
    title?: string;
    defaultPath?: string;
    multiple?: boolean;
    window?: HostWindow;
  }): Promise<readonly string[]>;
}

export interface HostShell {
  /** Opens an address in the program that the system has for its scheme. Fails when there is none. */
  openExternal(url: string): Promise<void>;
  /** Opens a file as a double click on it does. */
  openPath(path: string): Promise<void>;
  showItemInFolder(path: string): Promise<void>;
}

export interface HostClipboard {
  write(content: { text: string; html?: string }): Promise<void>;
  readText(): Promise<string>;
}

export interface HostSecrets {
  /**
   * Where the key lies: with the operating system, or in a file that only the user can read.
   */
  readonly protection: Promise<'system' | 'file'>;
  encrypt(text: string): Promise<Uint8Array>;
  /** Fails for anything that this user on this machine didn't encrypt. */
  decrypt(encrypted: Uint8Array): Promise<string>;
}

export interface ProcessMetrics {
  pid: number;
  type: 'Main' | 'Page' | 'GPU' | 'Utility' | 'Browser' | 'Unknown';
  /** Share of one core since the last call, in percent. */
  cpuPercent: number;
  /** How often its main thread woke up to do something since the last call. */
  idleWakeupsPerSecond: number;
  /** Resident memory in KiB. */
  memoryKb: number;
}

export interface HostDiagnostics {
  processMetrics(): Promise<readonly ProcessMetrics[]>;
  /**
   * Records what all pages do until the function that it gives is called. That one answers the events, as
   * the developer tools of browsers read them.
   */
  tracePages(): Promise<() => Promise<object[]>>;
  /** Runs a program, without a shell. Fails with its error output unless it ends with 0 in time. */
  run(
    program: string,
    args: readonly string[],
    options: { timeoutMs: number; input?: string; env?: Record<string, string> },
  ): Promise<{ stdout: string; stderr: string }>;
}
