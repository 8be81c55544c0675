import { runtime, type ServiceName } from '#mesh/services.ts';

/** Whether a call would be answered. A call of a service that isn't there waits for it for 30 s. */
export function isOffered(service: ServiceName): boolean {
  return runtime.discoveryInstance.has(service);
}
