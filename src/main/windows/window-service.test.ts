/*
 * Tests the window service from the outside. One test registers it whole, with settings, account,
 * menus and tray, and calls it from another process; the others create it directly on a manager
 * with a fake host. Host events and the page's answers are sent by hand, often from inside a
 * `hide$` subscription, because much here depends on what arrives while the launcher is still
 * going away.
 */
import { BehaviorSubject } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { MenuItem } from '#host/host.ts';
import { i18n } from '#i18n/i18n.ts';
import { startTestProcess, type TestProcess } from '#runtime/test-process.ts';
import type { Settings } from '#services/settings/contract.ts';
import type { Account } from '#services/vesk-auth/contract.ts';
import { temporaryFolder } from '#test/desktop.ts';
import type { MenuOptions } from '../tray/menu-options.ts';
import type { TrayController } from '../tray/tray-controller.ts';
import { registerWindowService } from './register-window-service.ts';
import { answerSecondStart } from './second-start.ts';
import { FakeHost } from './testing/fake-host.ts';
import { startWindows } from './testing/start-windows.ts';
import { createWindowService } from './window-service.ts';

const patience = { timeout: 20_000 };
let others: TestProcess;
beforeEach(() => {
  others = startTestProcess();
});
afterEach(() => others.stop());

test('starts with the settings, serves all processes and follows settings and account', async () => {
  // Disposed of when the test ends, by a failure too.
  await using folder = await temporaryFolder();
  const fake = new FakeHost();
  fake.userDataPath = folder.path;
  // A late subscriber gets the current settings at once and changes after that, so it doesn't
  // matter when the registration starts to listen.
  const settings$ = new BehaviorSubject<Partial<Settings>>({
    enableDarkMode: 1,
    hideAppOnStartup: 1,
    forceOpenAppOnNextStartup: 1,
    appShortcut: 'Control+Alt+Space',
  });
  const account$ = new BehaviorSubject<Account | undefined>(undefined);
  const events: unknown[] = [];
  const change = (changes: Partial<Settings>) => settings$.next({ ...settings$.value, ...changes });
  others.provide('settings', {
    listen: (() => settings$) as never,
    // What the service writes comes back to it as a change of settings, as with a real store.
    set: async (key, value) => change({ [key]: value }),
  });
  others.provide('vesk-auth', { listenForAccount: () => account$ });
  others.provide('pelloc-background-logging', {
    logForegroundVesk: async () => {},
    reportQepEvent: async (event) => void events.push(event),
  });
  // Holds the options of the latest call, so the checks below see the menu as it was last
  // installed.
  let installed: MenuOptions | undefined;
  let meetings: Pick<TrayController, 'setTitle' | 'setMeetingMenuItems'> | undefined;
  const { host } = fake;

  await registerWindowService({
    host,
    menus: {
      installApplicationMenu(options) {
        installed = options;
      },
      installTrayMenu: (tray, { meetingMenuItems = [] }) =>
        tray.setContextMenu([...meetingMenuItems, { label: 'Quick search' }]),
    },
    startMeetingStatusBar(tray) {
      // Keeps the tray controller that the registration hands over, so that the test can act as
      // the meeting status later.
      meetings = tray;
      return () => {};
    },
  });
  const [main] = fake.created;
  // `hideAppOnStartup` would keep the window away, but `forceOpenAppOnNextStartup` outweighs it.
  // That one counts for a single start: it is back at 0 below, while the other keeps its 1.
  expect(main?.isVisible()).toBe(true);
  expect(host.theme.source).toBe('dark');
  expect(settings$.value).toMatchObject({ hideAppOnStartup: 1, forceOpenAppOnNextStartup: 0 });

  const windows = others.getp('pelloc-window');
  await windows.hide('pelloc-persistent', 'window_close');
  expect(main?.isVisible()).toBe(false);
  // A second start without arguments brings back the main window. With `--launcher` it toggles:
  // the first call shows the launcher and the next one hides it.
  await answerSecondStart([]);
  expect(main?.isVisible()).toBe(true);
  await answerSecondStart(['--launcher']);
  expect(await windows.getActiveWindowName()).toBe('pelloc-launcher');
  await answerSecondStart(['--launcher']);
  expect(await windows.isVisible('pelloc-launcher')).toBe(false);

  await vi.waitFor(() => expect(installed?.appShortcut).toBe('Control+Alt+Space'), patience);
  change({ appShortcut: 'Alt+F1', enableDarkMode: 0 });
  account$.next({ account_id: '1', email: 'a@havlund.example' });
  await vi.waitFor(() => {
    expect(installed).toMatchObject({ appShortcut: 'Alt+F1', forceShowDev: true });
    expect(host.theme.source).toBe('light');
  }, patience);

  // Emptied so that nothing but a new installation can fill it. There is no wait before the check,
  // so the menu has to be rebuilt within `addMessages`.
  installed = undefined;
  i18n.addMessages('en', {});
  expect(installed).toBeDefined();

  await windows.hide('pelloc-persistent', 'window_close');
  fake.trayClick$.next();
  await vi.waitFor(() => expect(main?.isVisible()).toBe(true), patience);
  // The menu has no meetings yet, so this opening reports nothing. The second one, with an item in
  // place, accounts for the single event expected below.
  fake.trayMenuOpened$.next();
  const meeting: MenuItem = { label: 'Next meetings' };
  meetings?.setMeetingMenuItems([meeting]);
  fake.trayMenuOpened$.next();
  await vi.waitFor(
    () =>
      expect(events).toMatchObject([{ properties: { actionElement: 'meeting_tray_menu_viewed' } }]),
    patience,
  );
  meetings?.setTitle('Review in 5 min');
  // The title becomes the tooltip, and the meeting items stand before the menu's own.
  expect(fake.tray).toMatchObject({
    tooltip: 'Review in 5 min',
    menu: [meeting, { label: 'Quick search' }],
  });
  meetings?.setTitle('');
  expect(fake.tray?.tooltip).toBe('Vesk');
});

