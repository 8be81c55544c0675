/*
 * Opens a page whose code the test holds back, and checks that the progress bar is there exactly
 * while the old page waits for the new one.
 */
import { createMemoryRouter, Outlet } from 'react-router';
import { RouterProvider } from 'react-router/dom';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { PageToCome } from './page-to-come.tsx';

function WindowWithPages() {
  return (
    <>
      <PageToCome />
      <Outlet />
    </>
  );
}

test('whoever waits for the code of a page sees that it is coming', async () => {
  // Navigation to '/late' stays pending until the test resolves this.
  const code = Promise.withResolvers<{ Component: () => string }>();
  const children = [
    { path: '/', Component: () => 'Stacks' },
    { path: '/late', lazy: () => code.promise },
  ];
  const router = createMemoryRouter([{ Component: WindowWithPages, children }]);
  await renderInTheme(<RouterProvider router={router} />);
  const sign = page.getByRole('progressbar', { name: 'Loading...' });
  await expect.element(page.getByText('Stacks')).toBeVisible();
  await expect.element(sign).not.toBeInTheDocument();
  // Not awaited: the promise settles only when the navigation is over, which needs the code
  // resolved below, so waiting here would block the test.
  void router.navigate('/late');
  await expect.element(sign).toBeVisible();
  code.resolve({ Component: () => 'A stack' });
  await expect.element(page.getByText('A stack')).toBeVisible();
  await expect.element(sign).not.toBeInTheDocument();
});
