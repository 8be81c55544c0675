import {
  AsyncSubject,
  defer,
  firstValueFrom,
  from,
  isObservable,
  type Observable,
  of,
  switchMap,
  throwError,
  timeout,
} from 'rxjs';
import {
  CallChannel,
  encodeRequestArgs,
  restoreUndefinedArgs,
  send,
  unsendableArguments,
} from './calls.ts';
import type { Connection } from './connections.ts';
import { DiscoveryInstance } from './node.ts';
import type { MeshPort } from './port.ts';
import type { ServiceFilter } from './router.ts';
import { isSerializable } from './serializable.ts';
import { createHandle, type PromiseHandle, type StreamHandle } from './service-handle.ts';
import {
  type ApiCallContext,
  type ApiCallPhase,
  type ErrorReporterHook,
  type ServiceRuntimeHooks,
  watchStream,
} from './service-hooks.ts';
import { WrappedTesselService } from './wrapped-service.ts';

/** Milliseconds after which it is reported that a service still lacks what it depends on. */
const DEPENDENCY_TIMEOUT_MS = 10_000;

export interface ProvideOptions<S> {
  /** Services that have to be there before this one is offered. */
  readonly dependencies: readonly (keyof S & string)[];
}

/** One process's connection to a service elsewhere, shared by all its calls. */
interface SharedConnection {
  readonly channel$: AsyncSubject<CallChannel>;
  channel?: CallChannel;
  hasFailed?: boolean;
}

/**
 * What a process sees of the mesh: it offers services and calls those of others. `S` holds the type
 * of each service by its name.
 */
export class DiscoveryServicesRuntime<S> {
  readonly discoveryInstance: DiscoveryInstance;
  private readonly startedServices = new Set<string>();
  private readonly localHandlers = new Map<string, WrappedTesselService<unknown>>();
  private readonly connectionCache = new Map<string, SharedConnection>();
  private hooks: ServiceRuntimeHooks;

  constructor(discoveryInstance: DiscoveryInstance, hooks: ServiceRuntimeHooks = {}) {
    this.discoveryInstance = discoveryInstance;
    this.hooks = hooks;
    // Whenever somebody leaves, later calls go to the present owners of their services.
    discoveryInstance.onNodeRemoved(() => {
      for (const [service, { channel, hasFailed }] of this.connectionCache) {
        const isOutdated = channel && channel.peer !== discoveryInstance.sowner(service);
        if (isOutdated || hasFailed) this.connectionCache.delete(service);
      }
    });
  }

  get<Name extends keyof S & string>(service: Name): StreamHandle<S[Name]> {
    return createHandle((path, args) => this.consumer(service, path, args));
  }

  getp<Name extends keyof S & string>(service: Name): PromiseHandle<S[Name]> {
    return createHandle((path, args) => {
      try {
        return firstValueFrom(this.consumer(service, path, args));
      } catch (error) {
        return Promise.reject(error);
      }
    });
  }

  /** Records that a service is being started with its failure level and metrics. */
  registerServiceStarted(service: string): void {
    this.startedServices.add(service);
  }

  provide<Name extends keyof S & string>(
    service: Name,
    handler: S[Name],
    { dependencies }: ProvideOptions<S>,
  ): Readonly<S[Name]> {
    if (!this.startedServices.has(service)) {
      const message = `Service ${service} was not initialized through startService(). All services MUST use startService() for proper initialization, error handling, and metrics.`;
      this.hooks.errorHooks?.logOnlyErrorReporterHook?.(new Error(message), message);
    }
    const wrapper = new WrappedTesselService(service, handler, () => this.hooks);
    this.offer(wrapper, dependencies);
    return wrapper.callables;
  }

  setServiceRuntimeHooks(hooks: ServiceRuntimeHooks): void {
    this.hooks = hooks;
  }

  getServiceRuntimeHooks(): ServiceRuntimeHooks {
    return this.hooks;
  }

  attachErrorReporters(
    fatal: ErrorReporterHook,
    nonFatal: ErrorReporterHook,
    logOnly: ErrorReporterHook,
  ): void {
    this.hooks = {
      ...this.hooks,
      errorHooks: {
        fatalErrorReporterHook: fatal,
        nonFatalErrorReporterHook: nonFatal,
        logOnlyErrorReporterHook: logOnly,
      },
    };
  }

  /** Links this process with the one at the other end. Returns what ends the link. */
  attachPort(port: MeshPort, filter?: ServiceFilter): () => void {
    this.discoveryInstance.listen(port, filter);
    return () => this.discoveryInstance.unlisten(port);
  }

  /** Fails with the first service that doesn't appear in time. */
  async waitForDependencies(services: readonly string[]): Promise<void> {
    await Promise.all(
      services.map((service) =>
        firstValueFrom(
          this.discoveryInstance.wait(service).pipe(
            timeout({
              first: DEPENDENCY_TIMEOUT_MS,
              with: () => throwError(() => new Error(`Failed to find dependency: ${service}`)),
            }),
          ),
        ),
      ),
    );
  }

