import type { Subscription } from 'rxjs';
import type { HostApp } from '#host/host.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { handleDeepLink } from './handle-deep-link.ts';

const logger = tagged('deep-links');

/**
 * Makes this application the one that opens links of its scheme, and follows them.
 *
 * @param startIsOver Desktops are told only then: some take a hundred short programs for it.
 */
export function registerDeepLinkHandlers(
  app: Pick<HostApp, 'openUrl$' | 'setAsDefaultProtocolClient'>,
  startIsOver: Promise<void>,
): Subscription {
  startIsOver
    .then(() => app.setAsDefaultProtocolClient())
    .then((isAccepted) => {
      if (!isAccepted) logger.warnRemoteNoPii('The system opens our links with another program');
    })
    .catch((error: unknown) => {
      logger.warnRemoteNoPii('The system was not told of our links', error);
    });
  return app.openUrl$.subscribe((event) => {
    event.preventDefault();
    handleDeepLink(event.url).catch((error: unknown) => {
      logger.errorRemoteNoPii('A link could not be followed', error);
    });
  });
}
