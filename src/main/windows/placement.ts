import type { Host, HostScreen, HostWindow, Rectangle, Size } from '#host/host.ts';
import type { WindowName } from '#services/pelloc-window/contract.ts';
import { getWindowSize } from './window-size.ts';

/** What the launcher leaves free of a work area that is too small for it. */
export const launcherMargin = 50;
/** In which work areas launchers were last shown. */
const lastAreas = new WeakMap<HostWindow, Rectangle>();

/** Shows the launcher where the user is looking. */
export async function showLauncherOnCursorDisplay(host: Host, window: HostWindow): Promise<void> {
  window.setMaximizable(false);
  window.setFullScreenable(false);
  const area = await cursorArea(host.screen);
  const size = fitSize(getWindowSize(host, 'pelloc-launcher'), area, launcherMargin);
  const bounds = { ...window.getBounds(), ...size };
  const former = lastAreas.get(window) ?? area;
  lastAreas.set(window, area);
  // The middle of a small screen is a corner of the large one that is plugged in again.
  const isOtherScreen = isSameDisplay(former, area) && !isSameSize(former, area);
  const staysInPlace =
    !isOtherScreen && isSameDisplay(areaOf(host.screen, bounds), area) && contains(area, bounds);
  window.setBounds(staysInPlace ? size : centered(size, area));
  await window.show();
}

/** Shows a window where it was or, if it is to follow the cursor, on the display of that. */
export async function showNormalWindow(
  host: Host,
  window: HostWindow,
  followsCursor: boolean,
  name: WindowName,
): Promise<void> {
  window.setMaximizable(true);
  window.setFullScreenable(true);
  if (followsCursor) moveToArea(host, window, await cursorArea(host.screen), name);
  await window.show();
}

/**
 * For macOS: shows a window on the desktop space that the user is on, which may be that of an
 * application in full screen, instead of taking the user to the window's own.
 */
export async function showOnActiveSpace(
  host: Host,
  window: HostWindow,
  followsCursor: boolean,
  name: WindowName,
): Promise<void> {
  const area = followsCursor
    ? await cursorArea(host.screen)
    : areaOf(host.screen, window.getBounds());
  window.setVisibleOnAllWorkspaces(true);
  host.app.setSecureKeyboardEntry(true);
  try {
    window.setFullScreenable(true);
    window.setAlwaysOnTop(true);
    moveToArea(host, window, area, name);
    await window.show();
  } finally {
    window.setAlwaysOnTop(false);
    host.app.setSecureKeyboardEntry(false);
    window.setVisibleOnAllWorkspaces(false);
    window.setMaximizable(true);
    window.setFullScreenable(true);
  }
}

/** Brings a window back that doesn't fit where it stands, as after a change of displays. */
export function recenterWindow(screen: HostScreen, window: HostWindow, margin = 0): void {
  if (window.isMaximized() || window.isFullScreen()) return;
  const bounds = window.getBounds();
  const fitting = fitToDisplay(screen, bounds, margin);
  if (fitting !== bounds) window.setBounds(fitting);
}

/** The same bounds if their display shows all of them, else the nearest size in its middle. */
export function fitToDisplay(screen: HostScreen, bounds: Rectangle, margin = 0): Rectangle {
  const area = areaOf(screen, bounds);
  return contains(area, bounds) ? bounds : centered(fitSize(bounds, area, margin), area);
}

/** @param margin what stays free of an area that is too small. */
function fitSize({ width, height }: Size, area: Size, margin: number): Size {
  return {
    width: width < area.width ? width : area.width - margin,
    height: height < area.height ? height : area.height - margin,
  };
}

function moveToArea(host: Host, window: HostWindow, area: Rectangle, name: WindowName): void {
  if (isSameDisplay(areaOf(host.screen, window.getBounds()), area)) return;
  const { width, height } = getWindowSize(host, name);
  window.setBounds(centered({ width, height }, area));
}

async function cursorArea(screen: HostScreen): Promise<Rectangle> {
  return screen.displayNearest(await screen.pointer()).workArea;
}

function areaOf(screen: HostScreen, bounds: Rectangle): Rectangle {
  return screen.displayMatching(bounds).workArea;
}

function isSameDisplay(one: Rectangle, other: Rectangle): boolean {
  return one.x === other.x && one.y === other.y;
}

function isSameSize(one: Size, other: Size): boolean {
  return one.width === other.width && one.height === other.height;
}

function contains(area: Rectangle, { x, y, width, height }: Rectangle): boolean {
  return (
    x >= area.x &&
    y >= area.y &&
    x + width <= area.x + area.width &&
    y + height <= area.y + area.height
  );
}

function centered({ width, height }: Size, area: Rectangle): Rectangle {
  return {
    x: Math.round(area.x + (area.width - width) / 2),
    y: Math.round(area.y + (area.height - height) / 2),
    width,
    height,
  };
}
