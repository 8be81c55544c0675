/*
 * Checks windows, focus, ports and pages of one application that runs on one desktop for the whole
 * file. The tests build on each other: `main` and `launcher` are opened in the first one and
 * `guest` in a later one, and their positions, sizes and subscriptions carry over, so the order
 * matters and a single test may not run by itself. What the application says about itself is
 * compared with what the display says, through xdotool or an X11 connection. Windows and focus
 * change with a delay, hence the polling.
 */
import { execFile } from 'node:child_process';
import { promisify } from 'node:util';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { openX11Connection } from '#host/linux/x11/connection.ts';
import { type Desktop, openDesktop, temporaryFolder } from './desktop.ts';
import { type HostApp, startHostApp } from './host-app/start-host-app.ts';
import { openOtherWindow } from './other-window.ts';

// Other tests start whole applications at the same time.
vi.setConfig({ testTimeout: 180_000 });
const patience = { timeout: 180_000 };
/**
 * Disposes in reverse order: the application first, then its folder, and the desktop last, since
 * the application needs both until it ends.
 */
const stack = new AsyncDisposableStack();
let desktop: Desktop;
let app: HostApp;

beforeAll(async () => {
  desktop = stack.use(await openDesktop());
  const folder = stack.use(await temporaryFolder());
  app = stack.use(await startHostApp(desktop.env, folder.path));
});
afterAll(() => stack.disposeAsync());

const run = promisify(execFile);
/** Presses keys as the user does, whichever window has the focus. */
const press = (keys: string) => run('xdotool', ['key', keys], { env: desktop.env });
/**
 * The prefix travels as the second argument of `run` and arrives as `start`. The colon and the
 * space keep a name from matching a longer one that begins in the same way.
 */
const eventsOf = (name: string) =>
  app.run(({ events }, start) => events.filter((event) => event.startsWith(start)), `${name}: `);

test('windows can be seen once they are shown', async () => {
  const visibleWindows = async () => {
    const search = ['search', '--onlyvisible', '--class', '^vesk-test$'];
    // The search fails when it finds none.
    const found = run('xdotool', search, { env: desktop.env }).catch(() => ({ stdout: '' }));
    return (await found).stdout.split('\n').filter(Boolean);
  };

  // `void` drops the promise, so `run` does not wait for this window as it does for the two below.
  await app.run(({ open }) => void open('hidden'));
  await app.run(async ({ open }) => {
    await open('main', { width: 700, height: 500 });
    await open('launcher', {
      frame: false,
      alwaysOnTop: true,
      skipTaskbar: true,
      width: 400,
      height: 200,
    });
  });
  // Opening does not show anything: there are windows by now, but none on the screen.
  expect(await visibleWindows()).toEqual([]);

  await app.run(({ window }) => window('main').show());
  await vi.waitFor(async () => expect(await visibleWindows()).toHaveLength(1), patience);
});

test('a window stands where it was put, with its title bar', async () => {
  const wanted = { x: 40, y: 30, width: 900, height: 600 };
  // The position is taken out and passed on its own; `size` keeps the width and the height.
  await app.run(async ({ open }, { x, y, ...size }) => {
    await open('framed', { position: { x, y }, ...size });
  }, wanted);
  // The second round would find a window that moves or grows by the size of its frame whenever it
  // is hidden and shown.
  for (const _ of ['first', 'again']) {
    await app.run(({ window }) => window('framed').show());
    await vi.waitFor(async () => {
      const search = [
        'search',
        '--onlyvisible',
        '--class',
        '^vesk-test$',
        'getwindowgeometry',
        '%@',
      ];
      // xdotool measures the inside of the window, without the frame. The pattern takes a width
      // from 890 to 899, one to ten less than the 900 asked for. When it does not match, the
      // height becomes NaN, both comparisons fail, and `waitFor` tries again.
      const { stdout } = await run('xdotool', search, { env: desktop.env });
      // What the window manager draws around it takes a part of the height.
      const [, height] = stdout.match(/Geometry: 89\dx(\d+)/) ?? [];
      expect(Number(height)).toBeGreaterThan(500);
      expect(Number(height)).toBeLessThan(wanted.height);
    }, patience);
    // `getBounds` counts the frame in, so it must give back exactly the numbers that were asked
    // for.
    expect(await app.run(({ window }) => window('framed').getBounds())).toEqual(wanted);
    await app.run(({ window }) => window('framed').hide());
  }
});

