/*
 * Runs the logout service together with its client, in one sequence of logouts that share the
 * service and the list of events. The time limit lives in the shared build settings, so it is
 * changed in place and put back when the test finishes.
 */
import { expect, onTestFinished, test } from 'vitest';
import { getp } from '#mesh/services.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { startService } from '#runtime/service-starter.ts';
import { registerLogoutCallback } from './client.ts';
import { startLogoutService } from './start-logout-service.ts';

test('each logout has its own reason, waits for clean-ups, and not for ever', async () => {
  const { logoutTimeLimitMs } = buildSettings;
  onTestFinished(() => void Object.assign(buildSettings, { logoutTimeLimitMs }));
  // Ten minutes, so that the limit can't be what ends the waits in the first part.
  Object.assign(buildSettings, { logoutTimeLimitMs: 600_000 });
  const events: string[] = [];
  const adapter = { logout: async (reason: string) => void events.push(`end ${reason}`) };
  await startService('logout', () => startLogoutService(adapter), 'nonFatal');
  const end = registerLogoutCallback('slow', async (reason) => {
    await new Promise((resolve) => setTimeout(resolve, 20));
    events.push(`slow ${reason}`);
  });
  const endFailing = registerLogoutCallback('failing', () => Promise.reject(new Error('no')));
  const service = getp('logout');

  await service.logout('auto--user_suspended');
  await service.logout('user--avatar_button');
  expect(events).toEqual([
    'slow auto--user_suspended',
    'end auto--user_suspended',
    'slow user--avatar_button',
    'end user--avatar_button',
  ]);
  // Each ends when its own clean-ups have.
  await Promise.all([1, 2].map(() => service.logout('auto--invalid_grant')));

  // The limit is read when a wait begins, so this counts from the next logout on.
  Object.assign(buildSettings, { logoutTimeLimitMs: 50 });
  registerLogoutCallback('hanging', () => new Promise(() => {}));
  end();
  endFailing();
  events.length = 0;
  await service.logout('user--again');
  expect(events).toEqual(['end user--again']);
  // The wait for this name has timed out and is gone, so completing it late must do no more than
  // log a warning.
  await service.completeService('hanging');
});
