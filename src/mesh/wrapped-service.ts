import { isRecord } from './is-record.ts';
import { type ServiceRuntimeHooks, watchMethod } from './service-hooks.ts';

/** A service as this process offers it. */
export class WrappedTesselService<Handler> {
  readonly serviceId: string;
  /** The methods for use within this process. */
  readonly callables: Readonly<Handler>;
  private readonly handler: Handler;
  private readonly getHooks: () => ServiceRuntimeHooks;

  constructor(serviceId: string, handler: Handler, getHooks: () => ServiceRuntimeHooks) {
    this.serviceId = serviceId;
    this.handler = handler;
    this.getHooks = getHooks;
    this.callables = buildCallables(handler, (path, args) => this.invokeApi(path, args));
  }

  /** Runs the method at the path and returns what it returns: a stream, a promise or a value. */
  invokeApi(
    path: readonly string[],
    args: readonly unknown[],
    requestId: string = crypto.randomUUID(),
  ): unknown {
    const api = path.join('.');
    const member = findMember(this.handler, path);
    if (member === undefined) {
      throw new Error(`Service "${this.serviceId}" has no handler for method "${api}"`);
    }
    const run = (): unknown => (typeof member === 'function' ? member(...args) : member);
    const hook = this.getHooks().loggingHooks?.onServiceApiCall;
    if (!hook) return run();
    return watchMethod(run, (phase) => hook(this.serviceId, api, requestId, 'service_impl', phase));
  }
}

/** Only what a record holds itself can be called from outside, nothing that it inherits. */
function findMember(handler: unknown, path: readonly string[]): unknown {
  return path.reduce<unknown>(
    (group, name) => (isRecord(group) && Object.hasOwn(group, name) ? group[name] : undefined),
    handler,
  );
}

type Call = (path: readonly string[], args: readonly unknown[]) => unknown;

/** An object of the handler's shape whose members all go through `call`. */
function buildCallables<Handler>(
  handler: Handler,
  call: Call,
  path?: readonly string[],
): Readonly<Handler>;
function buildCallables(handler: unknown, call: Call, path: readonly string[] = []): unknown {
  if (typeof handler === 'function') return (...args: unknown[]) => call(path, args);
  const callables = {};
  for (const [name, member] of Object.entries(Object(handler))) {
    const memberPath = [...path, name];
    const isGroup = typeof member === 'function' || isRecord(member);
    Object.defineProperty(callables, name, {
      enumerable: true,
      ...(isGroup
        ? { value: buildCallables(member, call, memberPath) }
        : { get: () => call(memberPath, []) }),
    });
  }
  return Object.freeze(callables);
}
