import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';

const log = tagged('external-url');

/** Opens a page in the user's own browser. */
export function openExternalUrl(url: string): void {
  getp('platform-actions')
    .openURL(url)
    .catch((error: unknown) => log.errorRemoteNoPii('A page could not be opened', error));
}
