import { provide } from '#mesh/services.ts';
import { setEnvironmentContext } from '#runtime/environment.ts';
import type { EnvironmentContext } from '#runtime/environment-context.ts';
import type { EnvironmentContextService } from './contract.ts';

/** From here on the main process knows its environment, and pages can ask for it. */
export function provideEnvironmentContextService(
  context: EnvironmentContext,
): Readonly<EnvironmentContextService> {
  setEnvironmentContext(context);
  return provide(
    'environment-context',
    { getEnvironmentContext: () => context },
    { dependencies: [] },
  );
}
