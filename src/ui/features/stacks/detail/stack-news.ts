/**
 * In which order this page has learnt something of stacks and asked for them: what was learnt since may be
 * newer than the answer. Stacks have several ids, and may be told by any of them.
 */
export class StackNews {
  readonly #last = new Map<string, number>();
  /** Counts the news. */
  #time = 0;

  note(id: string): void {
    this.#time += 1;
    this.#last.set(id, this.#time);
  }

  /** Gives what tells whether there was news of one of these ids since now. */
  watch(): (ids: readonly string[]) => boolean {
    const since = this.#time;
    return (ids) => ids.some((id) => (this.#last.get(id) ?? 0) > since);
  }
}
