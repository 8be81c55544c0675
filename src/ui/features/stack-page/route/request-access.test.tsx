/*
 * Renders the request page beside a modal host, with services that report one unsent text, and
 * checks that switching accounts asks for confirmation before signing out.
 */
import { NEVER } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { startTestProcess } from '#runtime/test-process.ts';
import { ModalHost } from '#ui/design/modal/modal-host.tsx';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { StackRequestAccess } from './request-access.tsx';

test('whoever goes to another account is told of what the cloud hasn’t got yet', async () => {
  const main = startTestProcess();
  const exit = vi.fn(async () => {});
  main.provide('setting-actions', { exit });
  main.provide('vesk-auth', { listenForSignIn: () => NEVER });
  // These have nothing left to send. The one text comes from the refused ones below, so that
  // source alone must be enough to bring up the question.
  for (const name of ['compose', 'conversation', 'stacks', 'comments2'] as const)
    main.provide(name, { sendUnsent: async () => 0 });
  main.provide('stack-refused-texts', { sendUnsent: async () => 1 });
  await renderInTheme(
    <>
      <StackRequestAccess shareId="theirs" />
      <ModalHost />
    </>,
  );
  await page.getByRole('button', { name: 'Sign in to a different account' }).click();
  const leave = page.getByRole('button', { name: 'Sign out anyway' });
  await expect.element(leave).toBeVisible();
  // The first press may only ask. Without this check, a sign-out that ran behind the dialog would
  // go unnoticed.
  expect(exit).not.toHaveBeenCalled();
  await leave.click();
  await expect.poll(() => exit.mock.calls).toEqual([['logout', 'user--switch_account']]);
});