test('ports carry structured copies both ways, and close with their page', async () => {
  const result = await app.run(async ({ ask, window, events }) => {
    // Emptied in place, so that the ports counted at the end come from the reload below and not
    // from earlier tests.
    events.length = 0;
    // Values that JSON would lose or change: a bigint, `undefined`, a date, negative zero, and
    // further down a map with an object as its key, a set with NaN, bytes and an error.
    const shared = { list: [1n, undefined, new Date(5), -0] };
    const value = {
      shared,
      map: new Map([[shared, new Set([Number.NaN])]]),
      bytes: new Uint8Array([1, 2, 3]),
      error: new RangeError('too far'),
    };
    const echo = await ask('main', { kind: 'echo', value });
    const long = new Uint8Array(3_000_000).fill(7);
    const longEcho = await ask('main', { kind: 'echo', value: long });
    // Compared inside the application, so that a boolean comes back and not another three million
    // bytes.
    const isLongSame = longEcho instanceof Uint8Array && Buffer.compare(long, longEcho) === 0;
    // `Promise.all` keeps the order of the questions, whichever answer comes first. The list from
    // 0 to 199 therefore proves that each question gets its own answer, not that the answers come
    // in turn.
    const order = await Promise.all(
      Array.from({ length: 200 }, (_, index) => ask('main', { kind: 'echo', value: index })),
    );
    await window('main').reload();
    const again = await ask('main', { kind: 'echo', value: 'again' });
    return {
      value,
      echo,
      isLongSame,
      order,
      again,
      ports: events.filter((event) => /main: port/.test(event)),
    };
  });
  expect(result.echo).toStrictEqual(result.value);
  expect(result.isLongSame).toBe(true);
  expect(result.order).toEqual(Array.from({ length: 200 }, (_, index) => index));
  expect(result.again).toBe('again');
  // The old port is reported closed before the new one is reported.
  expect(result.ports).toEqual(['main: port closed', 'main: port']);

  // The answer is not waited for, because the port that would carry it is the one being closed.
  // The reload gave the first "port closed", this gives the second.
  await app.run(({ ask }) => void ask('main', { kind: 'closePort' }));
  await vi.waitFor(async () => {
    const events = await eventsOf('main');
    expect(events.filter((event) => event === 'main: port closed')).toHaveLength(2);
  }, patience);
  // Gives `main` a working port again, which later tests need.
  await app.run(({ window }) => window('main').reload());
});

test('files and images go through a page and back, and what cannot fails there', async () => {
  const result = await app.run(async ({ ask }) => {
    const echo = async (value: unknown) => ask('main', { kind: 'echo', value });
    const file = (await echo(new File(['text'], 'a.txt', { type: 'text/plain' }))) as File;
    const image = (await ask('main', { kind: 'image', width: 2, height: 1 })) as ImageData;
    // The text is read here because `text` returns a promise; what goes back to the test is plain
    // data.
    return {
      file: [file instanceof File, file.name, file.type, await file.text()],
      image: [image.width, image.height, image.data],
      isStillImage: await ask('main', { kind: 'isImage', value: image }),
      refused: await ask('main', { kind: 'sendElement' }),
    };
  });
  // The image has 2 × 1 pixels of four bytes each, so 8 bytes: an opaque red pixel and a
  // transparent one. An element of the page cannot be cloned, and the page itself gets the
  // DataCloneError and reports its name.
  expect(result).toEqual({
    file: [true, 'a.txt', 'text/plain', 'text'],
    image: [2, 1, new Uint8ClampedArray([255, 0, 0, 255, 0, 0, 0, 0])],
    isStillImage: true,
    refused: 'DataCloneError',
  });
});

