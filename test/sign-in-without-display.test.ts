/*
 * Starts the application with an empty DISPLAY and uses it from a Chromium of its own, at the
 * address that the application prints. One user signs in, opens a file of a stack and logs out; a
 * second one then signs in on the same page. The choice of the user is made in another page, which
 * the click opens, while the first page stays and goes on once that is done.
 */
import { chromium } from 'playwright-core';
import { expect, test, vi } from 'vitest';
import { findChromium } from '#host/find-chromium.mjs';
import { startApplication } from './application.ts';
import { openStackItem } from './open-stack-item.ts';

const patience = { timeout: 180_000 };

test('without a display, users sign in in their browser, open files, and others follow them in the same tab', async () => {
  await using stack = new AsyncDisposableStack();
  const application = stack.use(await startApplication({ env: { DISPLAY: '' } }));
  // Each try searches the whole output so far. expect.fail throws, and that makes waitFor try
  // again until the time is up.
  const address = await vi.waitFor(
    () => application.output().match(/http:\S+/)?.[0] ?? expect.fail('No address yet'),
    patience,
  );
  const executablePath = findChromium() ?? '';
  // Disposal runs backwards, so the browser closes before the application that serves its page.
  const browser = stack.adopt(await chromium.launch({ executablePath }), (own) => own.close());
  const page = await browser.newPage();
  await page.goto(address);
  const signInAs = async (name: string) => {
    // Listens before the click, or a page that opens at once would be missed.
    const opened = page.context().waitForEvent('page', patience);
    await page.getByRole('button', { name: 'Sign up or log in' }).click(patience);
    const signIn = await opened;
    await signIn.getByRole('radio', { name }).check(patience);
    await signIn.getByRole('button', { name: 'Allow', exact: true }).click(patience);
  };
  await signInAs('Maya Lindqvist');
  await page.getByText('All Stacks').click(patience);
  await page.locator('main').getByText('Files of every kind').click(patience);
  await openStackItem(page, 'Buoy 2, test report');
  await page.getByRole('complementary').getByText('What we learned in 12 pages').waitFor(patience);

  // The application starts itself again, for each of the two.
  await page.getByRole('navigation').getByText('Account').click(patience);
  await page.getByText('Log out').click(patience);
  await signInAs('Haruka Ishida');
  // The second user has the interface in Japanese, so this text can't be a remnant of the first
  // user's page.
  await page.getByText('すべてのスタック').first().waitFor(patience);
});
