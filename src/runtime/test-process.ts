import {
  attachPort,
  createPortPair,
  createServices,
  type PromiseHandle,
  type ProvideOptions,
  type ServiceName,
  type Services,
  type StreamHandle,
} from '#mesh/services.ts';

/** A second process of the mesh, for tests. Calls to and from it are copied as between real ones. */
export interface TestProcess extends Disposable {
  get<Name extends ServiceName>(name: Name): StreamHandle<Services[Name]>;
  getp<Name extends ServiceName>(name: Name): PromiseHandle<Services[Name]>;
  /** Offers what the code under test calls. A part of the methods will do. */
  provide<Name extends ServiceName>(
    name: Name,
    handler: Partial<Services[Name]>,
    options?: ProvideOptions<Services>,
  ): void;
  /** Leaves the mesh, as a process that has ended. */
  stop(): void;
}

/**
 * Starts one that is linked to the test's own process. That one offers the services under test with
 * `provide` or calls them with `get`, as always.
 */
export function startTestProcess(): TestProcess {
  const services = createServices<Services>();
  const [here, there] = createPortPair();
  const unlink = attachPort(here);
  services.attachPort(there);
  const stop = () => {
    unlink();
    services.discoveryInstance.shutdown();
  };
  return {
    get: (name) => services.get(name),
    getp: (name) => services.getp(name),
    provide(name, handler, options = { dependencies: [] }) {
      services.registerServiceStarted(name);
      services.provide(name, handler as Services[typeof name], options);
    },
    stop,
    [Symbol.dispose]: stop,
  };
}
