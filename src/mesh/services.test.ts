/*
 * Checks what callers of a mesh service see: values, errors, cancellation, waiting and lost
 * connections. Runtimes from `createServices` stand for processes here: all live in the one test
 * process, with a port pair between those that are linked. Tests build a provider with
 * `provideTools`, join it to a caller with `connect` and call through `get` for streams or `getp`
 * for promises. The first suite runs its cases with and without a port, so that both must behave
 * the same. Messages over a port arrive later, hence the polling with `vi.waitFor`.
 */
import {
  concat,
  EMPTY,
  from,
  lastValueFrom,
  NEVER,
  Observable,
  of,
  throwError,
  toArray,
} from 'rxjs';
import { afterEach, describe, expect, it, vi } from 'vitest';
import { ConnectionLostError, NoConnectionResponseError } from './error-classes.ts';
import type { ApiCallHook } from './service-hooks.ts';
import { createPortPair, createServices } from './services.ts';
import { MicrophoneAccessError } from './speech-errors.ts';

interface TestServices {
  tools: Tools;
  clock: { now(): number };
}

interface Tools {
  /**
   * Not a function, yet handles call it as `version()`: `invokeApi` returns a member that is no
   * function as it is.
   */
  version: string;
  list(...args: unknown[]): unknown[];
  mark(record: object): Promise<object>;
  count(): Observable<unknown>;
  fail(): void;
  text: { cut: { first<Text extends string>(text: Text): Promise<Text> } };
}

const tools: Tools = {
  version: '1.2',
  list: (...args) => args,
  mark: async (record) => Object.assign(record, { marked: true }),
  count: () => from([1, 2, 3]),
  fail() {
    throw new MicrophoneAccessError('not_found');
  },
  text: { cut: { first: async (text) => text } },
};

type Runtime = ReturnType<typeof createServices<TestServices>>;

/** Links two processes; closing the port is like the end of one of them. */
function connect(one: Runtime, other: Runtime) {
  const [port, far] = createPortPair();
  one.attachPort(port);
  other.attachPort(far);
  return port;
}

/** A process that offers the tools, with some of them replaced. */
function provideTools(changes: Partial<Tools> = {}): Runtime {
  const services = createServices<TestServices>();
  services.provide('tools', { ...tools, ...changes }, { dependencies: [] });
  return services;
}

afterEach(() => {
  vi.useRealTimers();
});

describe.each([
  ['within a process', (provider: Runtime) => provider],
  [
    'in another process',
    (provider: Runtime) => {
      const caller = createServices<TestServices>();
      connect(provider, caller);
      return caller;
    },
  ],
])('a service %s', (_place, callerOf) => {
  it('answers with streams, promises and plain values alike', async () => {
    const services = callerOf(provideTools());
    const [streams, promises] = [services.get('tools'), services.getp('tools')];
    expect(await lastValueFrom(streams.count().pipe(toArray()))).toEqual([1, 2, 3]);
    expect(await lastValueFrom(streams.text.cut.first('a').pipe(toArray()))).toEqual(['a']);
    // `count` gives 1, the first of 1, 2 and 3. `list` has to return four items: `undefined` must
    // neither turn into `null` nor be dropped at the end.
    expect(
      await Promise.all([
        promises.count(),
        promises.version(),
        promises.text.cut.first('b'),
        promises.list(1, undefined, null, undefined),
      ]),
    ).toEqual([1, '1.2', 'b', [1, undefined, null, undefined]]);
  });

  it('fails as its methods do', async () => {
    // Three ways to fail: `fail` throws at once, `count` fails as a stream and `mark` rejects. The
    // bare string shows that a reason needn't be an `Error`.
    const count = () => throwError(() => 'no luck');
    const mark = () => Promise.reject(new TypeError('no record'));
    const promises = callerOf(provideTools({ count, mark })).getp('tools');
    await expect(promises.fail()).rejects.toBeInstanceOf(MicrophoneAccessError);
    await expect(promises.count()).rejects.toBe('no luck');
    await expect(promises.mark({})).rejects.toThrow(new TypeError('no record'));
  });

  it('stays as it is when its process offers another one of its name', async () => {
    vi.spyOn(console, 'error').mockImplementation(() => {});
    const provider = provideTools();
    // A second offer of the name neither throws nor replaces the first: version 1.2 goes on
    // answering, not 2.
    provider.provide('tools', { ...tools, version: '2' }, { dependencies: [] });
    expect(await callerOf(provider).getp('tools').version()).toBe('1.2');
  });

  it('has no first value to give when a stream ends without one', async () => {
    const promises = callerOf(provideTools({ count: () => EMPTY })).getp('tools');
    await expect(promises.count()).rejects.toThrow('no elements in sequence');
  });

  // `toString` and `__proto__` are inherited by plain objects, so a lookup that isn't limited to
  // own members would find them. `list.name` is an own member of a function, and functions don't
  // count as groups.
  it.each(['missing', 'toString', '__proto__', 'list.name'])(
    'has no method %s to call',
    async (path) => {
      const handle: unknown = callerOf(provideTools()).getp('tools');
      const method = path
        .split('.')
        .reduce((member, name) => Reflect.get(Object(member), name), handle);
      await expect(Reflect.apply(Object(method), undefined, [])).rejects.toThrow(
        `Service "tools" has no handler for method "${path}"`,
      );
    },
  );

  it('runs a method for each subscriber, until that one leaves', async () => {
    const [started, stopped] = [vi.fn(), vi.fn()];
    const count = () =>
      new Observable((subscriber) => {
        // Counts the runs so far: the first subscriber gets 1, the second 2. One run shared by
        // both would give 1 twice.
        started();
        subscriber.next(started.mock.calls.length);
        return stopped;
      });
    const count$ = callerOf(provideTools({ count })).get('tools').count();
    expect(started).not.toHaveBeenCalled();
    const values: unknown[] = [];
    const subscriptions = [1, 2].map(() => count$.subscribe((value) => values.push(value)));
    await vi.waitFor(() => expect(values).toEqual([1, 2]), 20_000);
    expect(stopped).not.toHaveBeenCalled();
    for (const subscription of subscriptions) subscription.unsubscribe();
    await vi.waitFor(() => expect(stopped).toHaveBeenCalledTimes(2), 20_000);
  });
});

