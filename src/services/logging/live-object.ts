import { combineLatest, map, type Observable, startWith } from 'rxjs';

export type LiveObject = Readonly<Record<string, unknown>> & {
  /** Ends it: it keeps what it has then. */
  readonly destroy: () => void;
};

export interface LiveObjectOptions {
  /** After this time it does without the streams that haven't begun yet, and adds them later. */
  timeLimitMs?: number;
}

/**
 * One record made of the latest records of all streams: where they have the same key, the later stream
 * counts. Resolves when each has emitted. To read only: writes are not seen.
 */
export function createLiveObject(
  streams: readonly Observable<object | undefined>[],
  { timeLimitMs }: LiveObjectOptions = {},
): Promise<LiveObject> {
  const { promise, resolve } = Promise.withResolvers<LiveObject>();
  let current: Readonly<Record<string, unknown>> = {};
  const latest = streams.map((stream) =>
    stream.pipe(
      map((record) => ({ hasBegun: true, record })),
      startWith({ hasBegun: false, record: undefined }),
    ),
  );
  const subscription = combineLatest(latest).subscribe((values) => {
    current = Object.assign({}, ...values.map(({ record }) => record));
    if (values.every(({ hasBegun }) => hasBegun)) finish();
  });
  const destroy = () => subscription.unsubscribe();
  const live = new Proxy<LiveObject>(Object.assign(Object.create(null), { destroy }), {
    get: (target, key) => (key === 'destroy' ? target.destroy : Reflect.get(current, key)),
    has: (_, key) => Reflect.has(current, key),
    ownKeys: () => Reflect.ownKeys(current),
    getOwnPropertyDescriptor: (_, key) => Reflect.getOwnPropertyDescriptor(current, key),
  });
  const timer =
    timeLimitMs === undefined ? undefined : setTimeout(() => resolve(live), timeLimitMs);
  function finish() {
    clearTimeout(timer);
    resolve(live);
  }
  return promise;
}
