/*
 * Checks where windows land on fake displays and how large they become there. A second, small
 * display stands to the right of the first, and moving the pointer between them chooses the
 * target. The launcher's test is one continuous story in which each step depends on the bounds
 * that the step before has left.
 */
import { beforeEach, expect, test } from 'vitest';
import {
  launcherMargin,
  recenterWindow,
  showLauncherOnCursorDisplay,
  showNormalWindow,
  showOnActiveSpace,
} from './placement.ts';
import { display, FakeHost, FakeWindow } from './testing/fake-host.ts';
import { getPersistentWindowSize, getWindowSize } from './window-size.ts';

let fake: FakeHost;
beforeEach(() => {
  fake = new FakeHost();
  fake.displays.push(display('right', { x: 1440, y: 0, width: 600, height: 400 }));
});

// The sizes stand for width, height, least width and greatest width. On a first launch the window
// is larger: 1920 by 1050 is three quarters of 2560 by 1400.
test.each([
  { platform: 'linux', width: 1400, height: 900, first: false, size: [1120, 760, 480, 1400] },
  { platform: 'linux', width: 800, height: 600, first: false, size: [800, 600, 480, 800] },
  { platform: 'linux', width: 576, height: 360, first: false, size: [576, 360, 480, 576] },
  { platform: 'linux', width: 2560, height: 1400, first: false, size: [1360, 900, 480, 2560] },
  { platform: 'linux', width: 2560, height: 1400, first: true, size: [1920, 1050, 480, 2560] },
  { platform: 'win32', width: 1400, height: 900, first: false, size: [1122, 762, 482, 1398] },
] as const)('the main window suits a screen of $width on $platform, first $first', (screen) => {
  const { platform, width, height, first, size } = screen;
  fake = new FakeHost(platform);
  fake.displays = [display('left', { x: 0, y: 0, width, height })];
  const found = getPersistentWindowSize(fake.host, { isFirstLaunch: first });
  expect([found.width, found.height, found.minWidth, found.maxWidth]).toEqual(size);
  expect(found.minHeight).toBeLessThanOrEqual(found.height);
});

test('the launcher appears where the pointer is, and fits there', async () => {
  const { width, height } = getWindowSize(fake.host, 'pelloc-launcher');
  const launcher = new FakeWindow(fake, { frame: false });
  // Wholly inside the first display, so showing the launcher there changes its size but not its
  // position.
  const moved = { x: 300, y: 80 };
  launcher.setBounds(moved);
  await showLauncherOnCursorDisplay(fake.host, launcher);
  expect(launcher.getBounds()).toEqual({ ...moved, width, height });

  // The work area of 600 by 400 is too small, so the margin of 50 leaves 550 by 350. Centred, that
  // gives x = 1440 + (600 - 550) / 2 = 1465 and y = (400 - 350) / 2 = 25.
  fake.pointer = { x: 1500, y: 20 };
  await showLauncherOnCursorDisplay(fake.host, launcher);
  expect(launcher.getBounds()).toEqual({ x: 1465, y: 25, width: 550, height: 350 });
  expect(launcher.isFocused()).toBe(true);

  // A larger one is plugged in there.
  fake.displays[1] = display('right', { x: 1440, y: 0, width: width + 1000, height: height + 400 });
  // The old position would still fit, but the area has the same corner and another size, so the
  // launcher is centred again: 1440 + 1000 / 2 = 1940 and 400 / 2 = 200.
  await showLauncherOnCursorDisplay(fake.host, launcher);
  expect(launcher.getBounds()).toEqual({ x: 1940, y: 200, width, height });

  // That one is unplugged, and the other is too small.
  fake.displays = [display('left', { x: 0, y: 0, width: 600, height: 400 })];
  fake.pointer = { x: 5, y: 5 };
  // Already shrinks the launcher and centres it at 25, 25. The call after it finds it fitting and
  // leaves it there.
  recenterWindow(fake.host.screen, launcher, launcherMargin);
  await showLauncherOnCursorDisplay(fake.host, launcher);
  expect(launcher.getBounds()).toEqual({ x: 25, y: 25, width: 550, height: 350 });
});

test('the main window goes to the pointer only when it is to', async () => {
  const main = new FakeWindow(fake, {});
  const place = main.getBounds();
  fake.pointer = { x: 1500, y: 20 };
  // The pointer is on the other display, but the window isn't to follow it.
  await showNormalWindow(fake.host, main, false, 'pelloc-persistent');
  expect(main.getBounds()).toEqual(place);
  fake.pointer = { x: 5, y: 5 };
  // Now it follows, but the pointer is on the window's own display, so even here the window isn't
  // centred.
  await showNormalWindow(fake.host, main, true, 'pelloc-persistent');
  expect(main.getBounds()).toEqual(place);
  fake.pointer = { x: 1500, y: 20 };
  await showNormalWindow(fake.host, main, true, 'pelloc-persistent');
  // Not compared with 1440, because a window wider than the display begins to the left of it when
  // centred.
  expect(main.getBounds().x).toBeGreaterThan(1000);
});

test('on macOS a window joins the space that the user is on, and stays an ordinary one', async () => {
  await showOnActiveSpace(fake.host, new FakeWindow(fake, {}), false, 'pelloc-persistent');
  // The order matters: the window is on all workspaces and on top before it shows, and both are
  // taken back only afterwards. The last five calls come from the finally block, so they would
  // follow a failed show too.
  expect(fake.calls).toEqual([
    'main: setVisibleOnAllWorkspaces true',
    'setSecureKeyboardEntry true',
    'main: setFullScreenable true',
    'main: setAlwaysOnTop true',
    'main: show',
    'main: setAlwaysOnTop false',
    'setSecureKeyboardEntry false',
    'main: setVisibleOnAllWorkspaces false',
    'main: setMaximizable true',
    'main: setFullScreenable true',
  ]);
});
