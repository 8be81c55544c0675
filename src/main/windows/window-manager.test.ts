/*
 * Runs the window manager against a fake host, with a test process answering in place of the other
 * processes. A new host, an empty request list and four services are set up before a test; the
 * services note in that list what they are asked for, so that tests compare plain strings. Windows
 * are read from `fake.created`, oldest first, and then closed, blurred or moved as a desktop would
 * do it. What happens without a promise to await is polled with `vi.waitFor`.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { startTestProcess, type TestProcess } from '#runtime/test-process.ts';
import { display, FakeHost } from './testing/fake-host.ts';
import { memoryNamespace, startWindows } from './testing/start-windows.ts';
import { reportDebounceMs } from './window-reports.ts';

/**
 * An upper limit, not a delay: `vi.waitFor` goes on as soon as its check passes.
 */
const patience = { timeout: 20_000 };
let fake: FakeHost;
let page: TestProcess;
/** What other processes were asked for. */
let requests: string[];

beforeEach(() => {
  fake = new FakeHost();
  requests = [];
  page = startTestProcess();
  let shortcutUses = 4;
  page.provide('pelloc-background-logging', {
    logForegroundVesk: async (reason, isLauncher) =>
      void requests.push(`foreground ${reason} ${isLauncher}`),
    logCloseVesk: async (reason, isLauncher) =>
      void requests.push(`background ${reason} ${isLauncher}`),
  });
  page.provide('onboarding', {
    // The key isn't looked at, so a read gives the counter. It starts at 4, and one counted use of
    // the shortcut therefore writes 5.
    get: async () => shortcutUses as never,
    set: async (key, value) => {
      shortcutUses = Number(value);
      requests.push(`${key} ${value}`);
    },
  });
  page.provide('route-navigation', {
    pushRoute: (route, isLauncher) => void requests.push(`route ${route} ${isLauncher}`),
  });
  page.provide('pelloc-utils', {
    safeOpenURL: async (url) => void requests.push(`open ${url}`),
  });
});
// Resets the clock here and not in the test that fakes it, because a failure there would leave
// later tests with a date that stands still.
afterEach(() => {
  vi.useRealTimers();
  page.stop();
});

test('whoever asks while a window is being made waits for it; after a failure it is made again', async () => {
  const manager = startWindows(fake);
  fake.failures = [new Error('The page is broken')];
  // Both calls start before either is awaited. The first sets `creation` on the shared state, and
  // the second gets that same promise, so both fail with the one error and one window has been
  // tried.
  const both = [1, 2].map(() => manager.getWindowState('pelloc-persistent'));
  for (const state of both) await expect(state).rejects.toThrow('The page is broken');
  expect(fake.created).toHaveLength(1);

  // The failed attempt has cleared `creation`, so these two calls share a second one. That makes
  // two windows in all, and both states hold the later.
  const states = await Promise.all([1, 2].map(() => manager.getWindowState('pelloc-persistent')));
  expect(fake.created).toHaveLength(2);
  expect(states.map(({ window }) => window)).toEqual([fake.created[1], fake.created[1]]);
});

test('a closed window hides, unless the application ends; then it is made anew when it is needed', async () => {
  const manager = startWindows(fake);
  const focus: string[] = [];
  // The subject belongs to the state and not to a window. A subscriber from before the first
  // window therefore hears the second one too.
  manager.windows['pelloc-persistent']?.windowFocusChanges$.subscribe((change) =>
    focus.push(change),
  );
  await manager.showWindow('pelloc-persistent', 'startup', true);
  const [first] = fake.created;
  first?.close();
  await vi.waitFor(() => expect(first?.isVisible()).toBe(false), patience);
  expect(first?.isDestroyed()).toBe(false);

  // `isQuitting` holds until the next `setImmediate`, so the close has to follow without an
  // `await` between.
  fake.beforeQuit$.next({ preventDefault() {} });
  first?.close();
  expect(first?.isDestroyed()).toBe(true);
  expect(() => manager.getWindowStateSync('pelloc-persistent')).toThrow(
    'Window pelloc-persistent not created yet',
  );

  await manager.showWindow('pelloc-persistent', 'activate', true);
  expect(fake.created[1]?.isFocused()).toBe(true);
  expect(manager.getActiveWindowName()).toBe('pelloc-persistent');
  // Showing the first window, hiding it and showing its successor give these three; destroying the
  // hidden one adds no further blur.
  expect(focus).toEqual(['focus', 'blur', 'focus']);

  // The end was called off.
  await new Promise(setImmediate);
  // The manager queued its own `setImmediate` before the one awaited above, so `isQuitting` is
  // false again and closing hides.
  fake.created[1]?.close();
  expect(fake.created[1]?.isDestroyed()).toBe(false);
});

