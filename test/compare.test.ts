/*
 * Sends one question to two models at once, reloads the page while they answer, then chooses the
 * second answer and goes on from it. The two regions "Response 1" and "Response 2" are followed
 * throughout: both must finish after the reload, and the first must go once the second is
 * preferred. The counts at the end show that nothing was asked twice on the way.
 */
import { expect, test } from 'vitest';
import { startSignedIn } from './signed-in-application.ts';

const patience = { timeout: 180_000 };

test('compare two models, reload meanwhile, go on from the second', async () => {
  await using application = await startSignedIn();
  const page = await application.page('main');
  await page.getByTestId('NavTab-chat').click(patience);
  await page.getByRole('button', { name: 'Compare two responses' }).click(patience);
  await page.getByRole('menuitemradio', { name: 'Model' }).click(patience);
  await page.getByRole('menuitem', { name: 'Right model' }).click(patience);
  await page.getByRole('menuitemradio', { name: 'Tide Small' }).click(patience);
  await page.keyboard.press('Escape');
  await page.keyboard.press('Escape');

  const field = page.getByLabel('Message to Vesk');
  await field.fill('Write a report of 1200 words about the harbor');
  await page.keyboard.press('Enter');
  const first = page.getByRole('region', { name: 'Response 1' });
  const second = page.getByRole('region', { name: 'Response 2' });
  // The second heading, counted from zero: the reload has to fall into an answer that has already
  // begun.
  await first.getByRole('heading', { level: 2 }).nth(1).waitFor(patience);
  await page.evaluate(() => {
    Object.assign(globalThis, { isOldPage: true });
    location.reload();
  });
  await page.waitForFunction(() => !('isOldPage' in globalThis), undefined, patience);
  // Both are awaited before anything is measured, since the length of an unfinished answer says
  // nothing.
  for (const response of [first, second]) {
    await response.getByRole('button', { name: 'Copy answer' }).waitFor(patience);
  }
  const lengths = await page
    .getByRole('region', { name: /^Response/ })
    .getByRole('article')
    .evaluateAll((answers) => answers.map((it) => it.textContent?.length ?? 0));
  // The regions come in page order, so the second number belongs to the right model, whose answer
  // must be the shorter one. If there is no first answer the limit is 0, and no length is below
  // that.
  expect(lengths[1]).toBeLessThan(lengths[0] ?? 0);
  await second.getByRole('button', { name: 'I prefer this response' }).click(patience);
  await page.getByRole('dialog', { name: 'What made this response better?' }).waitFor(patience);
  await page.keyboard.press('Escape');

  // The keyboard is back in the field, and nothing else was ever said.
  await first.waitFor({ state: 'detached', ...patience });
  // Typed without a click into the field, so it arrives only if closing the dialog has given the
  // focus back.
  await page.keyboard.type('And who leads Atlas pricing?');
  await page.keyboard.press('Enter');
  await second.getByRole('button', { name: 'Copy answer' }).waitFor(patience);
  const said = page.getByRole('article', { name: 'Vesk said:' });
  // The question to both models counts once, and the one typed after the choice makes two.
  expect(await page.getByLabel('You said:').count()).toBe(2);
  expect(await said.count()).toBe(3);
});
