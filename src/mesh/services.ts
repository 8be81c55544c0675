import type { MeshPort } from './port.ts';
import type { PromiseHandle, StreamHandle } from './service-handle.ts';
import { createServices, type ProvideOptions } from './services-runtime.ts';

export { createPortPair, type MeshPort, type PortPair } from './port.ts';
export type { PromiseHandle, StreamHandle } from './service-handle.ts';
export { createServices, type ProvideOptions, type ServicesRuntime } from './services-runtime.ts';

/**
 * Every service of the system, by its name in the mesh. Each service's `contract.ts` adds its own:
 *
 *     declare module '#mesh/services.ts' {
 *       interface Services { settings: SettingsService }
 *     }
 */
// biome-ignore lint/suspicious/noEmptyInterface: the contracts fill it.
export interface Services {}

export type ServiceName = keyof Services & string;

/** The runtime of this process or worker thread. */
export const runtime = createServices<Services>();

/**
 * A handle on a service, wherever it runs and whether or not it runs yet. Each call gives a stream
 * that starts with its subscription, once for each subscriber, and stops with it.
 */
export function get<Name extends ServiceName>(name: Name): StreamHandle<Services[Name]> {
  return runtime.get(name);
}

/** The same with promises: a call starts at once and gives its first value. */
export function getp<Name extends ServiceName>(name: Name): PromiseHandle<Services[Name]> {
  return runtime.getp(name);
}

/**
 * Offers a service to every process once the services that it depends on are there. Methods are
 * own functions of plain records, called without `this`. Returns the methods for use in this
 * process, ready at once.
 */
export function provide<Name extends ServiceName>(
  name: Name,
  handler: Services[Name],
  options: ProvideOptions<Services>,
): Readonly<Services[Name]> {
  return runtime.provide(name, handler, options);
}

/**
 * Links this process with the one at the other end of the port. The link ends when the port closes
 * or with the function returned; a `Worker` doesn't close, so whoever started it ends its link.
 * `allowedServices` limits the services that may be offered through the port, not those called.
 */
export function attachPort(port: MeshPort, allowedServices?: readonly string[]): () => void {
  return runtime.attachPort(port, allowedServices);
}
