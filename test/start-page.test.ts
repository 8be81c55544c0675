import { test } from 'vitest';
import { takeMesh } from './page-mesh.ts';
import { startSignedIn } from './signed-in-application.ts';

const patience = { timeout: 180_000 };

test('new users do their first steps wherever they like, and then have the tabs for good', async () => {
  await using application = await startSignedIn({ email: 'imani.clarke@brightwater.example' });
  const page = await application.page('main');
  const skipIntro = page.getByRole('button', { name: 'Skip intro' });
  await skipIntro.waitFor(patience);
  // The introduction also closes by itself, on a slow machine right before the click.
  await skipIntro
    .click({ timeout: 20_000 })
    .catch(() => skipIntro.waitFor({ ...patience, state: 'detached' }));
  const checklist = page.getByTestId('onboarding-checklist');
  const ownStep = checklist.getByRole('button', { name: 'Create a Stack' }).first();
  await ownStep.waitFor(patience);

  const create = page
    .getByTestId('nav-recent-stacks')
    .getByRole('button', { name: 'Create Stack' });
  // A tour has begun, whose bubble may lie over it.
  await create.first().press('Enter', patience);
  await page.getByRole('textbox', { name: 'Edit Stack title' }).fill('Harbour walk');
  await page.keyboard.press('Enter');
  await page.waitForURL(/stacks\/(?!new)[^/]+$/, patience);
  // An introduction to stacks may lie over the navigation.
  await page.evaluate(() => location.replace('#/'));
  await checklist.getByRole('button', { name: 'Create a Stack Completed' }).waitFor(patience);

  // As from another window. This one looks again after a while.
  const launcher = await application.page('launcher');
  await takeMesh(launcher);
  await launcher.evaluate(() =>
    testMesh
      .getp('continuous-onboarding')
      .markChecklistMilestoneComplete(['connected_app', 'asked_question', 'drafted_document']),
  );
  await checklist.getByText('Setup complete').waitFor(patience);
  const stacks = page.getByRole('tab', { name: 'Stacks' });
  await stacks.waitFor(patience);
  await page.evaluate(() => location.reload());
  await stacks.waitFor(patience);
  await checklist.waitFor({ ...patience, state: 'detached' });
});
