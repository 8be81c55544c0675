import { buildSettings } from '#runtime/build-settings.ts';
import type { WorkerRow } from '../start-row.ts';
import type { ApiWorkerParameters } from './worker.ts';

/** Signs the user in, keeps the tokens and calls the cloud for everybody. */
export const apiWorkerRow: WorkerRow<ApiWorkerParameters> = {
  worker: 'hvk-api',
  importModule: () => import('./worker.ts'),
  parameters: ({ pathOf, tokenKey }) => ({
    sqlitedb: pathOf('database'),
    clientId: buildSettings.oauthClientId,
    clientSecret: buildSettings.oauthClientSecret,
    oauthRedirectURL: `${buildSettings.urlScheme}://oauth-redirect`,
    tokenKey,
  }),
};
