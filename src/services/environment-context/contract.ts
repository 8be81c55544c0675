import type { EnvironmentContext } from '#runtime/environment-context.ts';

/** What every process knows about this run. Pages fetch it once at their start. */
export interface EnvironmentContextService {
  getEnvironmentContext(): EnvironmentContext;
}

declare module '#mesh/services.ts' {
  interface Services {
    'environment-context': EnvironmentContextService;
  }
}
