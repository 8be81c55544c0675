/*
 * Walks through the writing tools by button names alone: a letter is uploaded and becomes a saved
 * tone, two templates are chosen one after the other, and then a draft is asked for. The last two
 * waits join these paths, since the answer must name the tone and the draft's title must carry the
 * second template.
 */
import { expect, test } from 'vitest';
import { startSignedIn } from './signed-in-application.ts';

const patience = { timeout: 180_000 };

test('a tone is made from a letter, and a new draft is written in it, by the template that was chosen last', async () => {
  await using application = await startSignedIn();
  const page = await application.page('main');
  page.setDefaultTimeout(patience.timeout);
  // Names must match as a whole here; the entries whose names go on after their title are found by
  // a pattern instead.
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click();
  // Setting the hash changes the route without loading the page again.
  await page.evaluate(() => {
    location.hash = '#/chat';
  });
  await press('Writing tools');
  await press('Tones');
  await press('Create tone');
  // The chooser is awaited before the click that opens it, or its event could pass unseen.
  const chooser = page.waitForEvent('filechooser');
  await press('Upload');
  const letter = Buffer.from('Hello friends! Thanks a lot for being with us. Cheers, the team');
  await (await chooser).setFiles({ name: 'letter.txt', mimeType: 'text/plain', buffer: letter });
  await press('Next');
  await page.getByText('Tone created').waitFor();
  await press('Next');
  await page.getByLabel('Name').fill('Letters to friends');
  await press('Save');
  await page.getByRole('button', { name: /^Letters to friends/ }).click();
  await press('Use tone');
  // The dialog has to be gone before the next press, which is meant for the page beneath it.
  await expect.poll(() => page.getByRole('dialog').count(), patience).toBe(0);
  await press('Writing tools');
  await page.getByRole('button', { name: /^Business memo/ }).click();
  await press('Use template');
  // The second choice replaces Business memo, so a title ending in "status report" proves that the
  // last one counts.
  await press('Explore templates');
  await press('Status report');
  await press('Use template');
  await expect.poll(() => page.getByRole('dialog').count(), patience).toBe(0);

  await page.getByPlaceholder('Ask Vesk to write').fill('Write about the Northern rollout');
  await page.keyboard.press('Enter');
  await page.getByRole('article').getByText('in the tone “Letters to friends”').waitFor();
  await page.getByRole('complementary').getByText('rollout: status report').waitFor();
});
