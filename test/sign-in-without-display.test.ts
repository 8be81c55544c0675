import { chromium } from 'playwright-core';
import { expect, test, vi } from 'vitest';
import { findChromium } from '#host/find-chromium.mjs';
import { startApplication } from './application.ts';
import { openStackItem } from './open-stack-item.ts';

const patience = { timeout: 180_000 };

test('without a display, whoever signs in in their browser is signed in there, and opens files', async () => {
  await using stack = new AsyncDisposableStack();
  const application = stack.use(await startApplication({ env: { DISPLAY: '' } }));
  const address = await vi.waitFor(
    () => application.output().match(/http:\S+/)?.[0] ?? expect.fail('No address yet'),
    patience,
  );
  const executablePath = findChromium() ?? '';
  const browser = stack.adopt(await chromium.launch({ executablePath }), (own) => own.close());
  const page = await browser.newPage();
  await page.goto(address);
  const opened = page.context().waitForEvent('page', patience);
  await page.getByRole('button', { name: 'Sign up or log in' }).click(patience);
  await (await opened).getByRole('button', { name: 'Allow', exact: true }).click(patience);
  await page.getByText('All Stacks').click(patience);
  await page.locator('main').getByText('Files of every kind').click(patience);
  await openStackItem(page, 'Buoy 2, test report');
  await page.getByRole('complementary').getByText('What we learned in 12 pages').waitFor(patience);
});
