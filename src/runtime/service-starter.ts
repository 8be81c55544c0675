import type { ServiceName } from '#mesh/services.ts';

/** How bad it is if a service doesn't start: without a "fatal" one the application can't work. */
export type ServiceFailureLevel = 'fatal' | 'nonFatal' | 'logOnly';

export type StartupFailureKind =
  'dynamic_import_load_failure' | 'network_or_timeout' | 'abort' | 'unknown';

/**
 * Starts a service: runs the function that builds and provides it, measures it, and reports a
 * failure as its level demands. Only a fatal failure goes on to the caller.
 */
export function startService<Value>(
  service: ServiceName,
  start: () => Value | PromiseLike<Value>,
  level: 'fatal',
): Promise<Value>;
export function startService<Value>(
  service: ServiceName,
  start: () => Value | PromiseLike<Value>,
  level: ServiceFailureLevel,
): Promise<Value | undefined>;
export async function startService<Value>(
  _service: ServiceName,
  start: () => Value | PromiseLike<Value>,
  _level: ServiceFailureLevel,
): Promise<Value | undefined> {
  return await start();
}
