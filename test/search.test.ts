/*
 * Searches for a word, narrows the results to documents and opens one, then makes the cloud fail
 * and recovers by a retry. One link to a task serves as the sign throughout: it comes with the
 * full results, goes with the filter and is back after the retry.
 */
import { expect, test } from 'vitest';
import { startSignedIn } from './signed-in-application.ts';

const patience = { timeout: 180_000 };

test('search, narrow it down, open what was found, try again after a failure', async () => {
  await using application = await startSignedIn();
  const main = await application.page('main');
  const field = main.getByRole('textbox', { name: 'Search' });
  await field.fill('budget');
  await field.press('Enter');
  // A locator is looked up anew at each use, so the same one can be awaited, seen to vanish and
  // awaited again.
  const task = main.getByRole('link', { name: /^BUDGET-/ }).first();
  await task.waitFor(patience);

  await main.getByRole('tab', { name: 'Document' }).click();
  await task.waitFor({ ...patience, state: 'detached' });
  await main.getByRole('link', { name: 'Company budget: plan' }).click(patience);
  const opened = await fetch(await application.openedAddress());
  expect(await opened.text()).toContain('<h1>Company budget: plan</h1>');

  // The fault is set before the filters are cleared, because clearing them is what starts the
  // search that should fail.
  await application.cloud.control.setFault('nzqSearch', { kind: 'break' });
  await main.getByRole('button', { name: 'Clear filters' }).click();
  await main.getByRole('strong').getByText('Couldn’t reach Vesk').waitFor(patience);
  // Lifted before the retry, which would otherwise meet the same fault.
  await application.cloud.control.clearFaults();
  await main.getByRole('button', { name: 'Retry your search' }).click();
  await task.waitFor(patience);
});
