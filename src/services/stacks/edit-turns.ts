/** The user's edits: one at a time, in their order, and nothing else gets between them. */
export class EditTurns {
  readonly #onEnd: () => void;
  #last: Promise<void> = Promise.resolve();
  #begun = 0;
  #ended = 0;

  /** @param onEnd is called whenever the last of those that waited has ended. */
  constructor(onEnd: () => void) {
    this.#onEnd = onEnd;
  }

  /** How many edits there ever were, with those that wait. */
  get count(): number {
    return this.#begun;
  }

  get isBusy(): boolean {
    return this.#begun > this.#ended;
  }

  async take<Result>(edit: () => Promise<Result>): Promise<Result> {
    this.#begun += 1;
    const before = this.#last;
    const { promise, resolve } = Promise.withResolvers<void>();
    this.#last = promise;
    await before;
    try {
      return await edit();
    } finally {
      this.#ended += 1;
      resolve();
      if (!this.isBusy) this.#onEnd();
    }
  }
}
