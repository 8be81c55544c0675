import {
  concat,
  debounceTime,
  defer,
  merge,
  type Observable,
  retry,
  type Subscription,
  throwError,
  timer,
} from 'rxjs';
import type { Stack } from '#api/records/stack.ts';
import { get, getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { StackItemRecord } from '#typeahead/model.ts';
import { isValidStack, toStackItemRecords } from '#typeahead/stack-item-records.ts';

const log = tagged('typeahead/stacks-snapshot');

/** Milliseconds. Stacks load one after the other, each with a change of its own. */
const rebuildDelayMs = 200;
const firstRetryMs = 500;
const lastRetryMs = 60_000;
/** Share of the delay by which it varies, so that not all try again at once. */
const jitter = 0.2;
const logIntervalMs = 5 * 60_000;

/** The user's stacks and all their links, ready for the next key. */
export interface StacksSnapshot {
  readonly stacks: readonly Stack[];
  readonly items: readonly StackItemRecord[];
}

/** Follows the stacks from its start to its end. */
export class StacksFollower {
  readonly #onGone: (stacks: readonly Stack[]) => Promise<void>;
  #snapshot: StacksSnapshot | undefined;
  #subscription: Subscription | undefined;
  /** Counts how often the snapshot is made anew or ends. */
  #generation = 0;
  #hasLoadedItems = false;

  /** @param onGone Gets the stacks that the user no longer has. */
  constructor(onGone: (stacks: readonly Stack[]) => Promise<void>) {
    this.#onGone = onGone;
  }

  /** Undefined until the stacks are known. */
  get snapshot(): StacksSnapshot | undefined {
    return this.#snapshot;
  }

  start(): void {
    if (this.#subscription) return;
    this.#subscription = merge(
      followForever('stacks', () => get('stacks').observeStacks()),
      followForever('stack-items', () => get('stacks').observeStackItems()),
    )
      .pipe(debounceTime(rebuildDelayMs))
      .subscribe(() => void this.#rebuild());
  }

  stop(): void {
    this.#subscription?.unsubscribe();
    this.#subscription = undefined;
    this.#generation++;
    this.#snapshot = undefined;
    this.#hasLoadedItems = false;
  }

  async #rebuild(): Promise<void> {
    const generation = ++this.#generation;
    const service = getp('stacks');
    try {
      const [stacks, itemsByNamespace] = await Promise.all([
        service.getStacks(),
        service.listAllStackItemsFromCache(),
      ]);
      // A later one knows more, or nobody wants it any more.
      if (generation !== this.#generation || !stacks || !itemsByNamespace) return;
      const valid = stacks.filter(isValidStack);
      const items = toStackItemRecords(valid, itemsByNamespace);
      const ids = new Set(stacks.map(({ namespace_id: id }) => id));
      const gone = this.#snapshot?.stacks.filter(({ namespace_id: id }) => !ids.has(id)) ?? [];
      this.#snapshot = { stacks: valid, items };
      if (gone.length > 0) await this.#onGone(gone);
      log.debug(`Snapshot rebuilt: ${valid.length} stacks, ${items.length} items`);
      const isMissing = ({ namespace_id: id = '' }: Stack) => !itemsByNamespace[id];
      if (!this.#hasLoadedItems && valid.some(isMissing)) {
        // Pages load them when they show a stack, and may never do that.
        this.#hasLoadedItems = true;
        await service.listAllStackItemsOneByOne();
      }
    } catch (error) {
      log.errorRemoteNoPii('Failed to rebuild stacks snapshot', error);
    }
  }
}

/** Subscribes again whenever the stream ends, later each time until it works. */
function followForever(name: string, subscribe: () => Observable<unknown>): Observable<unknown> {
  let lastLogMs = Number.NEGATIVE_INFINITY;
  const report = (error: unknown, delayMs: number) => {
    if (performance.now() - lastLogMs < logIntervalMs) return;
    lastLogMs = performance.now();
    const text = `Stacks snapshot ${name} subscription`;
    if (error) {
      log.errorRemoteNoPii(`${text} failed; retrying in ${delayMs}ms`, error);
    } else {
      log.warnRemoteNoPii(`${text} completed; retrying in ${delayMs}ms`);
    }
  };
  return concat(
    defer(subscribe),
    throwError(() => undefined),
  ).pipe(
    retry({
      resetOnSuccess: true,
      delay(error: unknown, attempt) {
        const delayMs = Math.min(firstRetryMs * 2 ** (attempt - 1), lastRetryMs);
        const sign = delayMs === lastRetryMs ? -1 : 1;
        const variedMs = Math.round(delayMs * (1 + sign * jitter * Math.random()));
        report(error, variedMs);
        return timer(variedMs);
      },
    }),
  );
}
