/*
 * Times how long a global shortcut takes to bring the launcher's pixels onto an X11 screen, beside
 * a bare window that another key maps. One connection presses the keys, owns the bare window and
 * reads a single pixel in the middle of the place that both windows take. They appear in turns,
 * and each has to be gone before the next key, or the pixel would have nothing to change from.
 */
import { setTimeout as delay } from 'node:timers/promises';
import { openX11Connection, type X11Connection } from '#host/linux/x11/connection.ts';
import { openDesktop, temporaryFolder } from '#test/desktop.ts';
import { startHostApp } from '#test/host-app/start-host-app.ts';
import type { Measurement } from './figure.ts';

const rounds = 40;
const place = { x: 300, y: 200, width: 600, height: 300 };
const symbols = { control: 0xffe3, space: 0x20, menu: 0xff67 };

/** From the pressed shortcut until the launcher's pixels are on the screen. */
const measureLauncherShow: Measurement = async () => {
  await using desktop = await openDesktop();
  await using folder = await temporaryFolder();
  await using app = await startHostApp(desktop.env, folder.path);
  await app.run(async ({ open, host }, { x, y, ...size }) => {
    const launcher = await open('launcher', {
      position: { x, y },
      ...size,
      frame: false,
      alwaysOnTop: true,
      skipTaskbar: true,
    });
    await host.shortcuts.register('Control+Space', () => void launcher.show());
  }, place);

  const display = await openX11Connection(desktop.display);
  const keyboard = await openKeyboard(display);
  const ours: number[] = [];
  const reference: number[] = [];
  const bare = await openBareWindow(display, keyboard.codeOf(symbols.menu));
  for (let round = 0; round < rounds; round += 1) {
    ours.push(await timeToPixels(display, () => keyboard.press(symbols.control, symbols.space)));
    await app.run(({ window }) => window('launcher').hide());
    await untilDark(display);
    reference.push(await timeToPixels(display, () => keyboard.press(symbols.menu)));
    bare.hide();
    await untilDark(display);
  }
  display.close();
  return [
    {
      name: 'Shortcut pressed to launcher on screen',
      unit: 'ms',
      samples: ours,
      reference: { name: 'The same with a bare window that holds nothing', samples: reference },
      aim: 16,
    },
  ];
};
export default measureLauncherShow;

/** Pixels are what counts: a window that is there may still be empty. */
async function readPixel(display: X11Connection): Promise<number> {
  // The centre of the place, here 600 and 350, which both windows cover.
  const [x, y] = [place.x + place.width / 2, place.y + place.height / 2];
  const { data } = await display.call('GetImage', 2, display.root, x, y, 1, 1, 0xffffffff);
  // The mask keeps the 24 bits of colour and drops the fourth byte.
  return data.readUInt32LE(0) & 0xffffff;
}

async function timeToPixels(display: X11Connection, press: () => Promise<void>): Promise<number> {
  // Lets both sides come to rest, as between two uses.
  await delay(100);
  // Any change from this value counts, so the launcher's own colour needn't be known.
  const before = await readPixel(display);
  const start = performance.now();
  await press();
  // No pause here, so the precision is that of one request and its answer. The awaits also let the
  // listener run that maps the bare window on this same connection.
  while ((await readPixel(display)) === before) {
    if (performance.now() - start > 10_000) throw new Error('Nothing appeared');
  }
  return performance.now() - start;
}

async function untilDark(display: X11Connection) {
  // Relies on a desktop that is black where no window covers it.
  while ((await readPixel(display)) !== 0) await delay(1);
}

async function openKeyboard(display: X11Connection) {
  const input = await display.extension('xtest');
  const { first, last } = display.keycodes;
  const map = await display.call('GetKeyboardMapping', first, last - first + 1);
  // The first row belongs to the keycode first: if that is 8, a symbol in row 57 has keycode 65.
  const codeOf = (symbol: number) => first + map.findIndex((row) => row.includes(symbol));
  // The event codes of X11 for a key pressed and a key released.
  const [down, up] = [2, 3];
  return {
    codeOf,
    async press(...keys: number[]) {
      const codes = keys.map(codeOf);
      for (const code of codes) await input.call('FakeInput', down, code, 0, 0, 0, 0);
      // Released in reverse, so that Control is still held when Space goes up.
      for (const code of codes.reverse()) await input.call('FakeInput', up, code, 0, 0, 0, 0);
    },
  };
}

/** The least that any resident launcher has to do. */
async function openBareWindow(display: X11Connection, keycode: number) {
  const window = display.allocateId();
  const { x, y, width, height } = place;
  // Created but not mapped, so it stays invisible until the key comes. The server paints the white
  // background itself, and nothing has to be drawn.
  await display.call('CreateWindow', window, display.root, x, y, width, height, 0, 0, 0, 0, {
    backgroundPixel: 0xffffff,
  });
  // Modifiers of 0 mean the key alone. Mode 1 is asynchronous, so the grab freezes neither pointer
  // nor keyboard.
  await display.call('GrabKey', display.root, 0, 0, keycode, 1, 1);
  display.listen(display.root, 0, ({ name }) => {
    if (name === 'KeyPress') display.send('MapWindow', window);
  });
  return { hide: () => display.send('UnmapWindow', window) };
}
