import type { Page } from 'playwright-core';

/** Milliseconds. */
const patience = { timeout: 180_000 };

/** Only the items near the screen are there: those out of it are looked for upwards, then downwards, and so on. */
export async function openStackItem(page: Page, name: string): Promise<void> {
  // An archive beside them has rows, too.
  const rows = page.locator('[data-item-id]');
  const item = rows.filter({ hasText: name });
  const end = Date.now() + patience.timeout;
  await rows.first().waitFor(patience);
  let isUpwards = true;
  let last = '';
  while ((await item.count()) === 0) {
    if (Date.now() > end) {
      const names = await rows.allInnerTexts();
      throw new Error(
        `"${name}" is not in the stack. The last to be seen were ${names.join(', ')}`,
      );
    }
    // Not with the wheel: the page would still glide when the item has come.
    const reached = await (isUpwards ? rows.first() : rows.last()).evaluate(async (row) => {
      row.scrollIntoView({ block: 'center' });
      await new Promise(requestAnimationFrame);
      return row.getAttribute('data-item-id') ?? '';
    });
    // Nothing new has come: the list ends there, or was still being filled.
    if (reached === last) isUpwards = !isUpwards;
    last = reached;
  }
  await item.click(patience);
}
