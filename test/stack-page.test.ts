/*
 * Makes a stack by typing its name, then drags several of its items to another place. The items
 * come in through the launcher's page, which calls the stacks service over the mesh while the main
 * page is elsewhere. The new order is checked as the main page shows it, as the service gives it
 * to the launcher's page, and once more after a reload.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { takeMesh } from './page-mesh.ts';
import { startSignedIn } from './signed-in-application.ts';

const patience = { timeout: 180_000 };

test('a stack is made by its name, and its items stay where they are put', async () => {
  await using application = await startSignedIn();
  const page = await application.page('main');
  const goTo = (address: string) =>
    page.evaluate((hash) => {
      location.hash = hash;
    }, address);

  // Puts the start page into the history, so that history.back() below has somewhere to return to.
  await goTo('/');
  await goTo('/stacks/new?x=1');
  const title = page.getByRole('textbox', { name: 'Edit Stack title' });
  await title.waitFor(patience);
  const question = page.getByRole('textbox', { name: 'Message to Vesk' });
  await question.waitFor(patience);
  await title.fill('Launch');
  // Takes the keyboard from the name, which makes the stack while somebody writes.
  await question.pressSequentially('Who launches it, and when?');
  await page.waitForURL(/#\/stacks\/[\w-]{30,}\?x=1$/, patience);
  // The pattern stops at the question mark, so the id comes without "?x=1".
  const shareId = /stacks\/([\w-]+)/.exec(page.url())?.[1] ?? '';
  await page.getByRole('heading', { name: 'Launch', level: 1 }).waitFor(patience);
  // The address has changed under the writer by now, and no letter may be lost by that.
  await expect.poll(() => question.inputValue(), patience).toBe('Who launches it, and when?');
  await page.evaluate(() => history.back());
  await page.waitForURL(/#\/$/, patience);

  const other = await application.page('launcher');
  await takeMesh(other);
  await other.evaluate(async (stackId) => {
    // The keys run from a0 to a5 and sort as text, so the stack begins as abcdef.
    const items = ['a', 'b', 'c', 'd', 'e', 'f'].map((name, place) => ({
      url: `https://example.com/${name}`,
      metadata_title: name,
      sort_key: `a${place}`,
    }));
    await testMesh.getp('stacks').createStackItemsV2({ stackId, items });
  }, shareId);

  await goTo(`/stacks/${shareId}`);
  await item(page, 'a').waitFor(patience);
  for (const name of ['a', 'c', 'f']) await item(page, name).click({ modifiers: ['Control'] });
  // Dragging one chosen row takes all three along. Without a, c and f the rest is bde; dropped in
  // the lower part of e, the three land behind it in their old order, which gives bdeacf.
  await item(page, 'c').dragTo(item(page, 'e'), { targetPosition: { x: 200, y: 40 } });
  await expect.poll(() => order(page), patience).toBe('bdeacf');
  await expect.poll(() => storedOrder(other, shareId), patience).toBe('bdeacf');
  await page.evaluate(() => location.reload());
  await expect.poll(() => order(page), patience).toBe('bdeacf');
});

/**
 * Matches only the beginning of a row's text, so the names in a test must not begin alike.
 */
const item = (page: Page, name: string) =>
  page.getByRole('row').filter({ hasText: new RegExp(`^${name}`) });

/** First letters, as the page shows them. */
const order = (page: Page) =>
  page
    .locator('[data-item-id]')
    .evaluateAll((rows) => rows.map((row) => row.textContent?.[0]).join(''));

/** As another device would get them. */
const storedOrder = (page: Page, shareId: string) =>
  page.evaluate(async (stackId) => {
    const { items } = await testMesh.getp('stacks').previewStack(stackId, { refresh: true });
    const keyOf = ({ sort_key = '' }: (typeof items)[number]) => sort_key;
    // The service need not give the items in order, so the keys decide. They are compared as plain
    // text; a comparison by language could order capitals differently.
    return items
      .toSorted((a, b) => (keyOf(a) < keyOf(b) ? -1 : 1))
      .map(({ metadata_title }) => metadata_title)
      .join('');
  }, shareId);
