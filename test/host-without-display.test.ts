/*
 * Starts the host with no DISPLAY in its environment and follows the interface into a browser. The
 * address comes from the app's output, a Chromium of the test's own opens it, and the recorded
 * events tell which page holds the port. One 'main: port' stands there from the host's own page, a
 * second comes with the browser and a third after that browser has closed, so the three phases
 * must run in this order.
 */
import { chromium } from 'playwright-core';
import { expect, test, vi } from 'vitest';
import { findChromium } from '#host/find-chromium.mjs';
import { temporaryFolder } from './desktop.ts';
import { startHostApp } from './host-app/start-host-app.ts';

vi.setConfig({ testTimeout: 180_000 });
const patience = { timeout: 180_000 };

test('without a display the user opens the interface in a browser, at an address that lets in one', async () => {
  await using folder = await temporaryFolder();
  // The overrides stand after the spread, so they win over the values of the machine that runs the
  // test.
  const env = { ...process.env, DISPLAY: undefined, HOME: folder.path };
  await using app = await startHostApp(env, `${folder.path}/data`);
  await app.run(async ({ open, host }) => {
    const main = await open('main', { pageArguments: ['--main'] });
    await main.show();
    if (!main.isVisible()) throw new Error('The window should count as visible');
    const shortcut = await host.shortcuts.register('Control+Space', () => undefined);
    if (shortcut !== 'not available' || host.tray.isAvailable) throw new Error('Unexpected');
  });
  // expect.fail throws, which makes waitFor look at the output again until an address is in it.
  const address = await vi.waitFor(
    () => app.output().match(/http:\S+/)?.[0] ?? expect.fail('No address yet'),
    patience,
  );

  // Chromium does not start as root with its sandbox on, and getuid is missing on some platforms,
  // hence the optional call.
  const browser = await chromium.launch({
    executablePath: findChromium(),
    args: process.getuid?.() === 0 ? ['--no-sandbox'] : [],
  });
  try {
    const context = await browser.newContext();
    const page = await context.newPage();
    await page.goto(address);
    // The first port was that of our own, unseen page.
    await vi.waitFor(async () => {
      const events = await app.run(({ events }) => events);
      expect(events.filter((event) => event === 'main: port')).toHaveLength(2);
    }, patience);
    expect(await app.run(({ ask }) => ask('main', { kind: 'state' }))).toMatchObject({
      arguments: ['--main'],
      hostIsGone: true,
      inlineScriptRan: false,
      origin: new URL(address).origin,
    });

    // Waiting starts before the call that opens the page, because an event that came earlier would
    // be missed.
    const opened = page.context().waitForEvent('page');
    await app.run(({ host }) => host.shell.openExternal('about:blank#opened'));
    expect((await opened).url()).toBe('about:blank#opened');

    const second = await context.newPage();
    await second.goto(new URL('/', address).href);
    await page.getByText('This page is open in another tab').waitFor(patience);

    // A new context shares no cookies with the first one, so the very address that worked there is
    // answered with 403 here.
    const other = await browser.newContext();
    expect((await (await other.newPage()).goto(address))?.status()).toBe(403);
  } finally {
    await browser.close();
  }
  // Our own page takes over again.
  await vi.waitFor(async () => {
    const events = await app.run(({ events }) => events);
    expect(events.filter((event) => event === 'main: port')).toHaveLength(3);
  }, patience);
});
