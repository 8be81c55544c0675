/*
 * Makes a stack from a prompt, then adds links and files to it in one go and checks their names
 * before and after a reload. The prompt brings eight items, and whatever is added has to stand
 * behind these. One of the two links is refused, so four things are chosen but only three arrive.
 */
import { expect, test } from 'vitest';
import { startSignedIn } from './signed-in-application.ts';

const patience = { timeout: 180_000 };

test('a prompt becomes a stack, which takes found things, links and files', async () => {
  await using application = await startSignedIn();
  const page = await application.page('main');
  await page.evaluate(() => {
    location.hash = '/stacks/new';
  });
  const prompt = page.getByTestId('StackPromptField');
  await prompt.fill('everything about Tidewatch', patience);
  await prompt.press('Enter');
  await page.waitForURL(/#\/stacks\/[\w-]{30,}/, patience);
  const items = page.locator('[data-item-id]');
  await expect.poll(() => items.count(), patience).toBe(8);

  await page.getByTestId('Stacks-addButton').click();
  await page.getByTestId('Stacks-addFileButton').click();
  const field = page.getByRole('combobox', { name: 'Search your apps' });
  const chosen = page.getByRole('option', { selected: true });
  // The team has shut this site out.
  for (const link of ['refused.example/a', 'fresh.example/harbour-news']) {
    await field.fill(link, patience);
    await field.press('Enter');
    // Waits for each link to be chosen before the field is filled anew. Only the host is looked
    // for, as in "refused.example".
    await chosen.filter({ hasText: link.split('/')[0] }).waitFor(patience);
  }
  // Listens first, because the chooser opens during the clicks below.
  const chooser = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: 'Upload to Stack' }).click();
  await page.getByRole('menuitem', { name: 'Upload files' }).click();
  const files = ['One.md', 'Two.md'].map((name) => ({
    name,
    mimeType: 'text/markdown',
    buffer: Buffer.from(`# ${name}`),
  }));
  await (await chooser).setFiles(files);
  // Two links and two files make four, as the refused link still counts here.
  await expect.poll(() => chosen.count(), patience).toBe(4);
  await page.getByRole('button', { name: 'Done' }).click();

  // The link is called after its page, as soon as that is known.
  const names = () => items.evaluateAll((rows) => rows.map(({ textContent }) => textContent));
  // Skips the eight items of the prompt and keeps the known beginning of each further name. A row
  // with another text leaves a gap: a link that has no name yet gives ",One,Two", and the poll
  // goes on. A fourth row would add a comma, so this also proves that the refused link stayed out.
  const isWhole = async () => {
    const texts = (await names())
      .slice(8)
      .map((text) => /^(Harbour news|One|Two)/.exec(text ?? '')?.[0]);
    return texts.join();
  };
  await expect.poll(isWhole, patience).toBe('Harbour news,One,Two');
  await page.evaluate(() => location.reload());
  await expect.poll(isWhole, patience).toBe('Harbour news,One,Two');
});
