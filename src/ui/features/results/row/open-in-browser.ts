import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';

const log = tagged('results');

/** Opens a web address in the user's own browser. */
export async function openInBrowser(url: string): Promise<void> {
  try {
    await getp('platform-actions').openURL(url);
  } catch (error) {
    log.warnRemoteNoPii('A link could not be opened', error);
  }
}
