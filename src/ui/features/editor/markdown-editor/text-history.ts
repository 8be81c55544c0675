/** Characters. A day of work on a long draft must not fill the memory. */
const mostCharacters = 20_000_000;

/** The parts of a text, which states share as long as they are the same. */
type TextState = readonly string[];

/**
 * The states of a text between which its user goes back and forth. A whole answer of the assistant is one
 * step, and so is what was written without a pause.
 */
export class TextHistory {
  #states: TextState[] = [];
  #place = -1;
  #size = 0;

  get canUndo(): boolean {
    return this.#place > 0;
  }

  get canRedo(): boolean {
    return this.#place < this.#states.length - 1;
  }

  get current(): TextState | undefined {
    return this.#states[this.#place];
  }

  /** Ends the way forth. There is nothing to go back to before the first text that isn't blank. */
  push(state: TextState): void {
    const isFirst = this.#states.length === 0;
    if (isFirst ? !state.some((part) => part.trim()) : isSame(state, this.current)) return;
    for (const dropped of this.#states.splice(this.#place + 1)) this.#size -= countLetters(dropped);
    this.#states.push(state);
    this.#size += countLetters(state);
    while (this.#size > mostCharacters && this.#states.length > 2) {
      this.#size -= countLetters(this.#states.shift() ?? []);
    }
    this.#place = this.#states.length - 1;
  }

  undo(): TextState | undefined {
    if (!this.canUndo) return undefined;
    this.#place -= 1;
    return this.current;
  }

  redo(): TextState | undefined {
    if (!this.canRedo) return undefined;
    this.#place += 1;
    return this.current;
  }
}

function isSame(one: TextState, other: TextState = []): boolean {
  return one.length === other.length && one.every((part, place) => part === other[place]);
}

function countLetters(state: TextState): number {
  return state.reduce((sum, { length }) => sum + length, 0);
}
