/*
 * Runs the host application as a process of its own, then kills parts of it, asks it to quit or
 * lets it start again. Functions given to `app.run` work with the application's own objects; what
 * came of it is read from its `events`, its output, the process table and the display. Each test
 * has a temporary folder for the user data, and that path also serves to find the processes that
 * belong to the test. Recovery takes an unknown time, so nearly every outcome is polled for.
 */
import { execFile } from 'node:child_process';
import { chmod, readdir, readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { findChromium } from '#host/find-chromium.mjs';
import { openX11Connection } from '#host/linux/x11/connection.ts';
import { type Desktop, openDesktop, temporaryFolder } from './desktop.ts';
import { type HostApp, startHostApp } from './host-app/start-host-app.ts';

// Other tests start whole applications at the same time.
vi.setConfig({ testTimeout: 180_000 });
const patience = { timeout: 180_000 };
let desktop: Desktop;

beforeAll(async () => {
  desktop = await openDesktop();
});
afterAll(() => desktop.close());

/** Processes of the application and its browser, by the folder that they use. */
async function processesOf(userDataPath: string): Promise<string[]> {
  // The list holds the full command line of each process on the machine, hence the large buffer.
  const { stdout } = await promisify(execFile)('ps', ['-e', '-o', 'pid=,stat=,args='], {
    maxBuffer: 10_000_000,
  });
  const lines = stdout.split('\n').filter((line) => line.includes(userDataPath));
  // A state that begins with Z marks a process that has ended and waits for its parent to collect
  // it. A line such as "412 Z" is dropped, while "412 Sl" stays.
  return lines.filter((line) => !/^\s*\d+ Z/.test(line));
}

/** One that has a process of its own for its connections: not all can do without. */
async function browserInMoreProcesses(folder: string): Promise<string> {
  // `exec` puts the browser in the place of the shell, so the process that the application started
  // is the browser itself. The switch stands behind "$@" because Chromium goes by the last one
  // when a switch is repeated.
  const file = join(folder, 'chromium');
  const lastWord = '--enable-features=MessagePortCloseEvent';
  await writeFile(file, `#!/bin/sh\nexec '${findChromium()}' "$@" ${lastWord}\n`);
  await chmod(file, 0o700);
  return file;
}

test('a killed page and a killed browser come back, a killed application leaves nothing behind', async () => {
  await using folder = await temporaryFolder();
  const userDataPath = folder.path;
  const env = { ...desktop.env, VESK_CHROMIUM: await browserInMoreProcesses(folder.path) };
  // Disposal runs in reverse order, so the application ends before its folder is removed.
  await using app = await startHostApp(env, userDataPath);
  await app.run(async ({ open }) => {
    await (await open('main')).show();
    await open('hidden');
  });
  const traced = await app.run(async ({ host }) => {
    const stop = await host.diagnostics.tracePages();
    return (await stop()).length;
  });
  expect(traced).toBeGreaterThan(0);

  // The page may have no process id at first. `expect.fail` throws then, which makes `waitFor` try
  // again.
  const pagePid = await vi.waitFor(async () => {
    const pid = await app.run(({ window }) => window('main').page.processId);
    return pid ?? expect.fail('The process is not known yet');
  }, patience);
  process.kill(pagePid, 'SIGKILL');
  // Each new connection with a page adds one "port" event. `main` has 1 from its opening and comes
  // to 2 here, to 3 after the utility processes are killed and to 4 after the browser. `hidden`
  // keeps its page in this first step, so it stays one behind: 2, then 3.
  await vi.waitFor(async () => {
    const events = await app.run(({ events }) => events);
    expect(events).toContain('page gone: killed');
    expect(events.filter((event) => event === 'main: port')).toHaveLength(2);
  }, patience);

  // What holds the browser's connections, and the session with them.
  const networkPid = await app.run(async ({ host }) => {
    const metrics = await host.diagnostics.processMetrics();
    return metrics.filter(({ type }) => type === 'Utility').map(({ pid }) => pid);
  });
  for (const pid of networkPid) process.kill(pid, 'SIGKILL');
  await vi.waitFor(async () => {
    const events = await app.run(({ events }) => events);
    expect(events.filter((event) => event === 'main: port')).toHaveLength(3);
    expect(events.filter((event) => event === 'hidden: port')).toHaveLength(2);
  }, patience);
  // An event alone does not prove that the new port works, so a value has to make the round trip.
  expect(await app.run(({ ask }) => ask('main', { kind: 'echo', value: 'there' }))).toBe('there');

  const browserPid = await app.run(async ({ host }) => {
    const metrics = await host.diagnostics.processMetrics();
    return metrics.find(({ type }) => type === 'Browser')?.pid;
  });
  process.kill(browserPid ?? 0, 'SIGKILL');
  await vi.waitFor(async () => {
    const events = await app.run(({ events }) => events);
    expect(events).toContain('gone: Browser');
    expect(events.filter((event) => event === 'main: port')).toHaveLength(4);
    expect(events.filter((event) => event === 'hidden: port')).toHaveLength(3);
  }, patience);
  // The windows must come back as they were: `main` had been shown, `hidden` merely opened.
  const state = await app.run(async ({ window, ask }) => ({
    answer: await ask('main', { kind: 'echo', value: 'back' }),
    visible: [window('main').isVisible(), window('hidden').isVisible()],
  }));
  expect(state).toEqual({ answer: 'back', visible: [true, false] });

  // SIGKILL leaves the application no time to clean up, so the browser's processes have to end
  // without being told.
  app.kill('SIGKILL');
  await vi.waitFor(async () => expect(await processesOf(userDataPath)).toEqual([]), patience);
});

test('starts meet, quitting asks first, and the next start finds what pages stored', async () => {
  await using folder = await temporaryFolder();
  const userDataPath = folder.path;
  await using first = await startHostApp(desktop.env, userDataPath, ['one']);
  await first.run(async ({ open, ask, host }) => {
    await open('main');
    await ask('main', { kind: 'store', key: 'note', value: 'kept' });
    // The first `quit` is refused. One turn of the event loop passes before the refusal is taken
    // away, so that it does not come off too early; the later `quit` then meets no objection.
    const refusal = host.app.beforeQuit$.subscribe((event) => event.preventDefault());
    host.app.quit();
    await new Promise(setImmediate);
    refusal.unsubscribe();
  });
  // The browser writes it some seconds later. When it ends before, it writes in haste, and not always.
  await vi.waitFor(
    async () => expect(await storedOnDisk(userDataPath)).toContain('kept'),
    patience,
  );
  await using second = await startHostApp(desktop.env, userDataPath, ['two']);
  // A second start on the same folder gives way: it ends with 3, and its argument turns up in the
  // events of the first.
  expect(await second.ended).toBe(3);
  expect(await first.run(({ events }) => events)).toContain('again: two');

  await first.run(({ host }) => host.app.quit());
  expect(await first.ended).toBe(0);
  // "before quit" stands there twice, once for the refused attempt and once for the real one. Just
  // the second is followed by "will quit" and "quit".
  expect(first.output()).toMatch(/before quit\n(.*\n)*before quit\nwill quit\nquit\n/);
  // The browser's crash handlers take a moment longer.
  await vi.waitFor(async () => expect(await processesOf(userDataPath)).toEqual([]), patience);

  await using third = await startHostApp(desktop.env, userDataPath);
  const note = await third.run(async ({ open, ask }) => {
    await open('main');
    return ask('main', { kind: 'store', key: 'note' });
  });
  expect(note).toBe('kept');

  // Whoever started it keeps hold of it.
  await third.run(({ host }) => host.app.relaunch({ arguments: ['four'] }));
  // The process id is the same as before and the argument is new, so whoever watches the process
  // does not see it end. The missing "quit" shows that a relaunch does not take the way of
  // quitting.
  const restarted = `ready ${third.pid} four`;
  await vi.waitFor(() => expect(third.output()).toContain(restarted), patience);
  expect(third.output()).not.toContain('quit');
  // Unlike SIGKILL, this signal lets the application finish in order, with exit code 0.
  third.kill('SIGTERM');
  expect(await third.ended).toBe(0);
  await vi.waitFor(async () => expect(await processesOf(userDataPath)).toEqual([]), patience);
});

test('what a window showed stays on the screen until the next start has taken over', async () => {
  await using folder = await temporaryFolder();
  // Set up before the applications, so the connection is closed after they have ended and can be
  // asked until then.
  await using screen = new AsyncDisposableStack();
  const connection = screen.adopt(await openX11Connection(desktop.display), (own) => own.close());
  const variable = 'VESK_WINDOW_PICTURE';

  await using first = await startHostApp(desktop.env, folder.path);
  // Returns the id of the window that keeps the picture. It is read from the application's
  // environment after `keepPicture`, and the same variable hands it to the next start. The wait
  // for the focus makes sure that the window has really come up before its picture is taken.
  const leavePicture = async (app: HostApp) => {
    await app.run(async ({ open }) => {
      await (await open('main')).show();
    });
    await vi.waitFor(async () => {
      expect(await app.run(({ window }) => window('main').isFocused())).toBe(true);
    }, patience);
    return app.run(async ({ host }, name) => {
      await host.app.keepPicture();
      return process.env[name];
    }, variable);
  };
  // The display answers with an error for a window that no longer exists, and that error becomes
  // "gone".
  const stateOf = (picture: string | undefined) =>
    connection.call('GetWindowAttributes', Number(picture)).then(
      ({ mapState }) => mapState,
      () => 'gone',
    );
  // The X protocol's map state for a window that is viewable.
  const onScreen = 2;

  const picture = await leavePicture(first);
  await first.run(({ host }) => host.app.relaunch({ arguments: ['again'] }));
  await vi.waitFor(() => expect(first.output()).toContain(`ready ${first.pid} again`), patience);
  // The new start is ready but has not called `dropPicture`, so the picture must still be there.
  expect(await stateOf(picture)).toBe(onScreen);

  // The first application is still running. On the same folder, the second would give way to it
  // instead of starting.
  await using otherFolder = await temporaryFolder();
  const env = { ...desktop.env, [variable]: picture };
  await using second = await startHostApp(env, otherFolder.path);
  await second.run(({ host }) => host.app.dropPicture());
  await expect.poll(() => stateOf(picture), patience).toBe('gone');

  // No start comes after this one.
  const last = await leavePicture(second);
  expect(await stateOf(last)).toBe(onScreen);
  // Nobody is left to call `dropPicture`, so the picture has to go without it once the application
  // is dead.
  second.kill('SIGKILL');
  await expect.poll(() => stateOf(last), patience).toBe('gone');
});

/** What the pages have stored, as the browser keeps it. */
async function storedOnDisk(userDataPath: string): Promise<string> {
  // Searches the raw log files of the page storage for text. Reading them as latin1 turns each
  // byte into one character, so binary data around a plain word does no harm. The browser may
  // delete a log between the listing and the reading; such a file counts as empty.
  const files = await readdir(userDataPath, { recursive: true });
  const logs = files.filter((file) => /Local Storage\/leveldb\/\d+\.log$/.test(file));
  const contents = await Promise.all(
    logs.map((file) => readFile(join(userDataPath, file), 'latin1').catch(() => '')),
  );
  return contents.join('');
}
