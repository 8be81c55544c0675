/*
 * Checks that `useIsHere` follows the window's address and not the page still drawn, by changing
 * the hash by hand.
 */
import type { RefObject } from 'react';
import { createHashRouter } from 'react-router';
import { RouterProvider } from 'react-router/dom';
import { afterEach, expect, it } from 'vitest';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { useIsHere } from './use-is-here.ts';

afterEach(() => {
  location.hash = '';
});

let isHere: Readonly<RefObject<boolean>>;
function Page() {
  isHere = useIsHere();
  return null;
}

it('whoever has gone on is elsewhere before the next page is drawn', async () => {
  const router = createHashRouter([{ path: '*', Component: Page }]);
  await renderInTheme(<RouterProvider router={router} />);
  expect(isHere.current).toBe(true);
  location.hash = '#/elsewhere';
  // Read in the same tick, before the router has rendered, so the hook still holds the old
  // address.
  expect(isHere.current).toBe(false);
  await expect.poll(() => isHere.current).toBe(true);
});
