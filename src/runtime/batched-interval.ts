/** Adds an item, if there is one. With `flush` everything that waits is handed over at once. */
export type AddToBatch<Item> = (item?: Item, flush?: boolean) => void;

/**
 * Collects items and hands them over together, `intervalMs` after the first of them. A page hands
 * them over as well whenever it is shown or hidden, because it may not run again soon.
 */
export function batchedIntervalFunc<Item>(
  callback: (items: Item[], flush?: boolean) => void,
  intervalMs: number,
): AddToBatch<Item> {
  const batch = new Batch(callback, intervalMs);
  rememberWeakly(batch);
  return (item, flush) => batch.add(item, flush);
}

class Batch<Item> {
  private readonly callback: (items: Item[], flush?: boolean) => void;
  private readonly intervalMs: number;
  private items: Item[] = [];
  private timer: ReturnType<typeof setTimeout> | undefined;

  constructor(callback: (items: Item[], flush?: boolean) => void, intervalMs: number) {
    this.callback = callback;
    this.intervalMs = intervalMs;
  }

  add(item?: Item, flush?: boolean): void {
    if (item !== undefined) this.items.push(item);
    if (flush) this.handOver(flush);
    this.timer ??= setTimeout(() => {
      this.timer = undefined;
      this.handOver();
    }, this.intervalMs);
  }

  private handOver(flush?: boolean): void {
    const { items } = this;
    this.items = [];
    this.callback(items, flush);
  }
}

interface Flushable {
  add(item?: undefined, flush?: boolean): void;
}

/** Every batch of this process that somebody can still add to. */
const batches = new Set<WeakRef<Flushable>>();
const abandoned = new FinalizationRegistry<WeakRef<Flushable>>((batch) => batches.delete(batch));

function rememberWeakly(batch: Flushable): void {
  const reference = new WeakRef(batch);
  batches.add(reference);
  abandoned.register(batch, reference);
}

if (typeof document !== 'undefined') {
  document.addEventListener('visibilitychange', () => {
    for (const batch of batches) batch.deref()?.add(undefined, true);
  });
}
