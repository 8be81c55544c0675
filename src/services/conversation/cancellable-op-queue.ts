export type OpLabel = 'refresh' | 'updateDraft';

/** How a cancelled operation fails. */
export class OperationCancelled extends Error {
  override name = 'OperationCancelled';
}

interface Entry {
  id: number;
  opInfo: OpLabel;
  run: () => Promise<void>;
  reject: (error: unknown) => void;
}

export interface QueuedOp<Result> {
  id: number;
  promise: Promise<Result>;
  cancel: () => void;
}

/**
 * Runs operations one at a time, in their order. A cancelled one fails at once; when it was running
 * already, it runs on unheard, and the next one waits for its end.
 */
export class CancellableOpQueue {
  #waiting: Entry[] = [];
  #current: Entry | undefined;
  #isProcessing = false;
  #nextId = 1;

  queueOp<Result>(op: () => Promise<Result>, opInfo: OpLabel): QueuedOp<Result> {
    const id = this.#nextId;
    this.#nextId += 1;
    const { promise, resolve, reject } = Promise.withResolvers<Result>();
    const run = async () => {
      try {
        resolve(await op());
      } catch (error) {
        reject(error);
      }
    };
    this.#waiting.push({ id, opInfo, reject, run });
    void this.#process();
    return { id, promise, cancel: () => this.cancelOp(id) };
  }

  /** The running operation comes first. */
  getOps(): { id: number; opInfo: OpLabel }[] {
    const all = this.#current ? [this.#current, ...this.#waiting] : this.#waiting;
    return all.map(({ id, opInfo }) => ({ id, opInfo }));
  }

  cancelOp(id: number): void {
    this.#cancel((entry) => entry.id === id);
  }

  /** @returns whether there was any. */
  cancelOps(opInfo: OpLabel): boolean {
    return this.#cancel((entry) => entry.opInfo === opInfo);
  }

  cancelAllOps(): void {
    this.#cancel(() => true);
  }

  #cancel(isMeant: (entry: Entry) => boolean): boolean {
    const cancelled = this.#waiting.filter(isMeant);
    this.#waiting = this.#waiting.filter((entry) => !isMeant(entry));
    if (this.#current && isMeant(this.#current)) {
      cancelled.push(this.#current);
      this.#current = undefined;
    }
    for (const { reject, opInfo } of cancelled) reject(new OperationCancelled(opInfo));
    return cancelled.length > 0;
  }

  async #process(): Promise<void> {
    if (this.#isProcessing) return;
    this.#isProcessing = true;
    for (;;) {
      this.#current = this.#waiting.shift();
      if (!this.#current) break;
      await this.#current.run();
    }
    this.#isProcessing = false;
  }
}
