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

/** Clouds elsewhere may know the application by its link alone. */
function redirectAddress(linkAddress: string | undefined): string {
  const { urlScheme, cloudOrigin } = buildSettings;
  const isCloudHere = URL.parse(cloudOrigin)?.hostname === '127.0.0.1';
  return linkAddress && isCloudHere
    ? `${linkAddress}${urlScheme}/oauth-redirect`
    : `${urlScheme}://oauth-redirect`;
}
