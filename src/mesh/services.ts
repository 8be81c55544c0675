import './speech-errors.ts';
import type { MeshPort } from './port.ts';
import type { ServiceFilter } from './router.ts';
import type { PromiseHandle, StreamHandle } from './service-handle.ts';
import { createServices, type ProvideOptions } from './services-runtime.ts';

export type { EmitterPort, EventTargetPort, MeshPort } from './port.ts';
export { createPortPair } from './port-pair.ts';
export { type ServiceFilter, WILDCARD_FILTER } from './router.ts';
export type { PromiseHandle, StreamHandle } from './service-handle.ts';
export {
  createServices,
  DiscoveryServicesRuntime,
  type ProvideOptions,
} from './services-runtime.ts';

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
 * that starts with its subscription, once for each subscriber, and stops with it. When the process
 * behind it leaves, the stream fails with a `ConnectionLostError`; the next call finds the service
 * again as soon as it is back, and waits up to 30 s for it.
 */
export function get<Name extends ServiceName>(name: Name): StreamHandle<Services[Name]> {
  return runtime.get(name);
}

/** Like `get` with promises: a call starts at once and gives its first value. */
export function getp<Name extends ServiceName>(name: Name): PromiseHandle<Services[Name]> {
  return runtime.getp(name);
}

/**
 * Offers a service to every process, as soon as those are there that it depends on. Methods are own
 * functions of plain records, called without `this`. Returns them for use in this process.
 */
export function provide<Name extends ServiceName>(
  name: Name,
  handler: Services[Name],
  options: ProvideOptions<Services>,
): Readonly<Services[Name]> {
  return runtime.provide(name, handler, options);
}

/**
 * Links this process with the one at the other end of the port. The link ends when the port tells
 * that it has closed, or with the returned function. A `Worker` doesn't tell, so whoever started it
 * has to end its link.
 * `filter` limits the services that may be offered through the port, not those that are called.
 */
export function attachPort(port: MeshPort, filter?: ServiceFilter): () => void {
  return runtime.attachPort(port, filter);
}
