import { BehaviorSubject, map, Subject } from 'rxjs';
import { expect, test, vi } from 'vitest';
import type { HostShortcuts } from '#host/host.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import type { WindowName } from '#services/pelloc-window/contract.ts';
import { registerGlobalShortcuts } from './register-global-shortcuts.ts';

test('shortcuts follow the settings, rest while keys are recorded, and call up their window', async () => {
  const stored = new BehaviorSubject<Record<string, unknown>>({
    appShortcut: 'Nonsense',
    persistentAppShortcut: 'Alt+V',
    disableGlobalShortcut: true,
  });
  const focus = new Subject<'focus' | 'blur'>();
  const toggleVisibility = vi.fn(async (_name: WindowName) => {});
  const show = vi.fn(async (_name: WindowName) => {});
  let activity: 'active' | 'inactive' = 'active';
  const others = startTestProcess();
  others.provide('settings', {
    get: (async (key: string) => stored.value[key]) as never,
    set: (async (key: string, value: unknown) =>
      stored.next({ ...stored.value, [key]: value })) as never,
    // Sends all settings with every change, also the untouched ones. Those have to pass without
    // effect.
    listenForSettings: () => stored.pipe(map((values) => values as never)),
  });
  others.provide('pelloc-window', {
    listenForFocus: () => focus,
    getActivityState: async () => activity,
    toggleVisibility,
    show,
  });

  const registered = new Map<string, () => void>();
  const shortcuts: HostShortcuts = {
    register: async (keys, pressed) => {
      if (keys === 'Alt+F1') return 'taken';
      if (keys === 'Nonsense') return 'invalid';
      registered.set(keys, pressed);
      return 'registered';
    },
    unregister: (keys) => void registered.delete(keys),
    unregisterAll: () => registered.clear(),
  };
  // Compares with the sorted list, so the expected keys have to be given in sorted order.
  const keysAre = (...keys: string[]) =>
    vi.waitFor(() => expect([...registered.keys()].sort()).toEqual(keys), 20_000);
  const set = (values: object) => stored.next({ ...stored.value, ...values });

  const subscription = await registerGlobalShortcuts(shortcuts);
  await keysAre('Alt+V', 'Control+Alt+Space');
  // Nonsense was refused as invalid and gave way to the default, and the leftover true was set
  // back.
  expect(stored.value).toMatchObject({
    appShortcut: 'Control+Alt+Space',
    disableGlobalShortcut: false,
  });
  registered.get('Alt+V')?.();
  await vi.waitFor(
    () => expect(toggleVisibility).toHaveBeenCalledWith('pelloc-persistent', 'open_shortcut'),
    10_000,
  );
  // Another application lies over it.
  activity = 'inactive';
  // For the main window, inactive leads to show instead of toggleVisibility.
  registered.get('Alt+V')?.();
  await vi.waitFor(
    () => expect(show).toHaveBeenCalledWith('pelloc-persistent', 'open_shortcut'),
    10_000,
  );
  // It may only seem so while the launcher is just opening, and pressed again the keys close it.
  registered.get('Control+Alt+Space')?.();
  await vi.waitFor(
    () => expect(toggleVisibility).toHaveBeenCalledWith('pelloc-launcher', 'open_shortcut'),
    10_000,
  );

  set({ appShortcut: 'Alt+Space' });
  await keysAre('Alt+Space', 'Alt+V');
  // Another program has these: the ones before stay.
  set({ appShortcut: 'Alt+F1' });
  // The store holds Alt+F1 right after the line above, so this really waits for the former keys to
  // be written back.
  await vi.waitFor(() => expect(stored.value.appShortcut).toBe('Alt+Space'), 20_000);
  await keysAre('Alt+Space', 'Alt+V');
  set({ disableGlobalShortcut: true });
  await keysAre();
  // While keys are recorded, the shortcuts work again as long as the window lacks the focus.
  focus.next('blur');
  await keysAre('Alt+Space', 'Alt+V');
  focus.next('focus');
  await keysAre();
  // An empty setting counts as none, so the main window gets its default, Control+Alt+V.
  set({ disableGlobalShortcut: false, persistentAppShortcut: '' });
  await keysAre('Alt+Space', 'Control+Alt+V');

  // The two swap their keys. The set of registered keys ends up as before, so only pressing them
  // shows whether each reaches its new window.
  set({ appShortcut: 'Control+Alt+V', persistentAppShortcut: 'Alt+Space' });
  const windowOf = async (keys: string) => {
    const calls: WindowName[] = [];
    // Activity is still inactive: the main window comes by show, the launcher by toggleVisibility.
    for (const call of [show, toggleVisibility]) {
      call.mockImplementation(async (name) => void calls.push(name));
    }
    registered.get(keys)?.();
    await vi.waitFor(() => expect(calls).toHaveLength(1), 20_000);
    return calls[0];
  };
  // A press before the queue is through still reaches the old window, so it is tried again.
  await vi.waitFor(async () => {
    expect(await windowOf('Control+Alt+V')).toBe('pelloc-launcher');
    expect(await windowOf('Alt+Space')).toBe('pelloc-persistent');
  }, 20_000);
  subscription.unsubscribe();
  expect(registered.size).toBe(0);
});
