import type { Observable } from 'rxjs';
import type { BrowserTab, BrowserTabEvents } from '../browser/browser-tab.ts';
import type { Point, Rectangle, Size, WindowOptions } from '../host.ts';

/**
 * What stands around a page on the desktop: a real window, or nothing at all where nobody would see
 * it. An `AppWindow` gets a new one when the browser had to be started again.
 */
export interface WindowFrame {
  readonly tab: BrowserTab;
  /** The display's number of the window. */
  readonly nativeId: number | undefined;
  /** The present state first. */
  readonly state$: Observable<FrameState>;
  /** Resolves when the window is on the screen, and has the focus if it is to have it. */
  show(options: { withFocus: boolean }): Promise<void>;
  hide(): Promise<void>;
  focus(): Promise<void>;
  blur(): Promise<void>;
  minimize(): void;
  setMaximized(maximized: boolean): void;
  setFullScreen(fullScreen: boolean): void;
  /** Moves and resizes the window, also a hidden one. */
  setBounds(bounds: Rectangle): void;
  /** The look of the window has changed. */
  update(look: WindowLook): void;
  /** The browser's own zoom: one step of its scale. */
  zoom(step: 'in' | 'out'): void;
}

export interface FrameState {
  isFocused: boolean;
  /** A dialog that the browser has opened for the page has the focus, such as that in which files are chosen. */
  isDialogFocused?: boolean;
  isMinimized: boolean;
  isMaximized: boolean;
  isFullScreen: boolean;
  bounds: Rectangle;
}

/** How a window looks and behaves, apart from its place. */
export interface WindowLook
  extends Required<
    Pick<
      WindowOptions,
      | 'frame'
      | 'resizable'
      | 'minimizable'
      | 'maximizable'
      | 'fullscreenable'
      | 'focusable'
      | 'alwaysOnTop'
      | 'skipTaskbar'
      | 'visibleOnAllWorkspaces'
    >
  > {
  kind: 'normal' | 'menu' | 'dialog';
  minimumSize: Size;
}

/** Opens windows for pages. None of them is seen before it is shown. */
export type OpenFrame = (
  url: string,
  options: {
    look: WindowLook;
    bounds: Rectangle;
    /** Whether the page itself believes that it has the focus; the present state first. */
    pageFocus$: Observable<boolean>;
    events: BrowserTabEvents;
  },
) => Promise<WindowFrame>;

/** Where new windows go when nobody says it. */
export function centered(size: Size, area: Rectangle): Point {
  return {
    x: Math.round(area.x + (area.width - size.width) / 2),
    y: Math.round(area.y + (area.height - size.height) / 2),
  };
}
