import type { MeshPort } from './port.ts';
import type { PromiseHandle, StreamHandle } from './service-handle.ts';

export interface ProvideOptions<S> {
  /** Services that must be in the mesh before this one is offered; at most 10 s are waited. */
  readonly dependencies: readonly (keyof S & string)[];
}

/** What a process sees of the mesh: `S` holds the type of each service by its name. */
export interface ServicesRuntime<S> {
  get<Name extends keyof S & string>(name: Name): StreamHandle<S[Name]>;
  getp<Name extends keyof S & string>(name: Name): PromiseHandle<S[Name]>;
  provide<Name extends keyof S & string>(
    name: Name,
    handler: S[Name],
    options: ProvideOptions<S>,
  ): Readonly<S[Name]>;
  attachPort(port: MeshPort, allowedServices?: readonly string[]): () => void;
}

/** Makes a runtime of its own, alone in its mesh until a port is attached. */
export function createServices<S>(): ServicesRuntime<S> {
  const missing = () => {
    throw new Error('Not built yet');
  };
  return { get: missing, getp: missing, provide: missing, attachPort: missing };
}
