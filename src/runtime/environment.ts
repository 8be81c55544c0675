import type { EnvironmentContext } from './environment-context.ts';

let environmentContext: EnvironmentContext | undefined;

/** Undefined until this process has got it, early in its start. */
export function getEnvironmentContext(): EnvironmentContext | undefined {
  return environmentContext;
}

/** Called once in each process. */
export function setEnvironmentContext(context: EnvironmentContext): void {
  environmentContext = context;
}