test('the launcher is prepared once, and again only after a failure', async () => {
  const fake = new FakeHost();
  const service = createWindowService(startWindows(fake));
  // Both questions are answered without making a window; the count of two further down would
  // otherwise be higher.
  expect(await service.getActivityState('pelloc-launcher')).toBe('unknown');
  expect(await service.getPID('pelloc-launcher')).toBeUndefined();
  fake.failures = [new Error('The page is broken')];
  await expect(service.initializeLauncherOnStartup()).rejects.toThrow('The page is broken');
  // The failure must not be remembered, and the two calls must share one attempt: the broken
  // window and one new one make two.
  await Promise.all([1, 2].map(() => service.initializeLauncherOnStartup()));
  expect(fake.created).toHaveLength(2);
  expect(await service.getActivityState('pelloc-launcher')).toBe('inactive');
  expect(await service.getPID('pelloc-launcher')).toBe(4711);

  // A height that is too large is cut, here from 5000 to 720, and not refused.
  await service.setHeight('pelloc-launcher', 5000);
  expect(fake.created[1]?.getBounds().height).toBe(720);
  // `copy` takes no window name, so the launcher is shown first to be the one it acts on.
  await service.show('pelloc-launcher', 'open_shortcut');
  await service.copy();
  expect(fake.created[1]?.page.edits).toEqual(['copy']);
});

