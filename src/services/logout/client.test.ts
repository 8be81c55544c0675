/*
 * Checks the client side of a logout against a service played by a test process: reasons go out
 * through a Subject, and the names reported back are collected.
 */
import { Subject } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { startTestProcess } from '#runtime/test-process.ts';
import { registerLogoutCallback } from './client.ts';
import type { LogoutReason } from './contract.ts';

test('a service hears of every logout and is done even when its clean-up fails', async () => {
  using main = startTestProcess();
  const reasons$ = new Subject<LogoutReason>();
  const completed: string[] = [];
  main.provide('logout', {
    registerService: () => reasons$,
    completeService: (name) => void completed.push(name),
  });
  const reasons: LogoutReason[] = [];
  const unregister = registerLogoutCallback('people', (reason) => {
    reasons.push(reason);
    // Only the first call throws. The second reason still has to arrive, so the failure must not
    // end the stream.
    if (reasons.length === 1) throw new Error('disk full');
  });

  const timeout = 10_000;
  // A Subject replays nothing: a reason sent before the subscription has arrived would be lost.
  await vi.waitFor(() => expect(reasons$.observed).toBe(true), { timeout });
  reasons$.next('auto--user_suspended');
  reasons$.next('user--avatar_button');
  await vi.waitFor(() => expect(completed).toEqual(['people', 'people']), { timeout });
  expect(reasons).toEqual(['auto--user_suspended', 'user--avatar_button']);
  unregister();
  await vi.waitFor(() => expect(reasons$.observed).toBe(false), { timeout });
});
