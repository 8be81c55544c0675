/**
 * Keeps a slow answer from replacing that of a later question, and what was asked for one user from
 * reaching the next.
 */
export class AnswerTurns {
  #asked = 0;
  #taken = 0;

  /** Call it before asking. What it answers tells, once, whether the answer is still wanted. */
  begin(): () => boolean {
    this.#asked += 1;
    const turn = this.#asked;
    return () => {
      if (turn <= this.#taken) return false;
      this.#taken = turn;
      return true;
    };
  }

  /** Nobody wants the answers any longer that are still to come. */
  endAll(): void {
    this.#taken = this.#asked;
  }
}
