import { filter, firstValueFrom, Subject } from 'rxjs';
import { isRecord } from '#mesh/is-record.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { loadOnce } from '#runtime/load-once.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import { withTimeLimit } from '#runtime/time-limit.ts';
import { isRefusal, SendQueue } from './send-queue.ts';

/** A change may have reached the cloud before, whose answer was lost. */
export interface EarlierTry {
  /** Milliseconds since the epoch: when the change was made. */
  sinceMs: number;
}

export interface KeptChange<Change> {
  id: string;
  /** Changes are sent in this order. */
  number: number;
  edit: Change;
  /** Milliseconds since the epoch. */
  writtenMs?: number;
}

export interface UnsentChangesOptions<Change, Answer> {
  /** Each change has a key of its own there. */
  namespace: KvNamespace;
  /** What a change is about. Changes of one thing are sent one after the other. */
  thingOf(change: Change): string;
  /** Sending a change twice is as good as once. */
  send(change: Change, earlier?: EarlierTry): Promise<Answer>;
  /** Called before the next changes are sent. */
  onSent?(change: Change, answer: Answer): Promise<void>;
  /** The cloud has refused a change of an earlier time, and nobody waits for it any more. */
  onRefused(change: Change, error: unknown): void;
}

/**
 * Keeps what the user has written on the disk until the cloud has taken or refused it, also when they quit.
 * Until then it is the owner's to show it over whatever the cloud says.
 */
export class UnsentChanges<Change extends object, Answer> {
  readonly #options: UnsentChangesOptions<Change, Answer>;
  #kept: readonly KeptChange<Change>[] = [];
  readonly #outcomes = new Map<string, { answer: Answer } | { error: unknown }>();
  /** Ids of changes whose caller waits for the cloud's answer. */
  readonly #awaited = new Set<string>();
  /** Ids of changes that were never on their way to the cloud. */
  readonly #fresh = new Set<string>();
  readonly #queue = new SendQueue((thing) => this.#sendAll(thing));
  /** After each change that no longer waits for the cloud. */
  protected readonly settled$ = new Subject<void>();
  #load = loadOnce(() => this.#read());

  constructor(options: UnsentChangesOptions<Change, Answer>) {
    this.#options = options;
  }

  /** In their order, as far as they were read. See `ready`. */
  get all(): readonly Change[] {
    return this.#kept.map(({ edit }) => edit);
  }

  /** Resolves when it is on the disk, and gives what `deliver` takes. */
  add(change: Change): Promise<string> {
    const adding = this.#store(change);
    // Whoever delivers it hears of a failure, though perhaps not at once.
    adding.catch(() => {});
    return adding;
  }

  /** Fails when the cloud refuses. Undefined when it can't be reached: the change is sent later. */
  async deliver(id: string): Promise<Answer | undefined> {
    const kept = this.#kept.find((one) => one.id === id);
    try {
      if (kept) await this.#queue.send(this.#options.thingOf(kept.edit));
    } catch {
      // The outcome tells.
    }
    this.#awaited.delete(id);
    const outcome = this.#outcomes.get(id);
    this.#outcomes.delete(id);
    if (outcome && 'error' in outcome) throw outcome.error;
    return outcome?.answer;
  }

