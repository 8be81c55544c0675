import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { Worker } from 'node:worker_threads';
import type { DrawingFailure, DrawingJob, DrawingResult } from './drawing-jobs.ts';

type Answer = DrawingResult | DrawingFailure;

/** What the threads are given to do. */
export interface Task {
  id: number;
  /** A thread works on one document at a time. */
  document: string;
  /** Reads the file, which takes memory: not before its turn. */
  job: () => DrawingJob;
  resolve: (answer: Answer) => void;
}

/** Each job may wait for its fonts or its encoder while another one draws. */
const jobsAtOnce = 2;
/** Mebibytes of objects: what files unpack to may be many times that. */
const heapLimit = 1024;

/**
 * Draws pages and pictures beside the cloud's own thread, or all other answers would wait. A document that
 * takes too long or too much memory ends it, and the next one gets a new one.
 */
export class DrawingThread {
  #worker: Worker | undefined;
  #document: string | undefined;
  readonly #timeLimitMs: number;
  readonly #onRoom: () => void;
  readonly #running = new Map<number, { task: Task; timer: NodeJS.Timeout }>();

  /** @param onRoom called whenever it can do more */
  constructor(timeLimitMs: number, onRoom: () => void) {
    this.#timeLimitMs = timeLimitMs;
    this.#onRoom = onRoom;
  }

  /** The document that it works on or, while it does nothing, has worked on. */
  get document(): string | undefined {
    return this.#document;
  }

  get isIdle(): boolean {
    return this.#running.size === 0;
  }

  get hasRoom(): boolean {
    return this.#running.size < jobsAtOnce;
  }

  run(task: Task): void {
    const { id, document, job, resolve } = task;
    this.#document = document;
    const timer = setTimeout(() => this.#giveUp(id), this.#timeLimitMs).unref();
    this.#running.set(id, { task, timer });
    try {
      this.#start().postMessage({ id, job: job() });
    } catch {
      // The file is gone.
      this.#finish(id);
      resolve({ failure: 'unreadable' });
    }
  }

  #finish(id: number): Task | undefined {
    const { task, timer } = this.#running.get(id) ?? {};
    clearTimeout(timer);
    this.#running.delete(id);
    return task;
  }

  /** What else it does on the same document begins anew. */
  #giveUp(id: number): void {
    void this.#worker?.terminate();
    this.#worker = undefined;
    this.#finish(id)?.resolve({ failure: 'excessive' });
    const others = [...this.#running.keys()].flatMap((other) => this.#finish(other) ?? []);
    for (const task of others) this.run(task);
    this.#onRoom();
  }

  #start(): Worker {
    if (this.#worker) return this.#worker;
    const worker = new Worker(workerScript(), {
      resourceLimits: { maxOldGenerationSizeMb: heapLimit },
    });
    worker.on('message', ({ id, answer }: { id: number; answer: Answer }) => {
      this.#finish(id)?.resolve(answer);
      this.#onRoom();
    });
    // The thread has run out of memory, which its end tells, too.
    worker.on('error', () => {});
    worker.on('exit', () => {
      if (this.#worker !== worker) return;
      this.#worker = undefined;
      for (const id of this.#running.keys()) this.#finish(id)?.resolve({ failure: 'excessive' });
      this.#onRoom();
    });
    // The thread doesn't keep the cloud from ending. Listeners would take this back.
    worker.unref();
    this.#worker = worker;
    return worker;
  }
}

/** A build has it beside its entries. */
function workerScript(): string {
  const built = join(import.meta.dirname, 'drawing-worker.js');
  return existsSync(built) ? built : join(import.meta.dirname, 'drawing-worker.ts');
}
