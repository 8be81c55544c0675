/*
 * Renders what the two hooks give and follows it while a Subject plays the states of the sign-in.
 * The steps build on each other, because the status is kept in the page's default store.
 */
import { Subject } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { render } from 'vitest-browser-react';
import { startTestProcess } from '#runtime/test-process.ts';
import type { AuthState } from '#services/vesk-auth/contract.ts';
import { initAuthStatus, useAuthStatus, useIsSignedIn } from './auth-status.ts';

function Status() {
  return <p>{`${useAuthStatus()}, signed in: ${useIsSignedIn()}`}</p>;
}

test('a page follows the sign-in', async () => {
  using main = startTestProcess();
  const states$ = new Subject<AuthState>();
  const listen = vi.fn(() => states$);
  const checkAndRefreshAccessToken = vi.fn(async () => true);
  const notifyLogout = vi.fn(async () => {});
  main.provide('vesk-auth', {
    // The user signs in while the page is asking for them.
    async getCurrentAccount() {
      // A Subject keeps nothing for later subscribers, so this state is seen only if listening
      // began before the account was asked for. The undefined returned next must not turn
      // 'complete' into 'none'.
      states$.next({ status: 'complete' });
      return undefined;
    },
    checkAndRefreshAccessToken,
    listen,
  });
  main.provide('kqz-bridge', { notifyLogout });

  const screen = await render(<Status />);
  const expectStatus = (text: string) => expect.element(screen.getByText(text)).toBeVisible();
  await expectStatus('initializing, signed in: undefined');
  // The second call returns at once, as the first sets its flag before it awaits anything. Hence
  // one `listen` and one refresh.
  await Promise.all([initAuthStatus(), initAuthStatus()]);
  await expectStatus('complete, signed in: true');
  await expect.poll(() => listen.mock.calls.length).toBe(1);
  expect(checkAndRefreshAccessToken).toHaveBeenCalledOnce();

  states$.next({ status: 'none' });
  await expectStatus('none, signed in: false');
  await expect.poll(() => notifyLogout.mock.calls.length).toBe(1);
  states$.next({ status: 'in-progress' });
  // 'in-progress' leaves the answer as it was: false, from the 'none' before.
  await expectStatus('in-progress, signed in: false');
  states$.next({ status: 'complete' });
  await expectStatus('complete, signed in: true');
});
