import { type BrowserClient, getClient } from '@sentry/browser';
import { cloudHosts } from '#api/cloud-hosts.ts';
import { isEmbeddedDesktopExperience } from '#runtime/environment.ts';
import { tagged } from '#runtime/logging/logger.ts';

const log = tagged('sessionRecording');

/** Records some visits, without texts and pictures, so that the makers see what led to a failure. */
export async function setUpSessionRecording(forceFullSampling: boolean): Promise<void> {
  const client = getClient<BrowserClient>();
  if (!client?.addIntegration) {
    log.warnRemoteNoPii('The crash client takes no integrations');
    return;
  }
  const options = client.getOptions();
  if (options) {
    const rate = isEmbeddedDesktopExperience() ? 0.001 : 0.01;
    options.replaysSessionSampleRate = forceFullSampling ? 1 : rate;
    options.replaysOnErrorSampleRate ??= 1;
  } else {
    log.warnRemoteNoPii('The crash client tells no options');
  }
  if (client.getIntegrationByName('Replay')) {
    log.warnRemoteNoPii('Sessions are recorded already');
    return;
  }
  try {
    const { replayIntegration } = await import('./session-recorder.ts');
    client.addIntegration(
      replayIntegration({
        maskAllText: true,
        // All that may hold a title.
        maskAttributes: ['title', 'placeholder', 'alt', 'label', 'aria-label', 'aria-description'],
        // Addresses are taken out on the way, which needs what can be read.
        useCompression: false,
        blockAllMedia: true,
        networkDetailAllowUrls: [`${cloudHosts().api}/2/qep_event_logging/log_events`],
        networkCaptureBodies: true,
        networkResponseHeaders: ['X-Havlund-Request-Id'],
      }),
    );
  } catch (error) {
    log.errorRemoteNoPii('Sessions are not recorded', error);
  }
}
