import { buildSettings } from '#runtime/build-settings.ts';
import type { WorkerRow } from '../start-row.ts';
import type { ApiWorkerParameters } from './worker.ts';

/** Signs the user in, keeps the tokens and calls the cloud for everybody. */
export const apiWorkerRow: WorkerRow<ApiWorkerParameters> = {
  worker: 'hvk-api',
  importModule: () => import('./worker.ts'),
  parameters: ({ host, pathOf, tokenKey }) => ({
    sqlitedb: pathOf('database'),
    clientId: buildSettings.oauthClientId,
    clientSecret: buildSettings.oauthClientSecret,
    oauthRedirectURL: redirectAddress(host.app.linkAddress),
    tokenKey,
  }),
};

/** Without a display no browser opens our links: it comes back by an address of this machine, or not at all. */
function redirectAddress(linkAddress: string | undefined): string {
  const { urlScheme } = buildSettings;
  return linkAddress
    ? `${linkAddress}${urlScheme}/oauth-redirect`
    : `${urlScheme}://oauth-redirect`;
}
