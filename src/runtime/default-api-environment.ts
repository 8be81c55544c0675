import { getEnvironmentContext, isDevelopmentRun } from './environment.ts';

/** The back end that this build uses unless somebody chooses another. */
export function defaultApiEnvironment(): 'prod' | 'stage' {
  const isStaging = getEnvironmentContext()?.buildChannel === 'staging';
  return isStaging || isDevelopmentRun() ? 'stage' : 'prod';
}
