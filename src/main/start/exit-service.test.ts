/*
 * Asks the exit service for a restart twice at once and notes the order of its steps. The service
 * keeps the restart for the life of the module, so another test here would get this same one.
 */
import { expect, test, vi } from 'vitest';
import { getp } from '#mesh/services.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { collectTelemetry } from '#runtime/test-telemetry.ts';
import { FakeHost } from '../windows/testing/fake-host.ts';
import { provideExitService } from './exit-service.ts';

test('a restart closes the windows, follows no link again and shows the main window', async () => {
  collectTelemetry();
  using others = startTestProcess();
  const steps: string[] = [];
  const keepPicture = async () => void steps.push('picture');
  const destroy = async () => void steps.push('windows go');
  others.provide('pelloc-window', { destroy });
  const set = async (...setting: unknown[]) => void steps.push(setting.join(' '));
  // The 0 says that no update wants the next start hidden, so forceOpenAppOnNextStartup is set.
  others.provide('settings', { get: async () => 0 as never, set });
  const fake = new FakeHost();
  // Without a visible window the restart would leave that setting alone.
  await (await fake.host.windows.create({})).show();
  const relaunch = vi.fn();
  const link = `${buildSettings.urlScheme}://oauth-redirect?code=1`;
  // The launcher and the link were meant for one start and are dropped; the third argument is
  // passed on.
  const options = ['--launcher', link, '--discovery-profiler'];
  const app = { arguments: options, quit: () => {}, keepPicture, relaunch };
  provideExitService({ app, windows: fake.host.windows });
  await Promise.all([1, 2].map(() => getp('pelloc-exit').restart()));
  expect(steps).toEqual(['forceOpenAppOnNextStartup 1', 'picture', 'windows go']);
  expect(relaunch).toHaveBeenCalledExactlyOnceWith({ arguments: ['--discovery-profiler'] });
});
