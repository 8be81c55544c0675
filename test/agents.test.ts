/*
 * Takes one agent from a sentence through changes, a failed build and publishing, almost wholly by
 * keyboard, and then makes a second one while the user goes elsewhere. Everything happens in one
 * application, so versions count up from step to step and the faults set in its cloud have to be
 * cleared before the next step relies on it.
 */
import { expect, test } from 'vitest';
import { startSignedIn } from './signed-in-application.ts';

const patience = { timeout: 180_000 };

test('a sentence becomes one agent, also when its page is loaded again; a change of it shows, and it is published', async () => {
  await using application = await startSignedIn();
  const page = await application.page('main');
  // Covers the waits of this page that name no timeout. `expect.poll` knows nothing of it and gets
  // `patience` itself.
  page.setDefaultTimeout(patience.timeout);
  const press = (name: string) => page.getByRole('button', { name, exact: true }).press('Enter');
  // Types into whatever has the keyboard, so the field must be focused before each call.
  const say = async (text: string) => {
    await page.keyboard.type(text);
    await page.keyboard.press('Enter');
  };
  await page.evaluate(() => {
    location.hash = '#/agents';
  });
  await page.getByRole('button', { name: 'Create an agent that…' }).press('Enter');
  await expect
    .poll(
      () => page.getByRole('textbox', { name: 'What should your agent do?' }).evaluate(isFocused),
      patience,
    )
    .toBe(true);
  await say("Collect last week's support questions");
  // Only with its own id in the address can the agent be found again after the reload.
  await page.waitForURL(/#\/agents\/[\w-]{20,}$/);
  await page.evaluate(() => location.reload());
  await page.getByText('is ready to try').first().waitFor();
  await page.getByRole('heading', { name: 'Support questions' }).first().waitFor();

  // While an answer is under way, Enter keeps the text.
  const saved = page.getByRole('status').filter({ hasText: 'Saved' });
  await saved.waitFor();
  await page.getByPlaceholder('Prompt to modify the agent').focus();
  await say('Make it shorter');
  // Whoever is that quick means the version that is just being made.
  await press('Run');
  await page.getByRole('button', { name: 'Version 2' }).waitFor();
  await page.getByRole('button', { name: 'Run again' }).waitFor();
  await press('Show changes');
  const changes = page.getByRole('table', { name: 'Changes from Version 1 to Version 2' });
  await changes.getByText('Answer in at most three sentences').waitFor();
  // Counted after the new sentence has shown, since `count` takes the table as it is at that
  // moment.
  expect(await changes.locator('tbody tr').count()).toBeLessThan(12);

  const { control } = application.cloud;
  await control.setFault('/web-grpc/2/context_engine.AgenticApps/BuildApp', {
    kind: 'refuse',
    status: 503,
    tag: 'internal_error',
  });
  await saved.waitFor();
  await page.getByPlaceholder('Prompt to modify the agent').focus();
  await say('Always name the customer');
  await page.getByText('Something went wrong').first().waitFor();
  // Cleared before Retry, which needs the build to go through. Until then the failed wish has to
  // outlast leaving the agent and coming back.
  await control.clearFaults();
  await press('Back to agents');
  await page.getByRole('button', { name: 'Edit Support questions' }).press('Enter');
  await page.getByText('Always name the customer').first().waitFor();
  await press('Retry');
  await page.getByRole('button', { name: 'Version 3' }).waitFor();

  await press('Publish');
  const dialog = page.getByRole('dialog');
  await dialog.getByLabel('Anyone at your company').press('Space');
  await dialog.getByRole('button', { name: 'Publish' }).press('Enter');
  await page.getByRole('status').filter({ hasText: 'Published version' }).waitFor();
  await press('Back to agents');
  const cards = page.getByRole('button', { name: 'Support questions', exact: true });
  await cards.first().waitFor();
  // Neither the reload during creation nor the retry may leave a second agent behind.
  expect(await cards.count()).toBe(1);

  // Whoever goes elsewhere while an agent is made stays there.
  const slowly = { kind: 'delay', milliseconds: 1000 } as const;
  // The second of delay leaves time to go back to the list before the agent exists.
  await control.setFault('contextEngineAgenticAppsCreateApp', slowly);
  await page.getByRole('button', { name: 'Create an agent that…' }).press('Enter');
  await page.getByRole('textbox', { name: 'What should your agent do?' }).focus();
  await say('Watch the antenna for me');
  await page.getByText('Building your agent…').waitFor();
  await page.evaluate(() => {
    location.hash = '#/agents';
  });
  // The address is checked only once the new card is there, because a jump to the agent would come
  // with its creation.
  await page.getByRole('button', { name: 'Antenna', exact: true }).waitFor();
  expect(page.url()).toMatch(/#\/agents$/);
});

/**
 * Playwright sends the source of this function to the page, so it can't use anything from this
 * module.
 */
function isFocused(element: Element): boolean {
  return element === document.activeElement;
}