  /** Sends what there is of one thing, or fails. */
  async sendFor(thing: string): Promise<void> {
    await this.ready();
    if (this.all.some((change) => this.#options.thingOf(change) === thing)) {
      await this.#queue.send(thing);
    }
  }

  /** Replaces changes that wait, or drops them. The same object stays as it is. */
  async revise(revise: (change: Change) => Change | undefined): Promise<void> {
    await this.ready();
    const { namespace } = this.#options;
    const writes: Promise<void>[] = [];
    this.#kept = this.#kept.flatMap((kept) => {
      const edit = revise(kept.edit);
      if (edit === kept.edit) return kept;
      const changed = edit && { ...kept, edit };
      writes.push(changed ? namespace.set(kept.id, changed) : namespace.delete(kept.id));
      return changed ?? [];
    });
    await Promise.all(writes);
  }

  /** Resolves when the cloud has taken or refused all of these that there are now. */
  async untilSettled(isMeant: (change: Change) => boolean): Promise<void> {
    const waiting = new Set(this.#kept.filter(({ edit }) => isMeant(edit)).map(({ id }) => id));
    if (waiting.size === 0) return;
    await firstValueFrom(
      this.settled$.pipe(filter(() => !this.#kept.some(({ id }) => waiting.has(id)))),
      { defaultValue: undefined },
    );
  }

  /** Before the user signs out. Tells how many changes the cloud hasn't taken. */
  async sendAll(): Promise<number> {
    await this.ready();
    await withTimeLimit(this.#queue.sendAll(), buildSettings.lastSendTimeLimitMs).catch(() => {});
    return this.#kept.length;
  }

  /** What the cloud hasn't taken, for `takeBack`. */
  async getUnsent(): Promise<readonly unknown[]> {
    await this.ready();
    return this.#kept;
  }

  /** Unsent changes of an earlier sign-in. They are older than those of this one. */
  async takeBack(values: readonly unknown[]): Promise<void> {
    await this.ready();
    const known = new Set(this.#kept.map(({ id }) => id));
    const first = this.#kept[0]?.number ?? 0;
    const left = values.filter(isKept<Change>).filter(({ id }) => !known.has(id));
    const older = left.map((kept, index) => ({ ...kept, number: first - left.length + index }));
    for (const kept of older) await this.#options.namespace.set(kept.id, kept);
    this.#kept = [...older, ...this.#kept];
    for (const { edit } of older) this.#queue.add(this.#options.thingOf(edit));
  }

  async clear(): Promise<void> {
    this.#queue.clear();
    this.#kept = [];
    this.settled$.next();
    this.#load = loadOnce(() => this.#read());
    await this.#options.namespace.clear();
  }

  /** Has begun to send what the last run of the application could not. */
  readonly ready = (): Promise<void> => this.#load();

  async #read(): Promise<void> {
    const stored = Object.values((await this.#options.namespace.getAll()) ?? {});
    this.#kept = stored.filter(isKept<Change>).toSorted((one, other) => one.number - other.number);
    for (const { edit } of this.#kept) this.#queue.add(this.#options.thingOf(edit));
  }

  async #store(edit: Change): Promise<string> {
    await this.ready();
    const id = crypto.randomUUID();
    const number = (this.#kept.at(-1)?.number ?? 0) + 1;
    const kept = { id, number, edit, writtenMs: Date.now() };
    this.#kept = [...this.#kept, kept];
    this.#awaited.add(id);
    this.#fresh.add(id);
    try {
      await this.#options.namespace.set(id, kept);
    } catch (error) {
      // The user hears of the failure and writes it again.
      this.#awaited.delete(id);
      this.#drop(id);
      throw error;
    }
    return id;
  }

  /** In their order: an older text may not come last. */
  async #sendAll(thing: string): Promise<void> {
    const { thingOf, send, onSent, onRefused, namespace } = this.#options;
    const findNext = () => this.#kept.find(({ edit }) => thingOf(edit) === thing);
    for (let kept = findNext(); kept; kept = findNext()) {
      const { id, edit, writtenMs = 0 } = kept;
      const earlier = this.#fresh.delete(id) ? undefined : { sinceMs: writtenMs };
      try {
        const answer = await send(edit, earlier);
        if (this.#awaited.has(id)) this.#outcomes.set(id, { answer });
        await onSent?.(edit, answer);
      } catch (error) {
        if (!isRefusal(error)) throw error;
        if (this.#awaited.has(id)) this.#outcomes.set(id, { error });
        else onRefused(edit, error);
      }
      // One that was revised meanwhile is sent again.
      if (this.#kept.some((other) => other.id === id && other.edit !== edit)) continue;
      this.#drop(id);
      await namespace.delete(id);
    }
  }

  #drop(id: string): void {
    this.#fresh.delete(id);
    this.#kept = this.#kept.filter((kept) => kept.id !== id);
    this.settled$.next();
  }
}

function isKept<Change>(value: unknown): value is KeptChange<Change> {
  return isRecord(value) && typeof value.id === 'string' && isRecord(value.edit);
}
