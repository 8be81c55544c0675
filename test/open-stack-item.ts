import type { Page } from 'playwright-core';

const patience = { timeout: 60_000 };

/** Only the items near the screen are there: those out of it are looked for from the top. */
export async function openStackItem(page: Page, name: string): Promise<void> {
  const rows = page.getByRole('row');
  const item = rows.filter({ hasText: name });
  await rows.first().waitFor(patience);
  if ((await item.count()) === 0) {
    await rows.first().evaluate((row) => {
      for (let around = row.parentElement; around; around = around.parentElement) {
        around.scrollTop = 0;
      }
    });
  }
  while ((await item.count()) === 0) {
    await rows.last().hover(patience);
    await page.mouse.wheel(0, 200);
    await page.evaluate(() => new Promise(requestAnimationFrame));
  }
  await item.click(patience);
}
