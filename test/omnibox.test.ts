/*
 * Types a web search into the launcher, checks the address that the desktop was told to open, and
 * calls the launcher up again to see that the same command now leads the options. The second half
 * depends on the first having been carried out.
 */
import { expect, test } from 'vitest';
import { startSignedIn } from './signed-in-application.ts';

const patience = { timeout: 180_000 };

test('the launcher opens a web search, and offers it first the next time', async () => {
  await using application = await startSignedIn();
  const launcher = await application.page('launcher');
  await application.startAgain('--launcher');
  const field = launcher.getByRole('combobox');
  await field.pressSequentially('/g cats and dogs');
  await field.press('Enter');
  expect(await application.openedAddress()).toMatch(/[?&]q=cats\+and\+dogs\b/);

  await application.startAgain('--launcher');
  // The earlier input must have been cleared before the slash goes in, or a late clearing could
  // take it away again.
  await expect.poll(() => field.inputValue(), patience).toBe('');
  await field.fill('/');
  const first = launcher.getByRole('option').first();
  await expect.poll(() => first.textContent(), patience).toContain('/g');
});