test('pages are closed off, and the bridge script alone knows the host', async () => {
  // The colour scheme is read in the same run as the page's state, so the page is compared with
  // the host's theme and not with a fixed value.
  const state = await app.run(async ({ open, ask, host }) => {
    await open('guest', { pageArguments: ['--launcher'], pageEnvironment: { MODE: '1' } });
    return {
      page: await ask('guest', { kind: 'state' }),
      outside: await ask('guest', { kind: 'fetch', url: 'http://example.test/' }),
      scheme: host.theme.isDark ? 'dark' : 'light',
    };
  });
  // The origin is plain http, but browsers treat names under localhost as secure contexts.
  expect(state.page).toEqual({
    arguments: ['--launcher'],
    environment: { MODE: '1' },
    hostIsGone: true,
    inlineScriptRan: false,
    isSecure: true,
    origin: 'http://app.localhost',
    colorScheme: state.scheme,
    field: 'some text',
  });
  expect(state.outside).toBe('refused');
});

test('the launcher lies above the others and gives the focus back', async () => {
  // Gives the names of those that believe to have the focus. Comparing the whole list also finds
  // the case in which both do.
  const focused = () =>
    app.run(({ window }) => ['main', 'launcher'].filter((name) => window(name).isFocused()));
  // The window under the mouse pointer, as the display sees it. This tells which one lies on top
  // wherever the pointer is over both.
  const topmost = async () => {
    const { stdout } = await run('xdotool', ['getmouselocation', '--shell'], { env: desktop.env });
    return stdout.match(/WINDOW=(\d+)/)?.[1];
  };
  await app.run(({ window }) => {
    window('main').setBounds({ x: 100, y: 100 });
    window('launcher').setBounds({ x: 200, y: 200 });
    return window('main').show();
  });
  // The point lies in both windows: `main` reaches from 100,100 to 800,600 and `launcher` from
  // 200,200 to 600,400.
  await run('xdotool', ['mousemove', '300', '300'], { env: desktop.env });
  await vi.waitFor(async () => expect(await focused()).toEqual(['main']), patience);
  const main = await topmost();

  // Repeated, because what one round leaves behind in focus and stacking is where the next begins.
  for (let round = 0; round < 3; round += 1) {
    await app.run(({ window }) => window('launcher').show());
    await vi.waitFor(async () => expect(await focused()).toEqual(['launcher']), patience);
    const launcher = await topmost();
    expect(launcher).not.toBe(main);
    // Having the focus and lying on top are separate: `main` gets the keyboard, yet `launcher`
    // must still cover it.
    await app.run(({ window }) => window('main').focus());
    await vi.waitFor(async () => expect(await focused()).toEqual(['main']), patience);
    expect(await topmost()).toBe(launcher);
    // Takes the focus once more, so that hiding has something to give back.
    await app.run(({ window }) => window('launcher').focus());
    await app.run(({ window }) => window('launcher').hide());
    await vi.waitFor(async () => expect(await focused()).toEqual(['main']), patience);
    expect(await topmost()).toBe(main);
  }
});

test('the window that the launcher makes room for has the keyboard', async () => {
  // Which of the two the display hears of first is a matter of luck.
  for (let round = 1; round <= 10; round += 1) {
    await app.run(({ window }) => window('launcher').show());
    // Both orders are given without waiting for the first, so hiding may try to give the focus
    // back just as `main` asks for it. Whatever the order, `main` must end up with the keyboard.
    await app.run(({ window }) => Promise.all([window('launcher').hide(), window('main').show()]));
    await vi.waitFor(
      async () => expect(await app.run(({ window }) => window('main').isFocused())).toBe(true),
      patience,
    );
  }
});

test('the window that the user has gone to keeps the keyboard when the launcher goes', async () => {
  await app.run(({ window }) => window('main').show());
  await app.run(({ window }) => window('launcher').show());
  const display = await openX11Connection(desktop.display);
  const { root } = display;
  const atoms = await display.atoms(['_NET_ACTIVE_WINDOW', 'WINDOW']);
  // What the window manager has announced, which can lag behind. `focused` asks the display itself
  // where the keyboard is.
  const activeWindow = async () => (await display.getNumbers(root, atoms._NET_ACTIVE_WINDOW))[0];
  const focused = async () => (await display.call('GetInputFocus')).focus;
  const launcher = await focused();
  using _other = await openOtherWindow(desktop, 'Other');
  // Waits until both agree on the new window. Otherwise a late message from the window manager
  // could overwrite the value that is planted below.
  await vi.waitFor(async () => {
    expect(await focused()).not.toBe(launcher);
    expect(await activeWindow()).toBe(await focused());
  }, patience);
  const other = await focused();
  // A busy window manager tells of it only later.
  display.setNumbers(root, atoms._NET_ACTIVE_WINDOW, atoms.WINDOW, [launcher]);
  // The property now names the launcher although the keyboard is elsewhere. Hiding that went by
  // the property would move the focus away from the other window.
  await app.run(({ window }) => window('launcher').hide());
  expect(await focused()).toBe(other);
  display.close();
});

