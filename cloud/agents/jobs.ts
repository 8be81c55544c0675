/** Work that goes on when whoever asked for it has hung up. One for each id at a time. */
export class Jobs {
  readonly #running = new Map<string, Job>();

  isRunning(id: string): boolean {
    return this.#running.has(id);
  }

  /**
   * Begins at once, or, when there is such a job already, after that one: the owner's own is ended, that of
   * somebody else may finish. What it gives is kept until it is read, or nobody reads any more.
   *
   * @param owner whoever asks for it, or what exactly they ask for.
   */
  start<Value>(
    id: string,
    owner: string,
    work: (signal: AbortSignal) => AsyncIterable<Value>,
  ): AsyncIterable<Value> {
    const previous = this.#running.get(id);
    if (previous?.owner === owner) previous.stop.abort();
    const stop = new AbortController();
    const results = new Results<Value>();
    const run = async () => {
      await previous?.ended;
      job.previous = undefined;
      try {
        stop.signal.throwIfAborted();
        for await (const value of work(stop.signal)) results.add(value);
        results.end();
      } catch (error) {
        results.end(error);
      }
      if (this.#running.get(id) === job) this.#running.delete(id);
    };
    const job: Job = { owner, stop, previous, ended: Promise.resolve() };
    this.#running.set(id, job);
    job.ended = run();
    return results.read();
  }

  async stop(id: string): Promise<void> {
    const job = this.#running.get(id);
    stopAll(job);
    await job?.ended;
  }

  close(): void {
    for (const job of this.#running.values()) stopAll(job);
  }
}

function stopAll(last: Job | undefined): void {
  for (let job = last; job; job = job.previous) job.stop.abort();
}

interface Job {
  owner: string;
  stop: AbortController;
  /** The one whose end it waits for. */
  previous: Job | undefined;
  /** Resolved when the job is over, however it ended. Never rejects. */
  ended: Promise<void>;
}

class Results<Value> {
  readonly #values: Value[] = [];
  #end: { error?: unknown } | undefined;
  #isRead = true;
  #news = Promise.withResolvers<void>();

  add(value: Value): void {
    if (this.#isRead) this.#values.push(value);
    this.#tell();
  }

  end(error?: unknown): void {
    this.#end = { error };
    this.#tell();
  }

  async *read(): AsyncIterable<Value> {
    try {
      for (;;) {
        const news = this.#news.promise;
        yield* this.#values.splice(0);
        if (this.#values.length > 0) continue;
        if (this.#end?.error !== undefined) throw this.#end.error;
        if (this.#end) return;
        await news;
      }
    } finally {
      this.#isRead = false;
    }
  }

  #tell(): void {
    this.#news.resolve();
    this.#news = Promise.withResolvers();
  }
}