describe('a service in another process', () => {
  it('gets copies, and says at once which arguments have none', async () => {
    const caller = createServices<TestServices>();
    connect(provideTools(), caller);
    const record = { marked: false };
    // The provider marks its copy, so the answer is marked and the caller's record isn't.
    expect(await caller.getp('tools').mark(record)).toEqual({ marked: true });
    expect(record).toEqual({ marked: false });

    const message = 'Attempting to call across IPC with non-serializable data!';
    // The stream handle throws in the call itself, before there is a subscription; the promise
    // handle turns the same error into a rejection.
    expect(() => caller.get('tools').list(() => {})).toThrow(message);
    await expect(caller.getp('tools').list(() => {})).rejects.toThrow(message);
  });

  it('sends values up to the first that has no copy', async () => {
    const caller = createServices<TestServices>();
    connect(provideTools({ count: () => from([1, () => {}, 2]) }), caller);
    const seen: unknown[] = [];
    // `forEach` gives a promise that rejects when the stream fails, so `seen` is final by then: 1
    // arrived, the function failed the stream and 2 didn't come.
    const done = caller
      .get('tools')
      .count()
      .forEach((value) => void seen.push(value));
    await expect(done).rejects.toThrow('Attempting to send non-serializable data over IPC');
    expect(seen).toEqual([1]);
  });
});

describe('a process that leaves', () => {
  it('fails the calls that it was answering; later ones wait for its successor', async () => {
    const caller = createServices<TestServices>();
    // `NEVER` keeps the call open after its first value, so it is still being answered when the
    // port closes.
    const port = connect(provideTools({ count: () => concat(of(1), NEVER) }), caller);
    const errors: unknown[] = [];
    const successors: Promise<unknown>[] = [];
    await new Promise<void>((resolve) => {
      caller
        .get('tools')
        .count()
        .subscribe({
          next: () => port.close(),
          error(error) {
            errors.push(error);
            // Called while the loss is being reported, with no provider left: this must wait and
            // not fail.
            successors.push(caller.getp('tools').version());
            resolve();
          },
        });
    });
    expect(errors).toEqual([new ConnectionLostError('tools')]);
    connect(provideTools({ version: '1.3' }), caller);
    expect(await Promise.all(successors)).toEqual(['1.3']);
  });

  it('ends what it had called', async () => {
    const caller = createServices<TestServices>();
    const stopped = vi.fn();
    // Has a teardown where `NEVER` has none: `stopped` runs when the provider's side unsubscribes,
    // which shows that the run doesn't outlive its caller.
    const count = () => concat(of(1), new Observable(() => stopped));
    const port = connect(provideTools({ count }), caller);
    // RxJS throws an error without a handler later, outside the test, so the empty one is needed
    // for the lost connection.
    caller
      .get('tools')
      .count()
      .subscribe({ next: () => port.close(), error: () => {} });
    await vi.waitFor(() => expect(stopped).toHaveBeenCalled(), 20_000);
  });

  it('leaves the connections between others alone', async () => {
    const [hub, caller] = [createServices<TestServices>(), createServices<TestServices>()];
    connect(hub, caller);
    connect(hub, provideTools());
    const requests: unknown[] = [];
    caller.discoveryInstance.setHooks({
      profilerHooks: {
        initializeWithDiscoveryState() {},
        notifyIdentityReceived() {},
        recordOutgoingMessage: (message) => message.type === 'request' && requests.push(message),
      },
    });
    const removed = vi.fn();
    caller.discoveryInstance.onNodeRemoved(removed);
    for (const visits of [1, 2, 3]) {
      expect(await caller.getp('tools').version()).toBe('1.2');
      const visitor = createServices<TestServices>();
      const port = connect(hub, visitor);
      expect(await visitor.getp('tools').version()).toBe('1.2');
      port.close();
      // The caller must have heard of the departure before the next round calls, or that call
      // would prove nothing. The mock counts on, so it expects 1, 2 and 3.
      await vi.waitFor(() => expect(removed).toHaveBeenCalledTimes(visits), 20_000);
    }
    // Three calls, one message of type `request`: no departure made the caller send another.
    expect(requests).toHaveLength(1);
  });
});

