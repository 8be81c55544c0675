/*
 * Keeps the processors busy, starts a desktop, an X11 connection, a panel and the application,
 * then plays three scenarios one after the other. Keys go in through the X server, while the state
 * of both windows is read through page eyes. Each scenario runs through repeat, which counts a
 * round that throws as a miss and goes on, so every round first waits until the main window has
 * the keyboard or puts that right at its end. The rounds share the connected pages, which a
 * restart replaces.
 */
import { spawn } from 'node:child_process';
import { availableParallelism } from 'node:os';
import { setTimeout as wait } from 'node:timers/promises';
import { parseArgs } from 'node:util';
import { Variant } from 'dbus-native';
import { connectToBus } from '#host/linux/desktop/message-bus.ts';
import { openX11Connection } from '#host/linux/x11/connection.ts';
import { startApplication } from '../application.ts';
import { openDesktop } from '../desktop.ts';
import { openPanel } from '../panel.ts';
import { openPageEyes, type Page } from './page-eyes.ts';

/**
 * Does again and again what users do all day, on a machine that is busy, and counts what goes wrong:
 * calling up the launcher over the main window, closing the main window, restarting. Takes minutes.
 *
 *     node_modules/.bin/node test/endurance/run.ts --presses 200 --closings 50 --restarts 20 --load 2
 */
const { values: options } = parseArgs({
  options: {
    presses: { type: 'string', default: '200' },
    closings: { type: 'string', default: '50' },
    restarts: { type: 'string', default: '20' },
    /** Programs for each processor that never rest. */
    load: { type: 'string', default: '1' },
  },
});
/** Whatever takes longer than this counts as missing. */
const patienceMs = 30_000;
/** The launcher has to be there still after this time. */
const stayMs = 400;
/** No finger lets a key go and presses it again in less. */
const fingerMs = 20;

/**
 * With a load of 2 and 8 processors, 16 programs spin; a load of 0 starts none.
 */
const burners = Array.from({ length: Number(options.load) * availableParallelism() }, () =>
  spawn(process.execPath, ['--eval', 'for (;;);'], { stdio: 'ignore' }),
);
// The loops end with this program, and don't keep it from ending.
for (const burner of burners) burner.unref();
// Unreferenced children would outlive this program, and an exit handler can only do synchronous
// work, which sending a signal is.
process.once('exit', () => burners.map((burner) => burner.kill('SIGKILL')));
// A signal that nobody handles ends Node without the exit event, and the loops would go on
// spinning.
for (const signal of ['SIGINT', 'SIGTERM'] as const) process.once(signal, () => process.exit(1));

await using desktop = await openDesktop();
const display = await openX11Connection(desktop.display);
const atoms = await display.atoms(['_NET_ACTIVE_WINDOW', '_NET_FRAME_EXTENTS']);
const press = await openKeyboard();
const bus = await connectToBus(desktop.env.DBUS_SESSION_BUS_ADDRESS);
if (!bus) throw new Error('The session bus does not answer');
const panel = await openPanel(bus);

// Declared after the desktop and so disposed before it: the application never loses its display
// while it is still being shut down.
await using application = await startApplication({ desktop });
let pages = await openPages();
/** Size and borders. */
let launcherLook: string | undefined;

await repeat('The launcher is called up over the main window', options.presses, async () => {
  await becomes('the main window has the keyboard', () => hasKeyboard(pages.main));
  await press('control', 'alt', 'space');
  try {
    await becomes('the launcher has the keyboard', () => hasKeyboard(pages.launcher));
    await wait(stayMs);
    // Asked a second time, because a launcher that takes the keyboard and loses it at once would
    // have passed the first check.
    if (!(await hasKeyboard(pages.launcher))) throw new Error('it has vanished');
    const launcher = await activeWindow();
    const borders = await display.getNumbers(launcher, atoms._NET_FRAME_EXTENTS);
    const { width, height } = await display.call('GetGeometry', launcher);
    // Borders of zero are dropped, so that 0, 0, 0, 0 and an empty list look the same: 700 by 60
    // with borders 0, 0, 30, 0 gives "700,60,30".
    const look = [width, height, ...borders.filter((border) => border > 0)].join();
    // The first round that comes this far sets the measure for all later ones.
    launcherLook ??= look;
    if (look !== launcherLook) throw new Error(`it came as ${look}, before as ${launcherLook}`);
  } finally {
    // The same keys put the launcher away, but would call it up if it weren't there, hence the
    // question first. This also happens after a failure, so that the next round can start from the
    // main window.
    if (await hasKeyboard(pages.launcher)) await press('control', 'alt', 'space');
    await becomes('the launcher is gone', async () => !(await hasKeyboard(pages.launcher)));
  }
});

