/*
 * Presses real keys with xdotool on a desktop opened for these tests, and checks which callbacks
 * run and which windows receive the keys. One `shortcuts` object lives through the whole file and
 * is emptied before each test, so a test registers what it needs itself. Further connections to
 * the same display play the part of other programs. Keys may arrive some time after xdotool has
 * ended, so the tests wait for a visible effect before they count calls.
 */
import { execFile, spawnSync } from 'node:child_process';
import { setTimeout as wait } from 'node:timers/promises';
import { promisify } from 'node:util';
import { Worker } from 'node:worker_threads';
import { afterAll, beforeAll, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { parseAccelerator } from '#host/linux/desktop/keyboard/accelerator.ts';
import { createKeyGrabs } from '#host/linux/desktop/shortcuts/key-grabs.ts';
import { createShortcuts } from '#host/linux/desktop/shortcuts/shortcuts.ts';
import { openX11Connection } from '#host/linux/x11/connection.ts';
import { type Desktop, openDesktop } from './desktop.ts';

let desktop: Desktop;
let shortcuts: ReturnType<typeof createShortcuts>;

beforeAll(async () => {
  desktop = await openDesktop();
  shortcuts = createShortcuts(desktop.display);
});
beforeEach(() => shortcuts.unregisterAll());
afterAll(async () => {
  // The question marks matter when `beforeAll` has failed half way: there may be nothing to close
  // then, and the clean-up must not add an error of its own.
  shortcuts?.close();
  await desktop?.close();
});

const run = (program: string, ...args: string[]) =>
  promisify(execFile)(program, args, { env: desktop.env });
const waiting = { timeout: 20_000 };

/** Presses keys as the user does, and returns when they have arrived and what they set off is done. */
async function press(...keys: string[]) {
  await run('xdotool', 'key', ...keys);
  // F12 is sent after the keys and takes the same way, so its callback tells that they have been
  // dealt with. The mock is new for each call: one from an earlier press would have been called
  // already and would end the wait at once.
  const arrived = vi.fn();
  await shortcuts.register('F12', arrived);
  await run('xdotool', 'key', 'F12');
  await vi.waitFor(() => expect(arrived).toHaveBeenCalled(), waiting);
}

test('calls back for each press, whatever locks are on, until it is unregistered', async () => {
  const pressed = vi.fn();
  expect(await shortcuts.register('CommandOrControl+Alt+Space', pressed)).toBe('registered');
  // The lock keys toggle, so the rounds build on each other. Starting with no lock on, they run
  // with none, with Caps Lock, with both, and, after the second Caps_Lock, with Num Lock alone.
  for (const keys of [[], ['Caps_Lock'], ['Num_Lock'], ['Caps_Lock']]) {
    pressed.mockClear();
    await press(...keys, 'ctrl+alt+space');
    expect(pressed, keys.join()).toHaveBeenCalledTimes(1);
  }
  pressed.mockClear();
  // One modifier too few and one too many: neither may count. The shortcut is then given up under
  // another spelling than the one it was registered with, so both texts must lead to the same
  // keys.
  await press('alt+space', 'ctrl+alt+shift+space');
  shortcuts.unregister('Control+Alt+Space');
  await press('ctrl+alt+space');
  expect(pressed).not.toHaveBeenCalled();
});

test('counts a held key once', async () => {
  const connection = await openX11Connection(desktop.display);
  onTestFinished(() => connection.close());
  const pressed = vi.fn();
  const accelerator = parseAccelerator('Control+K');
  // Without an accelerator nothing would be grabbed, `pressed` would stay at zero calls, and the
  // last expectation would fail.
  if (accelerator) await createKeyGrabs(connection, pressed).take(accelerator);
  let repetitions = 0;
  // The mask of 0 asks for no further events, so what is counted here are the presses that the
  // grab delivers.
  connection.listen(connection.root, 0, (event) => {
    if (event.name === 'KeyPress') repetitions++;
  });
  await run('xdotool', 'keydown', 'Control_L', 'keydown', 'k');
  // At least four KeyPress events for one `keydown` prove that the key repeats. Without them, the
  // single call expected below would show nothing.
  await vi.waitFor(() => expect(repetitions).toBeGreaterThan(3), waiting);
  await run('xdotool', 'keyup', 'k', 'keyup', 'Control_L');
  expect(pressed).toHaveBeenCalledTimes(1);
});

test.each([
  ['after the shortcut', 'key ctrl+k a b Return'],
  [
    'while its keys are still down',
    'keydown ctrl keydown k keyup ctrl key a key b key Return keyup k',
  ],
])('what is typed %s is for the window that it calls up', async (_, keys) => {
  const program = await openX11Connection(desktop.display);
  onTestFinished(() => program.close());
  const openWindow = () => {
    const window = program.allocateId();
    const got = new Set<unknown>();
    const options = { overrideRedirect: 1 };
    program.send('CreateWindow', window, program.root, 0, 0, 9, 9, 0, 0, 1, 0, options);
    program.send('MapWindow', window);
    const keyPress = 0x1;
    // A key that is held down sends its keycode again and again; the set counts it once.
    program.listen(window, keyPress, ({ keycode }) => got.add(keycode));
    return { window, got };
  };
  const former = openWindow();
  const calledUp = openWindow();
  await program.call('SetInputFocus', former.window, 0);
  // Holds the change of focus back until xdotool has sent its keys. So a, b and Return are pressed
  // while `former` still has the focus, and must reach `calledUp` all the same.
  const typed = Promise.withResolvers<void>();
  await shortcuts.register('Control+K', async () => {
    await typed.promise;
    await program.call('SetInputFocus', calledUp.window, 0);
  });
  await run('xdotool', ...keys.split(' '));
  typed.resolve();
  // The three are a, b and Return. A letter that slipped through to `former` would raise the count
  // there to 2.
  await vi.waitFor(() => expect(calledUp.got.size).toBe(3), waiting);
  // The modifier that began the shortcut.
  expect(former.got.size).toBe(1);
});

test('letters wait for a window that takes long to come, while somebody works on it', async () => {
  const connection = await openX11Connection(desktop.display);
  onTestFinished(() => connection.close());
  const window = connection.allocateId();
  const options = { overrideRedirect: 1 };
  connection.send('CreateWindow', window, connection.root, 0, 0, 9, 9, 0, 0, 1, 0, options);
  connection.send('MapWindow', window);
  const typed = vi.fn();
  const keyPress = 0x1;
  connection.listen(window, keyPress, typed);
  await shortcuts.register('Control+K', async () => {
    // Longer than for a process that hangs.
    await wait(2500);
    await connection.call('SetInputFocus', window, 0);
  });
  await run('xdotool', 'key', 'ctrl+k', 'a');
  await vi.waitFor(() => expect(typed).toHaveBeenCalledOnce(), waiting);
});

test('other programs get their keys while this process hangs with a shortcut', async () => {
  const pressed = vi.fn();
  await shortcuts.register('Control+K', pressed);
  // Needs a process of its own, because `spawnSync` stops this thread. It exits with 5 at the
  // second different keycode, so that neither an ordinary end nor an error passes for success.
  const program = `
    import { execFileSync } from 'node:child_process';
    import { openX11Connection } from '#host/linux/x11/connection.ts';
    const display = await openX11Connection(process.env.DISPLAY);
    const window = display.allocateId();
    const options = { overrideRedirect: 1 };
    display.send('CreateWindow', window, display.root, 0, 0, 9, 9, 0, 0, 1, 0, options);
    display.send('MapWindow', window);
    const keyPress = 0x1;
    const got = new Set();
    display.listen(window, keyPress, ({ keycode }) => {
      // After the modifier that began the shortcut.
      if (got.add(keycode).size === 2) process.exit(5);
    });
    await display.call('SetInputFocus', window, 0);
    execFileSync('xdotool', ['key', 'ctrl+k', 'a']);
  `;
  // Nothing else happens in this thread until the other program has ended.
  const { status, stderr } = spawnSync(
    process.execPath,
    ['--no-warnings', '--input-type=module', '--eval', program],
    { env: desktop.env, timeout: waiting.timeout, encoding: 'utf8' },
  );
  expect(status, stderr).toBe(5);
  // There is no await between `spawnSync` and this line, so the callback cannot have run yet. The
  // press is not lost, though: it is delivered once the event loop turns again.
  expect(pressed).not.toHaveBeenCalled();
  await vi.waitFor(() => expect(pressed).toHaveBeenCalledTimes(1), waiting);
});

test('pressed again because nothing has come up yet, the keys do their work once', async () => {
  // While this promise is open, the first press is unfinished and a second one must not count.
  // After it resolves, the next press counts again, which makes 2 calls in the end.
  const shown = Promise.withResolvers<void>();
  const pressed = vi.fn(() => shown.promise);
  await shortcuts.register('Control+K', pressed);
  await run('xdotool', 'key', 'ctrl+k', 'ctrl+k');
  const others = vi.fn();
  await shortcuts.register('F11', others);
  // It comes through only after both.
  await run('xdotool', 'key', 'F11');
  await vi.waitFor(() => expect(others).toHaveBeenCalled(), waiting);
  expect(pressed).toHaveBeenCalledTimes(1);
  shown.resolve();
  await press('ctrl+k');
  expect(pressed).toHaveBeenCalledTimes(2);
});

test('shortcuts come back when their thread has failed', async () => {
  // The test has no other hold on the worker. The spy passes messages on as before and notes the
  // `this` of each call, which is the worker that they go to.
  const orders = vi.spyOn(Worker.prototype, 'postMessage');
  const pressed = vi.fn();
  await shortcuts.register('Control+K', pressed);
  const [thread] = orders.mock.contexts;
  orders.mockRestore();
  if (thread instanceof Worker) await thread.terminate();
  // The keys are pressed anew in each attempt, since a press may go unanswered until the shortcut
  // has been taken again.
  await vi.waitFor(async () => {
    await run('xdotool', 'key', 'ctrl+k');
    expect(pressed).toHaveBeenCalled();
  }, waiting);
});

test('says when another program has the keys, or when the text names none', async () => {
  // A second object on the same display competes for the keys as another program would.
  const others = createShortcuts(desktop.display);
  expect(await others.register('Control+Shift+P', () => undefined)).toBe('registered');
  expect(await shortcuts.register('Control+Shift+P', () => undefined)).toBe('taken');
  others.close();
  // `close` is not awaited, so the keys may still be taken for a moment.
  await vi.waitFor(
    async () =>
      expect(await shortcuts.register('Control+Shift+P', () => undefined)).toBe('registered'),
    waiting,
  );
  for (const text of ['', 'Control', 'Control+Nonsense', 'Hyper+A']) {
    expect(await shortcuts.register(text, () => undefined), text).toBe('invalid');
  }
});

test('finds its keys again when the keyboard changes', async () => {
  const pressed = vi.fn();
  await shortcuts.register('Control+Y', pressed);
  const umlaut = vi.fn();
  // The refusal is not final: this registration stays, and the callback must work later without
  // another call of `register`.
  expect(await shortcuts.register('Control+Ü', umlaut)).toBe('not on this keyboard');
  // On a German keyboard the letters Y and Z have changed places.
  await run('setxkbmap', 'de');
  await vi.waitFor(async () => {
    await press('ctrl+y');
    expect(pressed).toHaveBeenCalled();
  }, waiting);
  // xdotool looks keys up by name, so ctrl+z now presses the key that carried Y before. A grab
  // left on the old key would call `pressed` here.
  pressed.mockClear();
  await press('ctrl+z', 'ctrl+udiaeresis');
  expect(pressed).not.toHaveBeenCalled();
  expect(umlaut).toHaveBeenCalledOnce();
});
