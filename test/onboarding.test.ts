/*
 * Goes through the five onboarding steps mostly by keyboard, with a consent page in a separate
 * browser on the way. The link that this page requests is handed back to the application by a
 * further start. Reloads at the last step and after the end check that the place is remembered and
 * that a finished onboarding does not return.
 */
import { mkdir, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { chromium, type Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { findChromium } from '#host/find-chromium.mjs';
import { type Desktop, openDesktop } from './desktop.ts';
import { startSignedIn } from './signed-in-application.ts';

const patience = { timeout: 180_000 };

test('who sets up a team tells of it, connects their apps, and comes back to where they quit', async () => {
  // What is put on the stack is released in reverse order: the browser first, then the
  // application, and the desktop they run on last.
  await using stack = new AsyncDisposableStack();
  const desktop = stack.use(await openDesktop());
  await makeBrowserProfile(desktop);
  // As on a slow machine, which tells its browser only after the first page has come.
  const env = { VESK_DEFAULT_BROWSER_TIME_LIMIT_MS: '1' };
  const email = 'simon.achterberg@brightwater.example';
  const application = stack.use(
    await startSignedIn({ email, desktop, env, staysInOnboarding: true }),
  );
  const page = await application.page('main');
  const keys = page.keyboard;

  await reachStep(page, '1 of 5');
  await page.getByRole('radio', { name: '20–99' }).press('Space', patience);
  await page.getByRole('combobox').press('Enter');
  await page.getByRole('option', { name: 'Information technology' }).click(patience);
  await page.getByRole('checkbox').press('Space');
  // The key goes to whatever has the focus, which the press on the checkbox has just given it.
  await keys.press('Enter');

  await reachStep(page, '2 of 5');
  // Escape leads home from other pages.
  await keys.press('Escape');
  const suite = page.getByRole('button', { name: 'Google Workspace' });
  await suite.press('Enter', patience);
  await page.getByRole('dialog').getByRole('button', { name: 'Connect' }).press('Enter');
  const executablePath = findChromium() ?? '';
  const browser = stack.adopt(await chromium.launch({ executablePath }), (own) => own.close());
  const consent = await browser.newPage();
  // The request is awaited before the page is even opened, as the click on Allow sets it off. Its
  // address has the application's own scheme, and the test passes it on itself.
  const link = consent.waitForRequest(/^vesk:/, patience);
  await consent.goto(await application.openedAddress());
  await consent.getByRole('button', { name: 'Allow', exact: true }).click(patience);
  await application.startAgain((await link).url());
  await page.getByRole('button', { name: 'Google Workspace', pressed: true }).waitFor(patience);
  await page.getByRole('button', { name: 'Continue' }).press('Enter', patience);

  await reachStep(page, '3 of 5');
  await page.getByRole('button', { name: 'Connect apps later' }).press('Enter');
  await reachStep(page, '4 of 5');
  // Harbour is the name of the profile that makeBrowserProfile has written, so the step has read
  // it from the browser's folder.
  await page.getByRole('checkbox', { name: 'Harbour', checked: true }).waitFor(patience);
  await page.getByRole('button', { name: 'Continue' }).press('Enter');
  await reachStep(page, '5 of 5');

  await reload(page);
  await reachStep(page, '5 of 5');
  await page.getByRole('button', { name: 'Start Vesk' }).press('Enter');
  // Attached only: an introduction may lie over it.
  const layout = page.locator('[data-navigation]');
  await layout.waitFor({ ...patience, state: 'attached' });
  await reload(page);
  await layout.waitFor({ ...patience, state: 'attached' });
  // Counted once and without waiting, which is sound only because the layout is already attached.
  expect(await page.getByTestId('onboarding-step').count()).toBe(0);
});

/** As after a restart: nothing of the page is left. */
async function reload(page: Page): Promise<void> {
  // The mark lives on the old page's global object, and a new document has none, so its absence
  // shows that the reload is through. Replacing the hash first takes the route out of the address,
  // so the place reached afterwards cannot come from there.
  await page.evaluate(() => {
    Object.assign(globalThis, { isOldPage: true });
    location.replace('#/');
    location.reload();
  });
  await page.waitForFunction(() => !('isOldPage' in globalThis), undefined, patience);
}

/**
 * The text of the progress bar must match in full. Waiting for it before any key is pressed keeps
 * the keys from landing in the step before.
 */
async function reachStep(page: Page, place: string): Promise<void> {
  await page.locator(`[role="progressbar"][aria-valuetext="${place}"]`).waitFor(patience);
}

/** The tests' browser is a Chromium without a profile. */
async function makeBrowserProfile({ env }: Desktop): Promise<void> {
  // The key under info_cache is the name of the profile's directory, so both must read Default.
  // The name inside it is what the user is shown.
  const folder = join(env.XDG_CONFIG_HOME ?? '', 'chromium');
  await mkdir(join(folder, 'Default'), { recursive: true });
  const state = { profile: { info_cache: { Default: { name: 'Harbour' } } } };
  await writeFile(join(folder, 'Local State'), JSON.stringify(state));
  await writeFile(join(folder, 'Default', 'Bookmarks'), '{}');
}
