/*
 * Records a new shortcut for the launcher in the settings and presses it while a foreign window
 * has the keyboard. Whether the launcher shows is read from the number of visible windows: one is
 * the main window alone, two means that the launcher is up as well.
 */
import { execFile } from 'node:child_process';
import { promisify } from 'node:util';
import { expect, test, vi } from 'vitest';
import { openOtherWindow } from './other-window.ts';
import { startSignedIn } from './signed-in-application.ts';

const patience = { timeout: 180_000 };
const run = promisify(execFile);

test('recorded keys call up the launcher at once, whatever has the focus', async () => {
  await using application = await startSignedIn();
  const main = await application.page('main');
  // Only waited for: the launcher's page has to exist before it can be called up, though its
  // window is not yet visible.
  await application.page('launcher');
  const xdotool = async (...args: string[]) => {
    // It fails when there is no such window.
    const { env } = application.desktop;
    return (await run('xdotool', args, { env }).catch(() => ({ stdout: '' }))).stdout;
  };
  // Empty output splits into one empty string, which the filter drops, so no window counts as 0
  // and two lines of ids as 2.
  const countWindows = async () => {
    const ids = await xdotool('search', '--onlyvisible', '--class', '^vesk$');
    return ids.split('\n').filter(Boolean).length;
  };
  await vi.waitFor(async () => expect(await countWindows()).toBe(1), patience);

  await main.getByRole('button', { name: 'Settings' }).first().click(patience);
  await main.getByRole('tab', { name: 'Keyboard shortcuts' }).click(patience);
  await main.getByRole('button', { name: 'Edit Quick search' }).click(patience);
  await main.getByRole('textbox', { name: /Type a keyboard shortcut/ }).waitFor(patience);
  await main.keyboard.press('Control+Alt+J');
  await main.keyboard.press('Enter');
  // The edit button is back once the recording is over.
  await main.getByRole('button', { name: 'Edit Quick search' }).waitFor(patience);

  using other = await openOtherWindow(application.desktop, 'Other');
  await other.callUp('ctrl+alt+j');
  await vi.waitFor(async () => expect(await countWindows()).toBe(2), patience);
  // Pressed once only, since the same keys put the launcher away and a second press would bring it
  // back.
  await xdotool('key', 'ctrl+alt+j');
  await vi.waitFor(async () => expect(await countWindows()).toBe(1), patience);
});
