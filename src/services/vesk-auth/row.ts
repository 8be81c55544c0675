/*
 * Describes the auth worker to whatever starts it: its name, its module, which is loaded only when
 * `importModule` is called, and parameters from the build settings and the caller.
 */
import { buildSettings } from '#runtime/build-settings.ts';
import type { WorkerRow } from '../start-row.ts';
import type { AuthWorkerParameters } from './worker.ts';

/** Signs the user in and keeps the tokens. */
export const authWorkerRow: WorkerRow<AuthWorkerParameters> = {
  worker: 'auth',
  importModule: () => import('./worker.ts'),
  parameters: ({ pathOf, tokenKey }) => ({
    sqlitedb: pathOf('database'),
    clientId: buildSettings.oauthClientId,
    clientSecret: buildSettings.oauthClientSecret,
    oauthRedirectURL: `${buildSettings.urlScheme}://oauth-redirect`,
    tokenKey,
  }),
};
