import { filter, firstValueFrom, Subject, timeout } from 'rxjs';
import type { WindowService } from '#services/pelloc-window/contract.ts';

/** How long we wait for a page that is busy, or that waits for the rows which an Enter is to open. */
const keysTimeMs = 2500;

/** Asks the launcher's page whether its last keys have done their work. */
export class LauncherKeys {
  readonly #questions$ = new Subject<number>();
  readonly #answers$ = new Subject<number>();
  #lastQuestion = 0;

  /** What the page needs to answer. */
  readonly service: Pick<WindowService, 'listenForKeyQuestions' | 'answerKeyQuestion'> = {
    listenForKeyQuestions: () => this.#questions$,
    answerKeyQuestion: async (question) => this.#answers$.next(question),
  };

  /** Resolves at once while there is no page that could answer. Never fails. */
  async areDone(): Promise<void> {
    if (!this.#questions$.observed) return;
    this.#lastQuestion += 1;
    const question = this.#lastQuestion;
    const answer = firstValueFrom(
      this.#answers$.pipe(
        filter((answered) => answered === question),
        timeout(keysTimeMs),
      ),
    ).catch(() => undefined);
    this.#questions$.next(question);
    await answer;
  }
}
