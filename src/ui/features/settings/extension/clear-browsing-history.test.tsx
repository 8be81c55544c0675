/*
 * Tests the removal of the extension's connections, first directly and then through the dialog.
 * The fake services read the variables below at each call, so a test sets its case by assigning to
 * them before it acts. The fake removal also counts how many calls are under way at once, which
 * shows the size of the batches.
 */
import { expect, test } from 'vitest';
import { startTestProcess } from '#runtime/test-process.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { ClearBrowsingHistory } from './clear-browsing-history.tsx';
import { removeBrowserExtensionConnections } from './remove-browser-extension-connections.ts';

const connection = (id: number, type = 'browser_extension') => ({
  id_attributes: { id: `c${id}`, connector: { type } },
});
let connections = [connection(0, 'slack')];
/** How many removals had begun when each was asked for, by batch. */
let running = 0;
let most = 0;
const removed: string[] = [];
let isCloudThere = true;
const main = startTestProcess();
main.provide('vesk-connectors', { listConnections: async () => connections as never });
main.provide('hvk-api', {
  callApiV2: (async (_route: string, { connection_id }: { connection_id: string }) => {
    if (!isCloudThere) throw new Error('away');
    running += 1;
    most = Math.max(most, running);
    // Gives way so that the rest of the batch can start before this call counts itself out.
    // Without it the count would never pass 1.
    await Promise.resolve();
    removed.push(connection_id);
    running -= 1;
    return {};
  }) as never,
});

test('all that the extension has connected goes, a few at a time', async () => {
  // Passing undefined brings in the default type, so ids 1 to 23 belong to the extension and id 0
  // does not. The 23 go in batches of 10, 10 and 3.
  connections = Array.from({ length: 24 }, (_, id) => connection(id, id ? undefined : 'slack'));
  // No pause between batches, to keep the test short.
  expect(await removeBrowserExtensionConnections(0)).toBe(23);
  expect(removed).toHaveLength(23);
  expect(removed).not.toContain('c0');
  expect(most).toBeLessThanOrEqual(10);
});

test('whoever has nothing to clear is told nothing; a failure offers a way on', async () => {
  connections = [];
  const screen = await renderInTheme(<ClearBrowsingHistory />);
  const dialog = screen.getByRole('alertdialog');
  const clear = async () => {
    await screen.getByRole('button', { name: 'Clear history' }).click();
    await dialog.getByRole('button', { name: 'Delete' }).click();
    await expect.element(dialog).not.toBeInTheDocument();
  };
  await clear();
  // The snackbar is asked for before the dialog closes, so by now it would have been requested.
  expect(document.querySelector('.tvm-Snackbar')).toBeNull();
  connections = [connection(1)];
  // The removal fails in its first batch, before the pause that follows a batch, so the default
  // pause doesn't slow this test.
  isCloudThere = false;
  await clear();
  await expect.element(screen.getByRole('button', { name: 'Reload' })).toBeVisible();
});
