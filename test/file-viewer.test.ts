/*
 * Walks one signed-in application through a stack of shared files, from a text and a web page to
 * an archive and a link, and reads what the viewer beside the list shows. The steps build on each
 * other: each starts with the stack and the viewer as the one before left them. What the page has
 * loaded is compared before and after the first file is opened.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { openStackItem } from './open-stack-item.ts';
import { startSignedIn } from './signed-in-application.ts';

const patience = { timeout: 180_000 };

test('shared files are looked at beside their stack', async () => {
  await using application = await startSignedIn();
  const page = await application.page('main');
  // The viewer's code must not be loaded before a file is opened. This early call also widens the
  // browser's list before more is loaded.
  expect(await loadedScripts(page)).not.toContain('/file-viewer-');

  await page.getByText('All Stacks').click(patience);
  await page.locator('main').getByText('Files of every kind').click(patience);
  const items = page.getByRole('row');
  await openStackItem(page, 'Interview with the harbour master');
  const viewer = page.getByRole('complementary');
  await viewer.getByText('When the storm came in March').waitFor(patience);
  expect(await loadedScripts(page)).toContain('/file-viewer-');

  // The keyboard stays in the stack, and goes through its files.
  for (const text of [
    'When the storm came',
    'When the storm came',
    'Can’t show link',
    'notes.example',
  ]) {
    // Each round moves one row down from the file opened last, which works only while opening a
    // file leaves the focus in the list.
    await page.keyboard.press('ArrowDown');
    await page.keyboard.press('Enter');
    await viewer.getByText(text).waitFor(patience);
  }

  await openStackItem(page, 'Tide table.html');
  const frame = viewer.frameLocator('iframe');
  await frame.getByText('No script has changed this line').waitFor(patience);
  await frame.getByText('How the table is made').click(patience);
  // The same line is awaited again after the click, because following the link must leave the
  // document in its frame.
  await frame.getByText('No script has changed this line').waitFor(patience);

  // Another click asks again for what was refused.
  const { control } = application.cloud;
  // Set before the archive is opened, so that its first preview is refused. The fault has to be
  // cleared before the second click, which then gets the contents.
  await control.setFault('previewsGetPreviewDataBatch', {
    kind: 'refuse',
    status: 409,
    tag: 'busy',
  });
  await openStackItem(page, 'Test documents.zip');
  await viewer.getByText('Something went wrong loading this preview').waitFor(patience);
  await control.clearFaults();
  await openStackItem(page, 'Test documents.zip');

  await viewer.getByText('Pages', { exact: true }).click(patience);
  await viewer.getByText('Tide table.html').waitFor(patience);
  // Going back leaves the folder inside the archive, not the viewer: the file beside that folder
  // shows up again.
  await page.evaluate(() => history.back());
  await viewer.getByText('Read me.txt').waitFor(patience);

  await openStackItem(page, 'Manual of the buoy');
  await page.keyboard.press('Escape');
  // Found by its name, so that only the disappearance of this very viewer counts.
  const closed = page.getByRole('complementary', { name: 'Manual of the buoy.url' });
  await closed.waitFor({ state: 'detached', ...patience });
  await items.filter({ hasText: 'Water levels.csv' }).dblclick(patience);
  // The address is encoded, so the space in the file's name stands there as %20.
  expect(await application.openedAddress()).toContain('Water%20levels.csv');
});

/**
 * Gives the addresses of all resources the page has noted, one on each line, so that a part of a
 * name can be looked for in a single text.
 */
async function loadedScripts(page: Page): Promise<string> {
  const names = await page.evaluate(() => {
    // The browser notes 250 unless told.
    performance.setResourceTimingBufferSize(10_000);
    return performance.getEntriesByType('resource').map(({ name }) => name);
  });
  return names.join('\n');
}