test('the launcher goes with the focus, unless somebody inspects it', async () => {
  const manager = startWindows(fake);
  await manager.showWindow('pelloc-launcher', 'open_shortcut', true);
  const [launcher] = fake.created;
  expect(launcher?.options.pageArguments).toEqual(['--launcher']);
  manager.setDevToolsActive(true);
  expect(launcher?.page.tools).toBe('docked');
  // Open tools are closed and opened again, since docking is chosen when they open.
  manager.setDevToolsDocking(false);
  expect(launcher?.page.tools).toBe('detached');
  await launcher?.blur();
  expect(launcher?.isVisible()).toBe(true);

  manager.setDevToolsActive(false);
  // It lost the focus above and has to have it again before it can lose it.
  await launcher?.focus();
  await launcher?.blur();
  expect(launcher?.isVisible()).toBe(false);
});

test('the launcher stays when it is called up again while it goes away', async () => {
  const manager = startWindows(fake);
  await manager.showWindow('pelloc-launcher', 'open_shortcut', true);
  // The default value fails the test if no window was made, and spares the lines below a check for
  // undefined.
  const [launcher = expect.fail()] = fake.created;
  const hide = vi.spyOn(launcher, 'hide');
  // On a desktop it loses the focus when it is hidden already.
  launcher.isVisible = () => false;
  await launcher.blur();
  expect(hide).not.toHaveBeenCalled();
});

test('hiding what is not there is no failure, and macOS keeps windows in full screen', async () => {
  fake = new FakeHost('darwin');
  const manager = startWindows(fake);
  // The state exists without a window here, and two lines further down there is no state at all.
  // `hideWindow` ignores both cases and makes no window just to hide it.
  await manager.hideWindow('pelloc-launcher', 'window_close');
  manager.windows['pelloc-launcher'] = undefined;
  await manager.hideWindow('pelloc-launcher', 'window_close');
  expect(fake.created).toEqual([]);
  await expect(manager.getWindowState('pelloc-launcher')).rejects.toThrow(
    'Attempting to get window state for pelloc-launcher but it has been destroyed',
  );

  await manager.showWindow('pelloc-persistent', 'startup', true);
  const [main] = fake.created;
  main?.setFullScreen(true);
  await manager.hideWindow('pelloc-persistent', 'window_close');
  expect(main?.isVisible()).toBe(true);
});

test('windows that come and go at once are reported as having come', async () => {
  // Fakes `Date` alone. Real timers and promises go on, which the calls to the other process may
  // need.
  vi.useFakeTimers({ toFake: ['Date'], now: 1_000_000 });
  const manager = startWindows(fake);
  await manager.handleLogForeground('pelloc-launcher', 'open_shortcut');
  // No time has passed since the first report, so this one and the background report after it are
  // dropped.
  await manager.handleLogForeground('pelloc-launcher', 'open_shortcut');
  await manager.handleLogBackground('pelloc-launcher', 'lost_focus');
  // Exactly 1000 ms later counts as outside the window, because the comparison is `<`.
  vi.setSystemTime(1_000_000 + reportDebounceMs);
  await manager.handleLogBackground('pelloc-launcher', 'lost_focus');
  // Each state has its own `lastForegroundTime`, so the launcher's reports don't hold back the
  // main window's.
  await manager.handleLogForeground('pelloc-persistent', 'activate');
  // The length is checked apart because a set would swallow duplicates. The set is used because
  // the foreground report and the shortcut count run side by side, in no fixed order.
  expect(requests).toHaveLength(4);
  expect(new Set(requests)).toEqual(
    new Set([
      'foreground open_shortcut true',
      'launchKeyboardShortcutUseCount 5',
      'background lost_focus true',
      'foreground activate false',
    ]),
  );
});

