/** Characters. A day of work on a long draft must not fill the memory. */
const mostCharacters = 20_000_000;

/**
 * The states of a text between which its user goes back and forth. A whole answer of the assistant is one
 * step, and so is what was written without a pause.
 */
export class TextHistory {
  #states: string[] = [];
  #place = -1;
  #size = 0;

  get canUndo(): boolean {
    return this.#place > 0;
  }

  get canRedo(): boolean {
    return this.#place < this.#states.length - 1;
  }

  get current(): string | undefined {
    return this.#states[this.#place];
  }

  /** Ends the way forth. There is nothing to go back to before the first text that isn't blank. */
  push(text: string): void {
    if (text === this.current || (this.#states.length === 0 && !text.trim())) return;
    for (const dropped of this.#states.splice(this.#place + 1)) this.#size -= dropped.length;
    this.#states.push(text);
    this.#size += text.length;
    while (this.#size > mostCharacters && this.#states.length > 2) {
      this.#size -= this.#states.shift()?.length ?? 0;
    }
    this.#place = this.#states.length - 1;
  }

  undo(): string | undefined {
    if (!this.canUndo) return undefined;
    this.#place -= 1;
    return this.current;
  }

  redo(): string | undefined {
    if (!this.canRedo) return undefined;
    this.#place += 1;
    return this.current;
  }
}