test('the launcher counts as focused while a dialog of its page has the keyboard, and gets it back', async () => {
  await app.run(({ window }) => window('main').show());
  await app.run(({ window }) => window('launcher').show());
  const display = await openX11Connection(desktop.display);
  const focused = async () => (await display.call('GetInputFocus')).focus;
  /** In the application's own time, which goes more slowly on a busy machine. Nobody has a dialog for less. */
  const haveLook = () => app.run(() => new Promise<void>((resolve) => setTimeout(resolve, 500)));
  await haveLook();
  const launcher = await focused();
  // The launcher's events so far. They must not grow while the dialog has the keyboard, since a
  // blur would mean that the launcher counts as left.
  const before = await eventsOf('launcher');
  {
    // The launcher's id makes the dialog belong to it. `using` closes the dialog at the end of the
    // block, and the focus must return after that.
    using _dialog = await openOtherWindow(desktop, 'Choose a file', launcher);
    await vi.waitFor(async () => expect(await focused()).not.toBe(launcher), patience);
    await haveLook();
  }
  await vi.waitFor(async () => expect(await focused()).toBe(launcher), patience);
  expect(await eventsOf('launcher')).toEqual(before);

  // Who goes on elsewhere while it is open has left the launcher, too.
  using _dialog = await openOtherWindow(desktop, 'Choose a file', launcher);
  await vi.waitFor(async () => expect(await focused()).not.toBe(launcher), patience);
  // With the dialog still open, the focus moves to another window of the application. Now exactly
  // one blur is due.
  await app.run(({ window }) => window('main').focus());
  await vi.waitFor(
    async () => expect(await eventsOf('launcher')).toEqual([...before, 'launcher: blur']),
    patience,
  );
  display.close();
  await app.run(({ window }) => window('launcher').hide());
});

test('the launcher keeps its look when the browser gives it another', async () => {
  const display = await openX11Connection(desktop.display);
  const { _MOTIF_WM_HINTS: hints } = await display.atoms(['_MOTIF_WM_HINTS']);
  await app.run(({ window }) => window('launcher').show());
  // Stays 0 until the loop below has found the launcher. `look` reads this variable at each call,
  // so it can be used before and after.
  let launcher = 0;
  const look = async () => {
    const { width, height } = await display.call('GetGeometry', launcher);
    return { width, height, decorations: (await display.getNumbers(launcher, hints))[2] };
  };
  const before = { width: 400, height: 200, decorations: 0 };
  // Until the launcher is active, xdotool may fail or name another window, whose look differs;
  // either leads to another attempt.
  await vi.waitFor(async () => {
    const { stdout } = await run('xdotool', ['getactivewindow'], { env: desktop.env });
    launcher = Number(stdout);
    expect(await look()).toEqual(before);
  }, patience);
  // Plays the browser's part from a connection of its own: a size of 1200 × 800 and, as the third
  // number of the hints, decorations of 1 in place of 0. Both must be back at 400 × 200 and 0
  // without any call to the application.
  display.send('ConfigureWindow', launcher, { x: 0, y: 0, width: 1200, height: 800 });
  display.setNumbers(launcher, hints, hints, [2, 0, 1, 0, 0]);
  await vi.waitFor(async () => expect(await look()).toEqual(before), patience);
  display.close();
  await app.run(({ window }) => window('launcher').hide());
});

