import type { DrawingFailure, DrawingJob, DrawingResult } from './drawing-jobs.ts';
import { DrawingThread, type Task } from './drawing-thread.ts';

type Answer = DrawingResult | DrawingFailure;

export interface Wish {
  /** The same for the same work, which is then done once. */
  name: string;
  /** The same for all of a document. */
  document: string;
  /** Those with more go first, among them the newest: it is what somebody looks at now. */
  urgency: number;
}

/** Bytes of pictures that are kept. */
const memoryLimit = 200_000_000;
/** While one is busy with a hard document, the other has time for all others. */
const threadCount = 2;
/** Milliseconds. Clients wait for a minute. */
const timeLimitMs = 45_000;

/** Brings what clients wish to see of documents to the threads that draw it, and keeps it for a while. */
export class DrawingQueue {
  readonly #threads: readonly DrawingThread[];
  #lastId = 0;
  #waiting: (Task & Wish)[] = [];
  readonly #answers = new Map<string, Promise<Answer>>();
  readonly #sizes = new Map<string, number>();

  constructor(limitMs = timeLimitMs) {
    const goOn = () => this.#startNext();
    this.#threads = Array.from({ length: threadCount }, () => new DrawingThread(limitMs, goOn));
  }

  ask(wish: Wish, job: () => DrawingJob): Promise<Answer> {
    const { name, urgency } = wish;
    const known = this.#answers.get(name);
    const place = this.#waiting.findIndex((waiting) => waiting.name === name);
    const [waiting] = place >= 0 ? this.#waiting.splice(place, 1) : [];
    if (waiting) this.#waiting.push({ ...waiting, urgency: Math.max(urgency, waiting.urgency) });
    if (known) return known;
    const answer = new Promise<Answer>((resolve) => {
      this.#waiting.push({ ...wish, id: ++this.#lastId, job, resolve });
    });
    this.#answers.set(name, answer);
    void answer.then((result) => this.#keep(name, result));
    this.#startNext();
    return answer;
  }

  #startNext(): void {
    for (;;) {
      const possible = this.#waiting.filter(({ document }) => this.#threadFor(document));
      if (possible.length === 0) return;
      const next = possible.reduce((best, other) => (other.urgency >= best.urgency ? other : best));
      this.#waiting.splice(this.#waiting.indexOf(next), 1);
      this.#threadFor(next.document)?.run(next);
    }
  }

  /** The one that has the document open, if any. No document gets both. */
  #threadFor(document: string): DrawingThread | undefined {
    const own = this.#threads.find((thread) => thread.document === document);
    if (own && !own.isIdle) return own.hasRoom ? own : undefined;
    return own ?? this.#threads.find(({ isIdle }) => isIdle);
  }

  #keep(name: string, answer: Answer): void {
    if ('failure' in answer) {
      // What took too long would do so again.
      if (answer.failure !== 'excessive') this.#answers.delete(name);
      return;
    }
    this.#sizes.set(name, sizeOf(answer));
    let sum = [...this.#sizes.values()].reduce((total, size) => total + size, 0);
    for (const [oldest, size] of this.#sizes) {
      if (sum <= memoryLimit) break;
      sum -= size;
      this.#sizes.delete(oldest);
      this.#answers.delete(oldest);
    }
  }
}

function sizeOf(answer: DrawingResult): number {
  if ('image' in answer) return answer.image.length;
  return 'page' in answer ? answer.page.length : 50_000;
}