  private async offer(
    wrapper: WrappedTesselService<unknown>,
    dependencies: readonly string[],
  ): Promise<void> {
    const { serviceId } = wrapper;
    try {
      // Without dependencies the service is there for the very next call.
      if (dependencies.length > 0) {
        await this.waitForDependencies(dependencies).catch((error: unknown) => {
          this.reportFailedOffer(serviceId, error);
          // What only started slowly, or crashed and came back, may not cost us the service for good.
          const arrivals = dependencies.map((name) => this.discoveryInstance.wait(name));
          return Promise.all(arrivals.map((arrival$) => firstValueFrom(arrival$)));
        });
      }
      const connections$ = this.discoveryInstance.expose(serviceId);
      connections$.subscribe((connection) => this.provider(wrapper, connection));
      this.localHandlers.set(serviceId, wrapper);
    } catch (error) {
      this.reportFailedOffer(serviceId, error);
    }
  }

  private reportFailedOffer(serviceId: string, thrown: unknown): void {
    const error = thrown instanceof Error ? thrown : new Error(String(thrown));
    console.error('Failed to register service:', serviceId);
    console.error('  ->', error.message);
    const { nonFatalErrorReporterHook } = this.hooks.errorHooks ?? {};
    nonFatalErrorReporterHook?.(error, `Failed to start the ${serviceId} service`);
  }

  /** Answers the calls that come over one connection. */
  private provider(wrapper: WrappedTesselService<unknown>, connection: Connection): void {
    const channel = new CallChannel(connection);
    channel.requests$.subscribe(({ id, method, args, undefinedIndices }) => {
      const report = this.reporter(wrapper.serviceId, method, id, 'provider');
      report?.('start');
      const results$ = defer(() =>
        toObservable(wrapper.invokeApi(method, restoreUndefinedArgs(args, undefinedIndices), id)),
      );
      send(channel.substream(id), results$, report && ((sent$) => watchStream(sent$, report)));
    });
  }

  /** A call as a stream: each subscriber makes a call of its own. */
  private consumer(
    service: string,
    method: readonly string[],
    args: readonly unknown[],
  ): Observable<unknown> {
    const local = this.localHandlers.get(service);
    const run = local
      ? (id: string) => toObservable(local.invokeApi(method, args, id))
      : this.remoteCall(service, method, args);
    return defer(() => {
      const id = crypto.randomUUID();
      const report = this.reporter(service, method, id, 'consumer');
      report?.('start');
      const values$ = defer(() => run(id));
      return report ? watchStream(values$, report) : values$;
    });
  }

  /** Fails at once, not in the stream, when the arguments can't be sent. */
  private remoteCall(
    service: string,
    method: readonly string[],
    args: readonly unknown[],
  ): (id: string) => Observable<unknown> {
    const encoded = encodeRequestArgs(args);
    if (!isSerializable(encoded.args)) {
      const report = this.reporter(service, method, crypto.randomUUID(), 'consumer');
      for (const phase of ['start', 'error', 'finalized'] as const) report?.(phase);
      throw new Error(unsendableArguments);
    }
    return (id) =>
      this.getOrCreateConnection$(service).pipe(
        switchMap((channel) => channel.request({ type: 'request', method, id, ...encoded })),
      );
  }

  private getOrCreateConnection$(service: string): Observable<CallChannel> {
    const cached = this.connectionCache.get(service);
    const isLost = cached?.channel?.isOpen === false;
    const canRetry = cached?.hasFailed && this.discoveryInstance.has(service);
    if (cached && !isLost && !canRetry) return cached.channel$;

    const connection: SharedConnection = { channel$: new AsyncSubject() };
    this.connectionCache.set(service, connection);
    this.discoveryInstance.get(service).then(
      (opened) => {
        connection.channel = new CallChannel(opened);
        connection.channel$.next(connection.channel);
        connection.channel$.complete();
      },
      (error: unknown) => {
        connection.hasFailed = true;
        connection.channel$.error(error);
      },
    );
    return connection.channel$;
  }

  /** What reports the phases of a call, if anybody wants to know. */
  private reporter(
    service: string,
    method: readonly string[],
    id: string,
    context: ApiCallContext,
  ): ((phase: ApiCallPhase) => void) | undefined {
    const hook = this.hooks.loggingHooks?.onServiceApiCall;
    return hook && ((phase) => hook(service, method.join('.'), id, context, phase));
  }
}

/** Makes a runtime of its own, alone in its mesh until a port is attached. */
export function createServices<S>(): DiscoveryServicesRuntime<S> {
  return new DiscoveryServicesRuntime<S>(new DiscoveryInstance());
}

function toObservable(result: unknown): Observable<unknown> {
  if (isObservable(result)) return result;
  return result instanceof Promise ? from(result) : of(result);
}
