/*
 * Follows one stack from its making through sharing and pinning to a reload. Each stage relies on
 * the one before: the name finds the stack in the navigation, in the table and among the cards.
 * The invitation is checked in the cloud's records too, since the dialog alone can't show that the
 * note and both members arrived.
 */
import { expect, test } from 'vitest';
import { startSignedIn } from './signed-in-application.ts';

const patience = { timeout: 180_000 };

test('make a stack, share it, find it among the others', async () => {
  await using application = await startSignedIn();
  const page = await application.page('main');
  const navigation = page.getByTestId('nav-recent-stacks');
  // Stacks that have something in them stand on the start page.
  await page.getByRole('tab', { name: 'Stacks' }).click(patience);
  await page.getByRole('article', { name: 'Harbor Buoy 2', exact: true }).waitFor(patience);
  await navigation.getByRole('button', { name: 'Create Stack' }).first().click(patience);
  const title = page.getByRole('textbox', { name: 'Edit Stack title' });
  await title.fill('Harbour walk');
  // Holds the element itself. A locator searches anew at each use and would take the heading of
  // the next page for this one.
  const firstHeading = await page.locator('h1', { has: title }).elementHandle();
  await page.keyboard.press('Enter');
  // Without the part that excludes "new", the address of the page for new stacks would match
  // before the stack exists.
  await page.waitForURL(/stacks\/(?!new)[^/]+$/, patience);
  // The stack's own page takes the place of this one, and of a dialog that was opened there.
  await page.waitForFunction((heading) => !heading?.isConnected, firstHeading, patience);
  await navigation.getByText('Harbour walk').waitFor(patience);

  await page.getByRole('button', { name: 'Share Harbour walk Stack' }).click(patience);
  const dialog = page.getByTestId('ShareModal');
  const field = dialog.getByRole('combobox', { name: 'Invite someone via email' });
  await field.fill('sofia.mar');
  await page.getByRole('option', { name: /Sofia Marchetti/ }).click(patience);
  // Types key by key, because the comma has to arrive as a key that completes the address. No
  // suggestion is chosen for this person, unlike for Sofia.
  await field.pressSequentially('ivy@elsewhere.example,');
  await dialog.getByRole('textbox', { name: 'Add a note (optional)' }).fill('On Sunday?');
  await dialog.getByRole('button', { name: 'Share', exact: true }).click(patience);
  await dialog.getByText('ivy@elsewhere.example').waitFor(patience);
  const email = 'maya.lindqvist@brightwater.example';
  const invitations = await application.cloud.control.readRecords('stack-invitation', email);
  // The lengths of both arrays count: exactly one invitation with exactly two members, Sofia and
  // Ivy. The empty objects leave open what else is recorded about them.
  expect(invitations).toMatchObject([{ message: 'On Sunday?', members: [{}, {}] }]);
  await page.keyboard.press('Escape');
  // The dialog has to be gone before the navigation behind it is used.
  await dialog.waitFor({ ...patience, state: 'detached' });

  await navigation.getByText('All Stacks').click(patience);
  const row = page.getByRole('row', { name: /Harbour walk/ });
  await row.getByRole('group', { name: 'Sofia Marchetti' }).waitFor(patience);
  await row.hover();
  await row.getByRole('button', { name: 'Pin Harbour walk Stack' }).click(patience);
  const card = page.getByRole('article', { name: 'Harbour walk' });
  await card.waitFor(patience);
  // Pinning moves the stack out of the table, so a row that stays beside the card would be a
  // failure.
  await row.waitFor({ ...patience, state: 'detached' });

  // Still so after the page has lost all that it knew.
  await page.evaluate(() => location.reload());
  // The locator from before the reload still works, as it looks for the card in the new document.
  await card.click(patience);
  await page.getByRole('heading', { name: 'Harbour walk' }).waitFor(patience);
});
