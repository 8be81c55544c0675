import type { Observable } from 'rxjs';

/** The main window with every page, and the small one that the shortcut calls up. */
export type WindowName = 'pelloc-persistent' | 'pelloc-launcher';

export type WindowMode = 'NORMAL' | 'MODAL';

/** The only way to the windows for everything but the main process's window manager. */
export interface WindowService {
  setWindowMode(name: WindowName, mode: WindowMode): Promise<void>;
  getWindowMode(name: WindowName): Promise<WindowMode>;
  /** Pixels; limited by the window's greatest height. */
  setHeight(name: WindowName, height: number): Promise<void>;
  initializeLauncherOnStartup(): Promise<void>;
  isVisible(name: WindowName): Promise<boolean>;
  /** The reason is a short text that product analytics gets unchanged. */
  show(name: WindowName, reason: string): Promise<void>;
  hide(name: WindowName, reason: string): Promise<void>;
  toggleVisibility(name: WindowName, reason: string): Promise<void>;
  destroy(): Promise<void>;
  cut(): Promise<void>;
  copy(): Promise<void>;
  paste(): Promise<void>;
  selectAll(): Promise<void>;
  setFocusable(name: WindowName, focusable: boolean): Promise<void>;
  getActiveWindowName(): Promise<WindowName | undefined>;
  getPID(name: WindowName): Promise<number | undefined>;
  getActivityState(name: WindowName): Promise<'active' | 'inactive' | 'unknown'>;
  listenForFocus(name: WindowName): Observable<'focus' | 'blur'>;
  getTimeSinceActiveMs(): Promise<number>;
  shouldShowPersistentOnAppActivate(hasVisibleWindows: boolean): Promise<boolean>;
  /** For the launcher's page: numbered questions whether its last keys have done their work. */
  listenForKeyQuestions(): Observable<number>;
  /** They have, and whatever they asked of the windows was asked before this. */
  answerKeyQuestion(question: number): Promise<void>;
}

declare module '#mesh/services.ts' {
  interface Services {
    'pelloc-window': WindowService;
  }
}
