/*
 * Plays a recording from a stack, tries the player's controls and a broken connection, then edits
 * it by keyboard and opens the saved copy. The order matters: captions must be on before the audio
 * track changes, and the copy has to be saved and added to the stack by a link before it can be
 * opened. The figures at the end check the edits in the finished film: its length, its turn and
 * its crop.
 */
import type { Locator, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { sharedLinkTo } from '#cloud/files/shared-links.ts';
import { openStackItem } from './open-stack-item.ts';
import { startSignedIn } from './signed-in-application.ts';

const patience = { timeout: 180_000 };

test('recordings play beside their stack, and are cut', async () => {
  await using application = await startSignedIn();
  const page = await application.page('main');
  await page.getByText('All Stacks').click(patience);
  await page.locator('main').getByText('Files of every kind').click(patience);
  const viewer = page.getByRole('complementary');
  const press = (name: string | RegExp) => viewer.getByRole('button', { name }).click(patience);
  const film = viewer.locator('video');

  await openStackItem(page, 'Tidewatch design critique');
  await viewer.getByText('/ 03:00').waitFor(patience);
  const bar = viewer.getByRole('slider', { name: 'Seek' });
  await bar.focus(patience);
  // Moves the film on to the place where the caption awaited below is spoken.
  for (let step = 0; step < 5; step += 1) await page.keyboard.press('ArrowRight');
  await press('Turn on closed captions');
  await viewer.getByText('operators found the alarm history').waitFor(patience);

  // Three quarters of 03:00 is 2:15. The picture's offset follows from its place in the sheet:
  // three pictures of 160 pixels to its left and four rows of 90 above it.
  await hoverAt(bar, 0.75);
  const picture = viewer.getByTestId('seek-thumbnail');
  await picture.waitFor(patience);
  // The fourth picture of the fifth row.
  expect(await picture.evaluate(({ style }) => style.backgroundPosition)).toBe('-480px -360px');

  await press(/^Quality/);
  await page.getByRole('menu').getByText('1080p').click(patience);
  await press('Play');
  // The height is that of the decoded picture, so it becomes 1080 only when the chosen quality is
  // really playing, not when the menu says so.
  await expect
    .poll(() => film.evaluate((element: HTMLVideoElement) => element.videoHeight), patience)
    .toBe(1080);

  await press('Audio Track');
  await page.getByRole('menu').getByText('English (Commentary)').click(patience);
  await viewer
    .getByRole('button', { name: 'Closed captions are unavailable on this audio track' })
    .waitFor(patience);

  // The connection ends in the middle: it says so, and goes on when the cloud is back.
  await page.route('**/recordings/**', (route) => route.abort('connectionreset'));
  // Jumping to the end and back a little makes the player need media it has to request, and those
  // requests are now aborted.
  await bar.focus(patience);
  await page.keyboard.press('End');
  await page.keyboard.press('PageDown');
  const lost = viewer.getByText('The media connection was lost');
  await lost.waitFor(patience);
  // Nothing is pressed after this: the player has to find the connection again by itself.
  await page.unrouteAll();
  await lost.waitFor({ state: 'detached', ...patience });
  // In seconds, of 180 in all. The notice going away is not enough; the film must also move on
  // past this point.
  const playsOn = ({ currentTime }: HTMLVideoElement) => currentTime > 163;
  await expect.poll(() => film.evaluate(playsOn), patience).toBe(true);

  // By keyboard alone: cut, turn, back, on.
  await viewer.getByRole('button', { name: 'Edit' }).press('Enter', patience);
  const end = page.getByRole('slider', { name: /^Maximum trim/ });
  await end.focus(patience);
  // Sixty presses take the end from 03:00 to the 02:00 that the copy shows later, one second each.
  for (let step = 0; step < 60; step += 1) await page.keyboard.press('ArrowLeft');
  // Turned, undone and redone, the film ends up turned exactly once.
  for (const key of ['r', 'Control+z', 'Control+y']) await page.keyboard.press(key);
  // The crop comes after the turn. A picture of 1920 by 1080 is then 1080 wide and 1920 high, so
  // cutting at the left lowers the width and leaves the height, as checked at the end.
  await page.getByRole('button', { name: /^Left Crop/ }).press('ArrowRight', patience);
  await page.getByRole('button', { name: 'Save' }).press('Enter', patience);
  await page.getByRole('menu').getByText('Save a copy').waitFor(patience);
  await page.keyboard.press('ArrowDown');
  await page.keyboard.press('Enter');
  const dialog = page.getByRole('dialog', { name: 'Save a copy' });
  await dialog.getByRole('button', { name: 'Save', exact: true }).press('Enter', patience);
  await page.getByText('Saved Tidewatch design critique (edited).mp4').waitFor(patience);
  // A finished save closes the editor.
  await end.waitFor({ state: 'detached', ...patience });

  await press(/^Close$/);
  const path = '/Projects/Tidewatch dashboard/Tidewatch design critique (edited).mp4';
  // The copy is saved beside the original and does not join the stack by itself in this test; the
  // link brings it there.
  await addLink(page, sharedLinkTo({ kind: 'file', path }));
  await openStackItem(page, 'Tidewatch design critique (edited)');
  await viewer.getByText('/ 02:00').waitFor(patience);
  const [width = 0, height = 0] = await film.evaluate((element: HTMLVideoElement) => [
    element.videoWidth,
    element.videoHeight,
  ]);
  // Turned, and cut at what was its left.
  expect(height).toBe(1920);
  expect(width).toBeGreaterThan(900);
  expect(width).toBeLessThan(1080);
});

async function addLink(page: Page, address: string): Promise<void> {
  await page.getByRole('button', { name: 'Add Stack item' }).click(patience);
  await page.getByRole('menu').getByText('Link').click(patience);
  const field = page.getByRole('textbox', { name: 'Paste a link' });
  // Others see what is added here; that is asked once.
  const question = page.getByRole('button', { name: 'Continue' });
  // Either the field or the question may come. isVisible answers at once without waiting, so one
  // of the two must be there before it is asked.
  await field.or(question).waitFor(patience);
  if (await question.isVisible()) await question.click(patience);
  await field.fill(address, patience);
  await field.press('Enter', patience);
}

/**
 * The extra pixel keeps the pointer from falling just short of the share through rounding: a bar
 * 400 wide is hovered at 301 for 0.75. Without a box both sizes count as 0.
 */
async function hoverAt(element: Locator, share: number): Promise<void> {
  const { width = 0, height = 0 } = (await element.boundingBox()) ?? {};
  await element.hover({ position: { x: width * share + 1, y: height / 2 }, ...patience });
}
