import type { Page } from 'playwright-core';

const patience = { timeout: 180_000 };

/** Only the items near the screen are there: those out of it are looked for from the top. */
export async function openStackItem(page: Page, name: string): Promise<void> {
  // An archive beside them has rows, too.
  const rows = page.locator('[data-item-id]');
  const item = rows.filter({ hasText: name });
  await rows.first().waitFor(patience);
  const drawn = () => page.evaluate(() => new Promise(requestAnimationFrame));
  if ((await item.count()) === 0) {
    await rows.first().evaluate((row) => {
      for (let around = row.parentElement; around; around = around.parentElement) {
        around.scrollTop = 0;
      }
    });
    await drawn();
  }
  while ((await item.count()) === 0) {
    // Not with the wheel: the page would still glide when the item has come.
    await rows.last().evaluate((row) => row.scrollIntoView({ block: 'center' }));
    await drawn();
  }
  await item.click(patience);
}
