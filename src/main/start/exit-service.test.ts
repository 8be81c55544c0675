import { expect, test, vi } from 'vitest';
import { getp } from '#mesh/services.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { collectTelemetry } from '#runtime/test-telemetry.ts';
import { provideExitService } from './exit-service.ts';

test('a restart follows no link again and shows the main window', async () => {
  collectTelemetry();
  const relaunch = vi.fn();
  const link = `${buildSettings.urlScheme}://oauth-redirect?code=1`;
  const options = ['--launcher', link, '--discovery-profiler'];
  provideExitService({ arguments: options, quit: () => {}, relaunch });
  await getp('pelloc-exit').restart();
  expect(relaunch).toHaveBeenCalledExactlyOnceWith({ arguments: ['--discovery-profiler'] });
});
