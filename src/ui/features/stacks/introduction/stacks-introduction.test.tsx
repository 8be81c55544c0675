/*
 * Checks when the introduction of stacks appears, what closing it does and when it holds back.
 * `openPage` provides an onboarding service whose answer each test chooses, and renders two routes
 * in a memory router, so that tests can move between pages without a real address.
 */
import { createMemoryRouter, RouterProvider } from 'react-router';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { startTestProcess } from '#runtime/test-process.ts';
import type { StacksOnboardingState } from '#services/onboarding/contract.ts';
import { AppThemeProvider } from '#ui/design/theme/app-theme-provider.tsx';
import { StacksIntroduction } from './stacks-introduction.tsx';
import { readStacksOnboarding } from './stacks-onboarding.ts';

/** The page of a new stack, where the user can type at once, and that of all stacks. */
async function openPage(
  read: () => Promise<Partial<StacksOnboardingState>>,
  address = '/stacks/new',
) {
  const main = startTestProcess();
  const noted = vi.fn(async () => {});
  main.provide('onboarding', {
    getStacksOnboardingState: read,
    setStacksOnboardingState: noted,
  });
  const closed = vi.fn();
  const router = createMemoryRouter(
    [
      {
        path: '/stacks/new',
        element: (
          <>
            <input aria-label="Name" ref={(field) => field?.focus()} />
            <StacksIntroduction onClosed={closed} />
          </>
        ),
      },
      { path: '/stacks', element: <StacksIntroduction /> },
    ],
    { initialEntries: [address] },
  );
  await render(
    <AppThemeProvider>
      <RouterProvider router={router} />
    </AppThemeProvider>,
  );
  // Lets `using` stop the test process when a test's scope ends, also when an expectation has
  // failed.
  return { noted, closed, router, [Symbol.dispose]: () => main.stop() };
}

const title = page.getByRole('heading', { name: 'Meet Stacks' });

test('stacks are introduced once, and leaving it goes on where the user was', async () => {
  let state: Partial<StacksOnboardingState> = {};
  using shown = await openPage(async () => state);
  // Stores what is written where the service reads it, so a later read would see the introduction
  // as seen.
  shown.noted.mockImplementation(async (...[next]: unknown[]) => {
    state = next as StacksOnboardingState;
  });
  await expect.element(title).toBeVisible();
  // Somebody who quits now has seen it.
  await vi.waitFor(() => expect(state).toMatchObject({ seenNuxModal: true, addedItem: false }));
  await userEvent.keyboard('{Escape}');
  await expect.element(title).not.toBeInTheDocument();
  expect(shown.closed).toHaveBeenCalledOnce();
  await expect.element(page.getByRole('textbox', { name: 'Name' })).toHaveFocus();
});

test('"Explore" leads to all stacks, without beginning one', async () => {
  using shown = await openPage(async () => ({}));
  await page.getByRole('button', { name: 'Explore Stacks' }).click();
  await vi.waitFor(() => expect(shown.router.state.location.pathname).toBe('/stacks'));
  // `onClosed` stands for beginning on this page, which leaving for all stacks is not.
  expect(shown.closed).not.toHaveBeenCalled();
});

test('whoever has begun to use the page isn’t interrupted, but learns of stacks on the next one', async () => {
  const answer = Promise.withResolvers<Partial<StacksOnboardingState>>();
  using shown = await openPage(() => answer.promise, '/stacks');
  // The key is pressed while the answer is still pending: this order is what counts as having
  // begun to use the page.
  await userEvent.keyboard('{ArrowDown}');
  answer.resolve({});
  // Answered after that of the page.
  await readStacksOnboarding();
  // Gives the page a frame to show something, or the check that nothing was noted could pass too
  // early.
  await new Promise(requestAnimationFrame);
  expect(shown.noted).not.toHaveBeenCalled();
  await shown.router.navigate('/stacks/new');
  await expect.element(title).toBeVisible();
});
