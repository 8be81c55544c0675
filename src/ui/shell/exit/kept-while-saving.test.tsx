/*
 * Signs out with one change that can't be saved, cancels at the question, and finds the typed text
 * still in its field.
 */
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { startTestProcess } from '#runtime/test-process.ts';
import { ModalHost } from '#ui/design/modal/modal-host.tsx';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { exitApp } from './exit-clients.ts';
import { KeptWhileSaving } from './kept-while-saving.tsx';

test('whoever stays because something could not be saved finds the page as it was', async () => {
  const main = startTestProcess();
  const exit = vi.fn(async () => {});
  main.provide('setting-actions', { exit });
  // Held open by hand, so that the splash page stays long enough to be seen.
  const sending = Promise.withResolvers<number>();
  main.provide('stacks', { sendUnsent: () => sending.promise });
  for (const name of ['compose', 'conversation', 'comments2', 'stack-refused-texts'] as const)
    main.provide(name, { sendUnsent: async () => 0 });
  await renderInTheme(
    <>
      <KeptWhileSaving>
        <input aria-label="Question" />
      </KeptWhileSaving>
      <ModalHost />
    </>,
  );
  const field = page.getByRole('textbox', { name: 'Question' });
  await field.fill('Which budget');
  // Not awaited yet: it settles only after the question below is answered.
  const leaving = exitApp('logout', 'user--avatar_button');
  await expect.element(page.getByTestId('splash-page')).toBeVisible();
  // One unsent change makes the total 1, and anything above 0 brings up the question instead of
  // the exit.
  sending.resolve(1);
  await page.getByRole('button', { name: 'Cancel' }).click();
  await leaving;
  await expect.element(field).toHaveValue('Which budget');
  expect(exit).not.toHaveBeenCalled();
});
