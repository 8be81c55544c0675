import { registerSessionCallbacks } from '#analytics/sessions/session-callbacks.ts';
import { sessionManagers } from '#analytics/sessions/session-managers.ts';
import { getIsLauncher } from '#runtime/environment.ts';
import { startService } from '#runtime/service-starter.ts';
import { startBackgroundLoggingService } from './background-logging-service.ts';
import { startDevtoolsService } from './devtools-service.ts';
import { startProductLoggingService } from './product-logging-service.ts';
import { getQepConfig } from './qep-config.ts';

/** Starts what this page offers to the others. Nobody has to wait for it, and it never fails. */
export async function startPageServices(): Promise<void> {
  registerSessionCallbacks(sessionManagers);
  // The menu's calls go to the page that came last, and the launcher doesn't show what they switch.
  if (!getIsLauncher()) await startService('pelloc-devtools', startDevtoolsService, 'logOnly');
  // The service waits for the id of the installation.
  const startProductLogging = async () => startProductLoggingService(await getQepConfig());
  await startService('product-logging', startProductLogging, 'logOnly');
  await startService('pelloc-background-logging', startBackgroundLoggingService, 'logOnly');
}
