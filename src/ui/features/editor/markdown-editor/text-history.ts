/** Characters. A day of work on a long draft must not fill the memory. */
const mostCharacters = 20_000_000;

/** The parts of a text, which states share as long as they are the same. */
export type TextState = readonly string[];

/** A change from one state to another, made in a third one as well. */
export type JoinStates = (original: TextState, changed: TextState, other: TextState) => TextState;

interface Step {
  state: TextState;
  /** The state as it was when it had all that the step before has, and the one after. */
  atBefore: TextState;
  atAfter: TextState;
}

/**
 * The states of a text between which its user goes back and forth. A whole answer of the assistant is one
 * step, and so is what was written without a pause. What others write is none: it stays on all ways.
 */
export class TextHistory {
  readonly #join: JoinStates;
  readonly #steps: Step[] = [];
  #place = -1;
  #size = 0;

  constructor(join: JoinStates) {
    this.#join = join;
  }

  get canUndo(): boolean {
    return this.#place > 0;
  }

  get canRedo(): boolean {
    return this.#place < this.#steps.length - 1;
  }

  get current(): TextState | undefined {
    return this.#steps[this.#place]?.state;
  }

  /** Ends the way forth. There is nothing to go back to before the first text that isn't blank. */
  push(state: TextState): void {
    const last = this.#steps[this.#place];
    if (last ? isSame(state, last.state) : !state.some((part) => part.trim())) return;
    for (const dropped of this.#steps.splice(this.#place + 1)) this.#size -= countLetters(dropped);
    if (last) last.atAfter = last.state;
    const step = { state, atBefore: state, atAfter: state };
    this.#steps.push(step);
    this.#size += countLetters(step);
    while (this.#size > mostCharacters && this.#steps.length > 2) {
      const dropped = this.#steps.shift();
      if (dropped) this.#size -= countLetters(dropped);
    }
    this.#place = this.#steps.length - 1;
  }

  /** Others have made this of the current state. */
  takeIn(state: TextState): void {
    const step = this.#steps[this.#place];
    if (step) this.#change(step, state);
    else this.push(state);
  }

  undo(): TextState | undefined {
    return this.#go(-1);
  }

  redo(): TextState | undefined {
    return this.#go(1);
  }

  #go(way: 1 | -1): TextState | undefined {
    const [near, far] =
      way < 0 ? (['atBefore', 'atAfter'] as const) : (['atAfter', 'atBefore'] as const);
    const from = this.#steps[this.#place];
    const to = this.#steps[this.#place + way];
    if (!from || !to) return undefined;
    const { state } = from;
    if (!isSame(from[near], state)) this.#change(to, this.#join(from[near], state, to.state));
    from[near] = state;
    to[far] = to.state;
    this.#place += way;
    // Others may have written over all that was done in this step.
    return isSame(state, to.state) ? (this.#go(way) ?? to.state) : to.state;
  }

  #change(step: Step, state: TextState): void {
    this.#size -= countLetters(step);
    step.state = state;
    this.#size += countLetters(step);
  }
}

function isSame(one: TextState, other: TextState): boolean {
  return (
    one === other ||
    (one.length === other.length && one.every((part, place) => part === other[place]))
  );
}

function countLetters({ state }: Step): number {
  return state.reduce((sum, { length }) => sum + length, 0);
}
