/*
 * Drives the sign-in hooks through a fake `vesk-auth` service: the test pushes states into a
 * subject and reads what the probe component prints, from the unanswered start to a logout.
 */
import { Subject } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { render } from 'vitest-browser-react';
import { startTestProcess } from '#runtime/test-process.ts';
import type { SignInState } from '#services/vesk-auth/contract.ts';
import { useAuthStatus, useCurrentAccountName, useIsSignedIn } from './sign-in.ts';

function Status() {
  const name = useCurrentAccountName() || 'nobody';
  return <p>{`${useAuthStatus()}, signed in: ${useIsSignedIn()}, ${name}`}</p>;
}

test('a page follows who is signed in', async () => {
  using main = startTestProcess();
  const states$ = new Subject<SignInState>();
  const notifyLogout = vi.fn(async () => {});
  main.provide('vesk-auth', { listenForSignIn: () => states$ });
  main.provide('kqz-bridge', { notifyLogout });

  const screen = await render(<Status />);
  const expectStatus = (text: string) => expect.element(screen.getByText(text)).toBeVisible();
  await expectStatus('initializing, signed in: undefined, nobody');
  // A plain Subject replays nothing, so a state sent before the page subscribes would be lost.
  await expect.poll(() => states$.observed).toBe(true);
  const account = { account_id: '1', name: { given_name: 'Augusta', familiar_name: 'Ada' } };
  states$.next({ status: 'complete', isSignedIn: true, account });
  // The family name wins over the given name.
  await expectStatus('complete, signed in: true, Ada');

  states$.next({ status: 'none', isSignedIn: false });
  await expectStatus('none, signed in: false, nobody');
  // Only 'none' notifies; the 'complete' before it did not, hence exactly one call.
  await expect.poll(() => notifyLogout.mock.calls.length).toBe(1);
});
