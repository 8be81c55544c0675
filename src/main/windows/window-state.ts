import type { Subject } from 'rxjs';
import type { HostWindow } from '#host/host.ts';
import type { WindowMode, WindowName } from '#services/pelloc-window/contract.ts';
import type { TimedProcess } from '#services/timing-bus/contract.ts';
import type { InactivityTimer } from './inactivity-timer.ts';
import type { WindowBehavior } from './window-behavior.ts';

/** One of the two windows. It stays while the window of the desktop is closed and made anew. */
export interface WindowState {
  readonly windowName: WindowName;
  /** Page of the interface that it loads. */
  readonly initialPath: string;
  windowMode: WindowMode;
  behaviorManager: WindowBehavior;
  /** What to do when the user has left the window for long. */
  readonly onInactivity?: (() => void) | undefined;
  /** When the window was last reported to be in front; milliseconds since 1970, 0 for never. */
  lastForegroundTime: number;
  /** Focus and blur of the window, also of another one that takes its place. */
  readonly windowFocusChanges$: Subject<'focus' | 'blur'>;
  /** The window of the desktop. Absent before it is made and after it has closed. */
  window?: HostWindow | undefined;
  inactivityTimer?: InactivityTimer | undefined;
  /** Present while the window is being made. */
  creation?: Promise<OpenWindowState> | undefined;
}

/** A state whose window is on the desktop, shown or hidden. */
export interface OpenWindowState extends WindowState {
  window: HostWindow;
  inactivityTimer: InactivityTimer;
}

export function isOpen(state: WindowState): state is OpenWindowState {
  return state.window !== undefined && state.inactivityTimer !== undefined;
}

export function isLauncher(name: WindowName): boolean {
  return name === 'pelloc-launcher';
}

/** The window's page, as times are recorded for it. */
export function processKind(name: WindowName): TimedProcess {
  return isLauncher(name) ? 'renderer-launcher' : 'renderer';
}

export class WindowError extends Error {
  override name = 'WindowError';
}

export class WindowNotInitializedError extends WindowError {
  override name = 'WindowNotInitializedError';

  constructor(name: WindowName) {
    super(`Window state for ${name} not initialized`);
  }
}

export class WindowNotCreatedError extends WindowError {
  override name = 'WindowNotCreatedError';

  constructor(name: WindowName) {
    super(`Window ${name} not created yet`);
  }
}
