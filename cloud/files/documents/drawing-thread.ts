import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { Worker } from 'node:worker_threads';
import type { DrawingFailure, DrawingJob, DrawingResult } from './drawing-jobs.ts';

type Answer = DrawingResult | DrawingFailure;

interface Waiting {
  id: number;
  name: string;
  job: () => DrawingJob;
  /** Those with more go first, among them the newest: it is what somebody looks at now. */
  urgency: number;
  resolve: (answer: Answer) => void;
}

/** Bytes of pictures that are kept. */
const memoryLimit = 200_000_000;
/** Each job may wait for its fonts or its encoder while another one draws. */
const jobsAtOnce = 2;

/** Draws pages and pictures beside the cloud's own thread, or all other answers would wait. */
export class DrawingThread {
  #worker: Worker | undefined;
  #lastId = 0;
  #waiting: Waiting[] = [];
  readonly #running = new Map<number, Waiting>();
  readonly #answers = new Map<string, Promise<Answer>>();
  readonly #sizes = new Map<string, number>();

  /** @param name the same for the same work, which is then done once */
  ask(name: string, urgency: number, job: () => DrawingJob): Promise<Answer> {
    const known = this.#answers.get(name);
    const place = this.#waiting.findIndex((waiting) => waiting.name === name);
    const [waiting] = place >= 0 ? this.#waiting.splice(place, 1) : [];
    if (waiting) this.#waiting.push({ ...waiting, urgency: Math.max(urgency, waiting.urgency) });
    if (known) return known;
    const answer = new Promise<Answer>((resolve) => {
      this.#waiting.push({ id: ++this.#lastId, name, job, urgency, resolve });
    });
    this.#answers.set(name, answer);
    void answer.then((result) => this.#keep(name, result));
    this.#startNext();
    return answer;
  }

  #startNext(): void {
    while (this.#running.size < jobsAtOnce && this.#waiting.length > 0) {
      const next = this.#waiting.reduce((best, other) =>
        other.urgency >= best.urgency ? other : best,
      );
      this.#waiting.splice(this.#waiting.indexOf(next), 1);
      this.#running.set(next.id, next);
      try {
        this.#start().postMessage({ id: next.id, job: next.job() });
      } catch {
        // The file is gone.
        this.#running.delete(next.id);
        next.resolve({ failure: 'unreadable' });
      }
    }
  }

  #start(): Worker {
    if (this.#worker) return this.#worker;
    const worker = new Worker(workerScript());
    worker.on('message', ({ id, answer }: { id: number; answer: Answer }) => {
      this.#running.get(id)?.resolve(answer);
      this.#running.delete(id);
      this.#startNext();
    });
    // A file can make it run out of memory. The next one gets a new thread.
    worker.on('error', () => {});
    worker.on('exit', () => {
      if (this.#worker === worker) this.#worker = undefined;
      for (const { resolve } of this.#running.values()) resolve({ failure: 'unreadable' });
      this.#running.clear();
      this.#startNext();
    });
    // It doesn't keep the cloud from ending. Listeners would take this back.
    worker.unref();
    this.#worker = worker;
    return worker;
  }

  #keep(name: string, answer: Answer): void {
    if ('failure' in answer) {
      this.#answers.delete(name);
      return;
    }
    this.#sizes.set(name, 'image' in answer ? answer.image.length : 50_000);
    let sum = [...this.#sizes.values()].reduce((total, size) => total + size, 0);
    for (const [oldest, size] of this.#sizes) {
      if (sum <= memoryLimit) break;
      sum -= size;
      this.#sizes.delete(oldest);
      this.#answers.delete(oldest);
    }
  }
}

/** A build has it beside its entries. */
function workerScript(): string {
  const built = join(import.meta.dirname, 'drawing-worker.js');
  return existsSync(built) ? built : join(import.meta.dirname, 'drawing-worker.ts');
}