test('links and navigation reach the application, and the page stays', async () => {
  const requests = await app.run(async ({ window, ask }) => {
    const { page } = window('guest');
    const opened: { url: string }[] = [];
    // Resolves at the third request, since a request may arrive later than the answer to the click
    // that caused it.
    const ended = new Promise<void>((resolve) => {
      page.openRequest$.subscribe((request) => {
        opened.push(request);
        if (opened.length === 3) resolve();
      });
    });
    await ask('guest', { kind: 'click', element: 'outside' });
    await ask('guest', { kind: 'click', element: 'inside' });
    await ask('guest', { kind: 'navigate', url: 'https://example.test/b' });
    await ended;
    // The page answers through its port after all three, so none of them has led it away.
    return { opened, echo: await ask('guest', { kind: 'echo', value: 'still here' }) };
  });
  // `path` is set for addresses within the application's own origin and holds what follows the
  // slash: "index.html#/stacks". For other origins it is undefined.
  expect(requests).toEqual({
    opened: [
      { url: 'https://example.test/a', path: undefined, kind: 'navigation' },
      {
        url: 'http://app.localhost/index.html#/stacks',
        path: 'index.html#/stacks',
        kind: 'new window',
      },
      { url: 'https://example.test/b', path: undefined, kind: 'navigation' },
    ],
    echo: 'still here',
  });
});

test('a closed window can be kept and shown again', async () => {
  await app.run(({ window }) => {
    const main = window('main');
    // The subscription is not ended, so from here on `main` hides instead of closing in the later
    // tests, too.
    main.close$.subscribe((closing) => {
      closing.preventDefault();
      void main.hide();
    });
    return main.show();
  });
  // The window manager's key for closing windows.
  await vi.waitFor(async () => {
    // Pressed again in each attempt, because the window may not have the focus yet the first time.
    await press('alt+F4');
    expect(await app.run(({ window }) => window('main').isVisible())).toBe(false);
  }, patience);
  await app.run(({ window }) => window('main').show());
  // An answer from the page shows that it outlived the closing and was not merely replaced by an
  // empty window.
  const state = await app.run(({ ask }) => ask('main', { kind: 'state' }));
  expect(state).toMatchObject({ field: 'some text' });
});

test('the browser gets the keys that edit text, and none that opens windows of its own', async () => {
  const editing = [
    { key: 'c', ctrlKey: true },
    { key: 'Delete', ctrlKey: true },
    { key: 'Z', ctrlKey: true, shiftKey: true },
    { key: 'Escape' },
  ];
  // Two of these differ from an allowed combination by Shift alone: Delete with Control, and
  // Escape. So the modifiers have to be compared exactly, not just the key.
  const others = [
    { key: 't', ctrlKey: true },
    { key: 'C', ctrlKey: true, shiftKey: true },
    { key: 'Delete', ctrlKey: true, shiftKey: true },
    { key: 'Escape', shiftKey: true },
  ];
  const left = app.run(
    ({ ask }, keys) => ask('main', { kind: 'pressKeys', keys }),
    [...editing, ...others],
  );
  // Equality also covers the order and would find a key that was let through by mistake.
  expect(await left).toEqual(editing);
});

test('a window that is called up from another workspace is seen', async () => {
  const workspace = async (...args: string[]) => {
    const { stdout } = await run('xdotool', args, { env: desktop.env });
    return stdout.trim();
  };
  // One call with two commands: the second works on the window that the first has found.
  const ofFocus = () => workspace('getactivewindow', 'get_desktop_for_window');
  await app.run(({ window }) => window('main').show());
  // Workspaces are counted from 0, so 1 is the second of the two.
  await workspace('set_num_desktops', '2', 'set_desktop', '1');
  using _other = await openOtherWindow(desktop, 'On the second workspace');
  // Makes sure that the focus has really moved to the second workspace. Otherwise `main` could be
  // seen without having been called from elsewhere.
  await vi.waitFor(async () => expect(await ofFocus()).toBe('1'), patience);
  await app.run(({ window }) => window('main').show());
  expect(await app.run(({ window }) => window('main').isFocused())).toBe(true);
  // Compared with the current workspace and not with a fixed number: the window may come here or
  // the desktop may switch to it, as long as both end up in the same place.
  expect(await ofFocus()).toBe(await workspace('get_desktop'));
});
