/*
 * Plays the browser with a second X11 connection, which makes one window on the screen and one
 * beside it, while another program has the keyboard. Only the one beside it may be asked to close,
 * and the keyboard must stay where it was.
 */
import { expect, test, vi } from 'vitest';
import { openDesktop } from '#test/desktop.ts';
import { openOtherWindow } from '#test/other-window.ts';
import { openX11Connection } from '../x11/connection.ts';
import { closeUnseenBubbles } from './unseen-bubbles.ts';
import { createWindowFocus } from './window-focus.ts';
import { loadWindowAtoms } from './window-hints.ts';

const patience = { timeout: 60_000 };

test('a bubble of the browser beside the screen is asked to close, and takes the keyboard from nobody', async () => {
  await using desktop = await openDesktop();
  using stack = new DisposableStack();
  const connect = async () =>
    stack.adopt(await openX11Connection(desktop.display), (connection) => connection.close());
  const [host, browser] = [await connect(), await connect()];
  const [menu, bubble] = [browser.allocateId(), browser.allocateId()];
  const focus = createWindowFocus(host, await loadWindowAtoms(host));
  const isFromBrowser = (window: number) => [menu, bubble].includes(window);
  stack.defer(await closeUnseenBubbles(host, focus, isFromBrowser));
  using _editor = await openOtherWindow(desktop, 'Somebody types here');
  const focused = async () => (await host.call('GetInputFocus')).focus;
  const editor = await vi.waitFor(async () => {
    const active = await focus.activeWindow();
    expect([active > 0, await focused()]).toEqual([true, active]);
    return active;
  }, patience);

  const closed: number[] = [];
  for (const [window, x] of [
    [menu, 5],
    [bubble, -320],
  ] as const) {
    // A message sent with an empty event mask goes to the client that made the window, so this
    // connection hears it without selecting events.
    browser.listen(window, 0, ({ name }) => {
      if (name === 'ClientMessage') closed.push(window);
    });
    browser.send('CreateWindow', window, browser.root, 0, 0, 1, 1, 0, 0, 0, 0, {
      overrideRedirect: 1,
    });
    // The menu ends at 5 + 320 = 325 and is visible; the bubble ends at -320 + 320 = 0, which just
    // counts as unseen.
    browser.send('ConfigureWindow', window, { x, y: 0, width: 320, height: 186 });
  }
  await vi.waitFor(() => expect(closed).toEqual([bubble]), patience);
  // Its new parent is never mapped, so the bubble isn't viewable and the server refuses it the
  // focus.
  await browser.call('MapWindow', bubble);
  await browser.call('SetInputFocus', bubble, 1).catch(() => undefined);
  expect(await focused()).toBe(editor);
  expect((await host.call('QueryTree', menu)).parent).toBe(host.root);
});
