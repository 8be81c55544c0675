import type { Page } from 'playwright-core';

const patience = { timeout: 60_000 };

/** Only the items near the screen are there. Names come in the order of the list. */
export async function openStackItem(page: Page, name: string): Promise<void> {
  const item = page.getByRole('row').filter({ hasText: name });
  while ((await item.count()) === 0) {
    await page.getByRole('row').last().hover(patience);
    await page.mouse.wheel(0, 200);
    await page.evaluate(() => new Promise(requestAnimationFrame));
  }
  await item.click(patience);
}