await repeat('The main window is closed and comes back', options.closings, async () => {
  await becomes('it has the keyboard', () => hasKeyboard(pages.main));
  const typed = Number(await pages.main.evaluate('typed'));
  await press('alt', 'f4');
  await becomes('it is hidden', async () => {
    const state = await pages.main.evaluate('document.visibilityState');
    // A page that is gone answers undefined and can't become hidden any more, so the round fails
    // now and not after the whole patience.
    if (state === undefined) throw new Error('the page is gone');
    return state === 'hidden';
  });
  await press('control', 'alt', 'v');
  await becomes('it has the keyboard again', () => hasKeyboard(pages.main));
  await press('x');
  // Exactly one more: after 4 the count must be 5. A key that arrives twice makes it 6, and a page
  // that was loaded anew has lost its counter; both fail.
  await becomes('the key arrives', async () => (await pages.main.evaluate('typed')) === typed + 1);
});

await repeat('The application is restarted from its menu', options.restarts, async () => {
  const [processId] = await application.processIds();
  const icons = panel.registered.length;
  const menu = ['/MenuBar', 'com.canonical.dbusmenu'] as const;
  const layout = JSON.stringify(await panel.icon(...menu, 'GetLayout', 'iias', 0, -1, []));
  // Takes the number of the entry from the text of the whole menu: [7,{"label":"Restart now" gives
  // 7. The label has to be the first property of the entry.
  const [, entry] = /\[(\d+),\{"label":"Restart[^[]*/.exec(layout) ?? [];
  if (!entry) throw new Error(`there is no such entry: ${layout}`);
  const click = ['Event', 'isvu', Number(entry), 'clicked', new Variant('s', ''), 0] as const;
  await panel.icon(...menu, ...click);
  // Icons were counted before the click. Without this wait, openPages could still connect to the
  // pages that are about to go.
  await becomes('another icon comes', async () => panel.registered.length > icons);
  pages.close();
  pages = await openPages();
  await becomes('the main window has the keyboard', () => hasKeyboard(pages.main));
  const processIds = await application.processIds();
  // Passes only if a single process is listed and has the same number as before the restart; a
  // second one would make the text "4211,4302".
  if (processIds.join() !== String(processId)) throw new Error(`it runs as ${processIds}`);
});

// Open connections would keep the program from ending.
pages.close();
await bus.close();
display.close();

async function openPages() {
  const opened = await openPageEyes(application.userDataPath, performance.now() + 2 * patienceMs);
  // Every new page needs its own counter, also after a restart. Listening in the capture phase
  // counts the key before a handler further in can stop it.
  await opened.main.evaluate(
    "globalThis.typed = 0; addEventListener('keydown', ({ key }) => { typed += Number(key === 'x'); }, true)",
  );
  return opened;
}

async function repeat(what: string, times: string, act: () => Promise<void>) {
  let misses = 0;
  for (let round = 1; round <= Number(times); round += 1) {
    await act().catch((error: Error) => {
      misses += 1;
      console.log(`  ${round}: ${error.message}`);
    });
  }
  console.log(`${what}: ${misses} of ${times} failed`);
  // Only the exit code is set, so the remaining scenarios still run and the application and
  // desktop are disposed of.
  if (misses > 0) process.exitCode = 1;
}

/**
 * An error thrown by the question itself ends the wait at once. Time is looked at only after a
 * "no", so the question is put at least once.
 */
async function becomes(what: string, isSo: () => Promise<boolean>) {
  const deadline = performance.now() + patienceMs;
  while (!(await isSo())) {
    if (performance.now() > deadline) throw new Error(`not within ${patienceMs} ms: ${what}`);
    await wait(10);
  }
}

async function hasKeyboard(page: Page) {
  // A page that is gone gives undefined, which counts as not having the keyboard.
  return (await page.evaluate('document.hasFocus()')) === true;
}

async function activeWindow() {
  return (await display.getNumbers(display.root, atoms._NET_ACTIVE_WINDOW))[0] ?? 0;
}

/** Presses keys together, as the user does, whichever window has the focus. */
async function openKeyboard() {
  const symbols = {
    control: 0xffe3,
    alt: 0xffe9,
    f4: 0xffc1,
    space: 0x20,
    v: 0x76,
    x: 0x78,
  } as const;
  const input = await display.extension('xtest');
  const { first, last } = display.keycodes;
  // One row of symbols for each key code: codes from 8 to 255 make 248 rows.
  const map = await display.call('GetKeyboardMapping', first, last - first + 1);
  const [down, up] = [2, 3];
  return async (...keys: (keyof typeof symbols)[]) => {
    // A key that comes back within 5 ms is one that is held. Late releases on a busy machine would make it one.
    await wait(fingerMs);
    // Rows count from zero, key codes from the first one: with 8 as the first, row 45 is key 53.
    const codes = keys.map((key) => first + map.findIndex((row) => row.includes(symbols[key])));
    for (const code of codes) await input.call('FakeInput', down, code, 0, 0, 0, 0);
    // Released in the opposite order, so that control and alt are still held when the last key
    // goes up.
    for (const code of codes.reverse()) await input.call('FakeInput', up, code, 0, 0, 0, 0);
  };
}
