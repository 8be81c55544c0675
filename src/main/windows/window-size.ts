import type { Host } from '#host/host.ts';
import type { WindowName } from '#services/pelloc-window/contract.ts';

/** In whole units of the interface. */
export interface WindowSize {
  width: number;
  height: number;
  minWidth: number;
  minHeight: number;
  maxWidth: number;
  maxHeight: number;
}

const launcherSize: WindowSize = {
  width: 760,
  height: 540,
  minWidth: 760,
  minHeight: 120,
  maxWidth: 760,
  maxHeight: 720,
};

const sizes = {
  PERSISTENT: {
    WIDTH: 1120,
    HEIGHT: 760,
    LARGE_WIDTH: 1360,
    LARGE_HEIGHT: 900,
    MIN_WIDTH: 480,
    MIN_HEIGHT: 400,
  },
  FIRST_LAUNCH_PERSISTENT: { SCREEN_RATIO: 0.75 },
};

/** Work areas from this size on get the large sizes. */
const largeScreen = { WIDTH: 1800, HEIGHT: 1000 };

export function getWindowSize(
  host: Host,
  name: WindowName,
  options?: { isFirstLaunch: boolean },
): WindowSize {
  return name === 'pelloc-launcher' ? launcherSize : getPersistentWindowSize(host, options);
}

/** The main window's, for the user's screen. It begins large, to show what there is. */
export function getPersistentWindowSize(
  { app, screen }: Pick<Host, 'app' | 'screen'>,
  { isFirstLaunch } = { isFirstLaunch: false },
): WindowSize {
  const { PERSISTENT, FIRST_LAUNCH_PERSISTENT } = sizes;
  const largest = screen.primaryDisplay().workArea;
  const isLarge = largest.width >= largeScreen.WIDTH && largest.height >= largeScreen.HEIGHT;
  const wanted = (area: number, usual: number) =>
    isFirstLaunch
      ? Math.max(Math.round(area * FIRST_LAUNCH_PERSISTENT.SCREEN_RATIO), usual)
      : usual;
  const width = wanted(largest.width, isLarge ? PERSISTENT.LARGE_WIDTH : PERSISTENT.WIDTH);
  const height = wanted(largest.height, isLarge ? PERSISTENT.LARGE_HEIGHT : PERSISTENT.HEIGHT);
  // Windows counts an invisible border as part of the window.
  const border = app.platform === 'win32' ? 2 : 0;
  return {
    width: Math.min(width, largest.width) + border,
    height: Math.min(height, largest.height) + border,
    // With very large text a screen has less than that: the window's end would lie outside. A title bar needs room, too.
    minWidth: Math.min(PERSISTENT.MIN_WIDTH, largest.width) + border,
    minHeight: Math.min(PERSISTENT.MIN_HEIGHT, Math.round(largest.height * 0.9)) + border,
    maxWidth: largest.width - border,
    maxHeight: largest.height - border,
  };
}