test('links lead to a page of the main window or to the browser', async () => {
  const manager = startWindows(fake);
  const { window } = await manager.getWindowState('pelloc-launcher');
  const [launcher] = fake.created;
  expect(window).toBe(launcher);
  const origin = 'http://app.localhost';
  // Four requests lead to three calls: the second names a page of the application without a route
  // and is dropped. The first loses its trailing `#b`, and its route goes to the main window
  // although the launcher asked.
  for (const [url, path, kind] of [
    [`${origin}/index.html#/stacks?a=1#b`, 'index.html#/stacks?a=1#b', 'new window'],
    [`${origin}/index.html`, 'index.html', 'new window'],
    ['https://example.test/', undefined, 'new window'],
    ['https://example.test/navigated', undefined, 'navigation'],
  ] as const) {
    launcher?.page.openRequest$.next({ url, path, kind });
  }
  await vi.waitFor(() => expect(requests).toHaveLength(3), patience);
  expect(requests.toSorted()).toEqual([
    'open https://example.test/',
    'open https://example.test/navigated',
    'route /stacks?a=1 false',
  ]);
});

test('the main window keeps its place, and comes back when its display is gone', async () => {
  fake.displays.push(display('right', { x: 1440, y: 0, width: 1440, height: 900 }));
  // Managers that share this store behave like successive runs of the application.
  const store = memoryNamespace();
  await startWindows(fake, { store }).showWindow('pelloc-persistent', 'startup', true);
  const [first] = fake.created;
  const place = { x: 1500, y: 50, width: 900, height: 700 };
  first?.setBounds(place);
  // Hiding stores the place at once, whereas a move is stored after half a second of rest.
  await first?.hide();

  await startWindows(fake, { store }).getWindowState('pelloc-persistent');
  expect(fake.created[1]?.getBounds()).toEqual(place);
  fake.displays.pop();
  await startWindows(fake, { store }).getWindowState('pelloc-persistent');
  // The stored x of 1500 lies on the display that is gone. The window keeps its size and is
  // centred in 1440 × 900: (1440 − 900) / 2 = 270 and (900 − 700) / 2 = 100.
  expect(fake.created[2]?.getBounds()).toEqual({ ...place, x: 270, y: 100 });
});

test('a visible window follows changes of its display', async () => {
  const [former] = fake.displays;
  await startWindows(fake).showWindow('pelloc-persistent', 'startup', true);
  const [main] = fake.created;
  main?.setBounds({ x: 600, y: 100, width: 800, height: 700 });
  const change = (changes: Partial<ReturnType<typeof display>>) => {
    if (!former) return;
    fake.displays = [{ ...former, ...changes }];
    for (const changed of fake.displays) {
      fake.displayChanges$.next({ kind: 'changed', display: changed });
    }
  };
  // A new scale alone leaves the window where it is.
  change({ scaleFactor: 2 });
  expect(main?.getBounds().x).toBe(600);
  const smaller = { x: 0, y: 0, width: 1024, height: 768 };
  change({ scaleFactor: 2, bounds: smaller, workArea: smaller });
  // From 600 to 1400 it no longer fits a width of 1024, so it is centred: (1024 − 800) / 2 = 112
  // and (768 − 700) / 2 = 34.
  expect(main?.getBounds()).toEqual({ x: 112, y: 34, width: 800, height: 700 });

  // Hidden meanwhile.
  await main?.hide();
  main?.setBounds({ x: 600 });
  // The work area differs from the last one, so this is a real change that the hidden window has
  // yet to follow when it is shown.
  change({ scaleFactor: 2, bounds: smaller, workArea: { ...smaller, height: 760 } });
  await main?.show();
  expect(main?.getBounds().x).toBe(112);

  // Back from full screen, it has the place of before.
  main?.setFullScreen(true);
  change({ scaleFactor: 2, bounds: smaller, workArea: { ...smaller, height: 750 } });
  main?.setFullScreen(false);
  const old = { x: 1100, y: 100, width: 800, height: 700 };
  main?.setBounds(old);
  // Announces by hand a place beyond the right edge of 1024. The correction comes later, hence the
  // polling.
  main?.bounds$.next(old);
  await vi.waitFor(() => expect(main?.getBounds().x).toBe(112), patience);
});
