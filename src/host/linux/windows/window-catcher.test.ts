/*
 * Lets a second X11 connection of this very process act as the browser, and opens a window of
 * another program at the same time. The catcher must return the window that is shown, hidden
 * again, and leave the others on the root window.
 */
import { execFile, spawn } from 'node:child_process';
import { promisify } from 'node:util';
import { expect, test, vi } from 'vitest';
import { openDesktop } from '#test/desktop.ts';
import { openX11Connection, x11EventMasks } from '../x11/connection.ts';
import { catchNextWindow } from './window-catcher.ts';

test('a new window is put away before it shows itself; those of other programs stay', async () => {
  await using desktop = await openDesktop();
  await using stack = new AsyncDisposableStack();
  const connect = async () =>
    stack.adopt(await openX11Connection(desktop.display), (connection) => connection.close());
  const [host, browser] = [await connect(), await connect()];
  const [unseen, window] = [browser.allocateId(), browser.allocateId()];

  const caught = await catchNextWindow(host, process.pid, async () => {
    const other = spawn('zenity', ['--info', '--title=Other', '--text=Text'], { env: desktop.env });
    stack.defer(() => void other.kill());
    const search = ['search', '--onlyvisible', '--name', '^Other$'];
    // The search fails as long as there is no such window.
    await vi.waitFor(() => promisify(execFile)('xdotool', search, { env: desktop.env }), 60_000);

    const putAway = Promise.withResolvers<void>();
    // The mask is 0 because the window selects its structure events itself when it is created
    // below.
    browser.listen(window, 0, ({ name }) => {
      if (name === 'ReparentNotify') putAway.resolve();
    });
    // Somebody types into a text field just now.
    browser.send('CreateWindow', unseen, browser.root, 0, 0, 200, 200, 0, 0, 0, 0, {});
    browser.send('CreateWindow', window, browser.root, 0, 0, 300, 200, 0, 0, 0, 0, {
      eventMask: x11EventMasks.structureNotify,
    });
    // Mapping sooner could show the window on the screen. Inside the holder it only produces the
    // event that the catcher waits for.
    await putAway.promise;
    browser.send('MapWindow', window);
  });

  expect(caught).toBe(window);
  expect((await host.call('QueryTree', unseen)).parent).toBe(host.root);
  const { mapState } = await host.call('GetWindowAttributes', window);
  const { WM_STATE: managerState } = await host.atoms(['WM_STATE']);
  // Map state 0 means unmapped, and a missing `WM_STATE` that no window manager has taken charge
  // of the window.
  expect([mapState, await host.getNumbers(window, managerState)]).toEqual([0, []]);
});
