/*
 * Opens documents of several kinds from one stack and uses the viewer beside it: copying text,
 * entering a password, searching, playing, and returning to the place left. All items share one
 * viewer, so each step waits for something that only the newly opened item shows. The long
 * document is opened twice, and its second visit depends on where the search of the first one
 * ended.
 */
import type { Locator } from 'playwright-core';
import { expect, test } from 'vitest';
import { openStackItem } from './open-stack-item.ts';
import { startSignedIn } from './signed-in-application.ts';

const patience = { timeout: 180_000 };

test('documents and pictures are looked at beside their stack', async () => {
  await using application = await startSignedIn();
  const page = await application.page('main');
  await page.getByText('All Stacks').click(patience);
  await page.locator('main').getByText('Files of every kind').click(patience);
  const viewer = page.getByRole('complementary');
  const open = (name: string) => openStackItem(page, name);

  await open('Buoy 2, test report');
  const arabic = viewer.getByText('ترسل العوامة رسالة كل عشر دقائق حتى في العاصفة.');
  // It only has to be in the page, not visible, because the text is selected by script and not by
  // mouse.
  await arabic.waitFor({ state: 'attached', ...patience });
  // Arabic runs from right to left, so this also checks that the copied letters come in reading
  // order.
  expect(await copy(arabic)).toBe('ترسل العوامة رسالة كل عشر دقائق حتى في العاصفة.');

  await open('Salaries');
  await page.getByText('Enter password to continue').waitFor(patience);
  await page.keyboard.type('wrong');
  await page.keyboard.press('Enter');
  await page.getByText('The password you entered is incorrect').waitFor(patience);
  // Typed without clearing the field, so the first try must have made way for it: "wrongharbour"
  // would be refused again.
  await page.keyboard.type('harbour');
  await page.keyboard.press('Enter');
  await viewer
    .getByText('Salaries 2027')
    .last()
    .waitFor({ state: 'attached', ...patience });

  await open('Ten years in the harbour');
  await viewer.locator('#pageContainer1 img').waitFor(patience);
  await viewer.getByRole('button', { name: 'Search in this document' }).click(patience);
  await page.keyboard.type('BARNACLES');
  // The second one stands on a page that is loaded only for the search.
  await viewer.getByText('1 of 2').waitFor(patience);
  await page.keyboard.press('Enter');
  // Enter moves on from the first match to the second, which is on this page.
  await viewer.locator('#pageContainer290 [data-current]').waitFor(patience);
  // Escape ends the search first, wherever the keyboard is.
  await viewer.getByRole('button', { name: 'Zoom in' }).click(patience);
  await page.keyboard.press('Escape');
  await viewer.getByText('2 of 2').waitFor({ ...patience, state: 'detached' });
  // Ending the search must not jump back: the page of the last match stays drawn.
  await viewer.locator('#pageContainer290 img').waitFor(patience);

  // Something else has to be opened in between, or the return below would prove nothing.
  await open('Buoy in the waves, motion');
  await viewer.getByRole('button', { name: 'Play', exact: true }).click(patience);
  await viewer.getByRole('button', { name: 'Pause', exact: true }).waitFor(patience);

  // Whoever comes back goes on from there.
  await open('Ten years in the harbour');
  // Page 290 and not page 1, so the viewer has kept the place for this document.
  await viewer.locator('#pageContainer290 img').waitFor(patience);
});

/** What the clipboard gets when all of an element is selected. */
function copy(text: Locator): Promise<string> {
  return text.evaluate((element) => {
    // The selection comes first, since whoever handles the event looks at what is selected at that
    // moment.
    getSelection()?.selectAllChildren(element);
    // An event made by script doesn't copy anything by itself. The result is what the page's own
    // handler puts in here, and it is empty if none does.
    const clipboardData = new DataTransfer();
    element.dispatchEvent(
      new ClipboardEvent('copy', { clipboardData, bubbles: true, cancelable: true }),
    );
    // Can be read at once, because dispatchEvent returns only after the handlers have run.
    return clipboardData.getData('text/plain');
  });
}