test('the shortcut calls the launcher up again when the key before it had put that away', async () => {
  const fake = new FakeHost();
  const service = createWindowService(startWindows(fake));
  await service.show('pelloc-launcher', 'open_shortcut');
  const [launcher] = fake.created;
  // The page works off its keys late.
  const late = launcher?.hide$.subscribe(() => service.hide('pelloc-launcher', 'open_result'));
  // Seen alone, this would hide the visible launcher. The page's request shows that the earlier
  // key was putting it away anyway, so the shortcut must have meant to call it up.
  await service.toggleVisibility('pelloc-launcher', 'open_shortcut');
  expect(launcher?.isVisible()).toBe(true);
  late?.unsubscribe();
  // Without a late key the same call simply hides.
  await service.toggleVisibility('pelloc-launcher', 'open_shortcut');
  expect(launcher?.isVisible()).toBe(false);
});

test('the shortcut holds the keyboard until a new page can take keys', async () => {
  const fake = new FakeHost();
  const service = createWindowService(startWindows(fake));
  await service.initializeLauncherOnStartup();
  const [launcher = expect.fail('There is no launcher')] = fake.created;
  // Makes the page count as not yet drawn, although the window exists.
  launcher.page.isDrawn$.next(false);
  const events: string[] = [];
  const called = service.toggleVisibility('pelloc-launcher', 'open_shortcut');
  // Notes when the toggle is done, which is when keys may go to the page.
  const noted = called.then(() => events.push('keys'));
  await vi.waitFor(() => expect(launcher.isVisible()).toBe(true), patience);
  // Gives a toggle that ends too early the time to note "keys" first, which would turn the
  // expected order round.
  await new Promise(setImmediate);
  events.push('drawn');
  launcher.page.isDrawn$.next(true);
  await noted;
  expect(events).toEqual(['drawn', 'keys']);
});

test.each([
  { outcome: 'opens something elsewhere', isBack: true },
  { outcome: 'shows results in the launcher', isBack: false },
])('the shortcut waits for an Enter that $outcome', async ({ isBack }) => {
  const fake = new FakeHost();
  const service = createWindowService(startWindows(fake));
  await service.show('pelloc-launcher', 'open_shortcut');
  const [launcher] = fake.created;
  // Plays the page, which is asked whether a key is still being worked off. In the first case it
  // requests the hiding before it answers, so the service knows the reason by the time the toggle
  // goes on. In the second no request comes, and the launcher stays hidden.
  service.listenForKeyQuestions().subscribe(async (question) => {
    // The rows come only after the window has gone.
    await vi.waitFor(() => expect(launcher?.isVisible()).toBe(false));
    if (isBack) void service.hide('pelloc-launcher', 'open_result');
    await service.answerKeyQuestion(question);
  });
  // Ends after the page has answered, so the visibility can be checked without polling.
  await service.toggleVisibility('pelloc-launcher', 'open_shortcut');
  expect(launcher?.isVisible()).toBe(isBack);
});

test('on macOS the main window can’t take the focus from a launcher that hides', async () => {
  const fake = new FakeHost('darwin');
  const service = createWindowService(startWindows(fake));
  await service.show('pelloc-persistent', 'startup');
  await service.show('pelloc-launcher', 'open_shortcut');
  // Drops what was noted while the windows were shown, so that the list below holds the hiding
  // alone.
  fake.calls.length = 0;
  let activation: Promise<boolean> | undefined;
  // Asks in the middle of hiding, when macOS may activate the application and its main window
  // would come up.
  fake.created[1]?.hide$.subscribe(() => {
    activation = service.shouldShowPersistentOnAppActivate(false);
  });
  await service.hide('pelloc-launcher', 'lost_focus');
  expect(await activation).toBe(false);
  // The order matters: the main window gives up the focus before the launcher does and can take it
  // again last, so it can't step in between.
  expect(fake.calls).toEqual([
    'main: setFocusable false',
    'launcher: setFocusable false',
    'launcher: setFocusable true',
    'main: setFocusable true',
  ]);
  // The same question is answered with yes once the hiding is over, so the refusal doesn't outlast
  // it.
  expect(await service.shouldShowPersistentOnAppActivate(false)).toBe(true);
  expect(await service.shouldShowPersistentOnAppActivate(true)).toBe(false);
});
