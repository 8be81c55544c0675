/*
 * Checks, with a simulated onboarding service, that a second visit doesn't note the first use
 * again.
 */
import { expect, test, vi } from 'vitest';
import { startTestProcess } from '#runtime/test-process.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { useFirstUse } from './use-first-use.ts';

/**
 * Shared by both mocks: marking turns it false, as a stored timestamp would.
 */
let isNew = true;
const isUsersFirstLogin = vi.fn(async () => isNew);
const markVeskUserFirstUseTimestamp = vi.fn(async () => {
  isNew = false;
});
startTestProcess().provide('onboarding', { isUsersFirstLogin, markVeskUserFirstUseTimestamp });

function Page() {
  useFirstUse();
  return null;
}

test('the first use is noted once', async () => {
  const { unmount } = await renderInTheme(<Page />);
  await vi.waitFor(() => expect(isNew).toBe(false));
  await unmount();
  await renderInTheme(<Page />);
  // The second check must have happened before the count of marks means anything.
  await vi.waitFor(() => expect(isUsersFirstLogin).toHaveBeenCalledTimes(2));
  expect(markVeskUserFirstUseTimestamp).toHaveBeenCalledOnce();
});