describe('a service that is not there yet', () => {
  it('is waited for, also in its own process until all that it needs is there', async () => {
    const services = createServices<TestServices>();
    const provided = services.provide('tools', tools, { dependencies: ['clock'] });
    // What `provide` returns works at once, while calls through a handle wait for `clock`.
    expect(provided.version).toBe('1.2');
    const answer = services.getp('tools').version();
    const other = createServices<TestServices>();
    connect(services, other);
    other.provide('clock', { now: () => 0 }, { dependencies: [] });
    expect(await answer).toBe('1.2');
  });

  it('is reported when what it needs stays away, and offered when that comes after all', async () => {
    vi.useFakeTimers();
    vi.spyOn(console, 'error').mockImplementation(() => {});
    const services = createServices<TestServices>();
    const [nonFatal, logOnly] = [vi.fn(), vi.fn()];
    services.attachErrorReporters(vi.fn(), nonFatal, logOnly);
    services.registerServiceStarted('tools');
    services.provide('tools', tools, { dependencies: ['clock'] });
    // 9,999 ms and then 1 more pin the limit to exactly 10 s.
    await vi.advanceTimersByTimeAsync(9_999);
    expect(nonFatal).not.toHaveBeenCalled();
    await vi.advanceTimersByTimeAsync(1);
    expect(nonFatal).toHaveBeenCalledExactlyOnceWith(
      new Error('Failed to find dependency: clock'),
      'Failed to start the tools service',
    );
    expect(logOnly).not.toHaveBeenCalled();
    services.provide('clock', { now: () => 0 }, { dependencies: [] });
    // Unlike `tools`, `clock` was offered without `registerServiceStarted`; that is logged during
    // `provide` itself.
    expect(logOnly.mock.lastCall?.[1]).toContain('Service clock was not initialized');
    await vi.advanceTimersByTimeAsync(0);
    expect(await services.getp('tools').version()).toBe('1.2');
    expect(nonFatal).toHaveBeenCalledOnce();
  });

  it('fails its callers after 30 s, and answers them once it is there', async () => {
    vi.useFakeTimers();
    const caller = createServices<TestServices>();
    const error = new NoConnectionResponseError('tools');
    // The expectation is attached before the clock moves, since a rejection that nobody handles
    // yet would count as an error of the run.
    const first = expect(caller.getp('tools').version()).rejects.toThrow(error);
    await vi.advanceTimersByTimeAsync(30_000);
    await first;
    // The clock stands still here, so a later call must fail without another 30 s of waiting.
    await expect(caller.getp('tools').version()).rejects.toThrow(error);
    connect(provideTools(), caller);
    await vi.advanceTimersByTimeAsync(0);
    expect(await caller.getp('tools').version()).toBe('1.2');
  });
});

it('lets calls be followed on both sides', async () => {
  const provider = provideTools();
  const caller = createServices<TestServices>();
  connect(provider, caller);
  const phases: Record<string, string[]> = {};
  // The skipped third argument is the request's id. `phases` groups by context, and `service_impl`
  // comes from `invokeApi`.
  const onServiceApiCall = (...[service, api, , context, phase]: Parameters<ApiCallHook>) => {
    phases[context] = [...(phases[context] ?? []), `${service} ${api} ${phase}`];
  };
  for (const services of [provider, caller]) {
    services.setServiceRuntimeHooks({ loggingHooks: { onServiceApiCall } });
  }
  await lastValueFrom(caller.get('tools').text.cut.first('a'));
  const all = ['start', 'value', 'finalized'].map((phase) => `tools text.cut.first ${phase}`);
  expect(phases).toEqual({ consumer: all, provider: all, service_impl: all });
});

it('has handles that can be awaited without a call', async () => {
  // `await` looks for a `then` on the handle. If that were a callable member like the others,
  // awaiting would call the service, which nobody offers here, and wait.
  const handle = createServices<TestServices>().getp('tools');
  expect(await handle).toBe(handle);
});
