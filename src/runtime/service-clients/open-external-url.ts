import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';

const log = tagged('external-url');

/** Opens a page in the user's own browser. */
export function openExternalUrl(url: string): void {
  openExternalUrlOrFail(url).catch((error: unknown) =>
    log.errorRemoteNoPii('A page could not be opened', error),
  );
}

/** The same for callers that tell the user when it can't be opened. Resolves once the browser has it. */
export async function openExternalUrlOrFail(url: string): Promise<void> {
  await getp('platform-actions').openURL(url);
}
