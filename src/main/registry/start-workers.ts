/*
 * Turns the surroundings into the parameters of two workers and starts them. Both exported
 * functions go through start, which adds what the workers have in common: a place in the mesh and
 * the windows of the host.
 */
import { buildSettings } from '#runtime/build-settings.ts';
import { startWorker, type WorkerOptions } from '../workers/start-worker.ts';
import { workerModules } from '../workers/worker-modules.ts';
import type { Surroundings } from './surroundings.ts';

/** Signs the user in and keeps the tokens. */
export function startSignInWorker(surroundings: Surroundings) {
  const { pathOf, tokenKey } = surroundings;
  // Only this worker gets the client's id and secret. It shares the database file and the token
  // key with the other one.
  return start('auth', surroundings, {
    importModule: workerModules.auth,
    parameters: {
      sqlitedb: pathOf('database'),
      clientId: buildSettings.oauthClientId,
      clientSecret: buildSettings.oauthClientSecret,
      oauthRedirectURL: `${buildSettings.urlScheme}://oauth-redirect`,
      tokenKey,
    },
  });
}

/** Calls the cloud for everybody. */
export function startApiWorker(surroundings: Surroundings) {
  const { pathOf, tokenKey } = surroundings;
  return start('hvk-api', surroundings, {
    importModule: workerModules['hvk-api'],
    parameters: { sqlitedb: pathOf('database'), tokenKey },
  });
}

/**
 * The name has to be a key of workerModules, and Parameters follows from the options, so a module
 * and its parameters are checked against each other.
 */
function start<Parameters>(
  name: keyof typeof workerModules,
  { host }: Surroundings,
  options: Pick<WorkerOptions<Parameters>, 'importModule' | 'parameters'>,
) {
  return startWorker(name, { ...options, joinMesh: true, openWindows: host.windows });
}
