import { MessageChannel, type MessagePort, Worker } from 'node:worker_threads';
import { attachPort } from '#mesh/services.ts';
import { getEnvironmentContext } from '#runtime/environment.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { WorkerRunnerInitMessage } from '#runtime/worker/worker-messages.ts';
import type { WorkerRow } from '../../../start-row.ts';
import { isPlainText, readText } from './read-text.ts';

/** Reads the texts of files. */
export interface FileReader {
  /** Empty for a file that can't be read. */
  read(folder: string, name: string): Promise<string>;
  /** Gives back what it has taken. It may be asked again. */
  rest(): void;
}

export const fileReaderWorker: Pick<WorkerRow, 'worker' | 'importModule'> = {
  worker: 'file-reader',
  importModule: () => import('./file-reader-worker.ts'),
};

/** Milliseconds for one file. Some are made to take for ever. */
const timeLimitMs = 30_000;

const log = tagged('native/linux/file-index');

/**
 * Reads what is more than plain text in a thread of its own: a file that takes too long or too much memory
 * ends that thread, and the next one is read in a new one.
 */
export class ThreadedFileReader implements FileReader {
  readonly #createThread: () => Worker;
  readonly #timeLimitMs: number;
  #thread: { worker: Worker; port: MessagePort; leaveMesh: () => void } | undefined;

  constructor(createThread: () => Worker, limitMs = timeLimitMs) {
    this.#createThread = createThread;
    this.#timeLimitMs = limitMs;
  }

  async read(folder: string, name: string): Promise<string> {
    if (isPlainText(name)) return readText(folder, name);
    const { worker, port } = this.#thread ?? this.#start();
    const { promise, resolve } = Promise.withResolvers<string | undefined>();
    const fail = () => resolve(undefined);
    const timer = setTimeout(fail, this.#timeLimitMs);
    port.once('message', resolve);
    worker.once('exit', fail);
    port.postMessage({ folder, name });
    const text = await promise;
    clearTimeout(timer);
    port.off('message', resolve);
    worker.off('exit', fail);
    if (text !== undefined) return text;
    log.warnLocal('A file could not be read in time', name);
    this.rest();
    return '';
  }

  rest(): void {
    const { worker, port, leaveMesh } = this.#thread ?? {};
    this.#thread = undefined;
    port?.close();
    leaveMesh?.();
    void worker?.terminate();
  }

  #start() {
    const environmentContext = getEnvironmentContext();
    if (!environmentContext) throw new Error('The reader needs the environment of this process');
    const worker = this.#createThread();
    worker.on('error', (error) => log.warnLocal('The reader of files has ended', error));
    // The thread may also end between two files.
    worker.on('exit', () => {
      if (this.#thread?.worker === worker) this.rest();
    });
    const { port1: port, port2 } = new MessageChannel();
    const start: WorkerRunnerInitMessage = {
      type: 'worker-runner-init',
      environmentContext,
      parameters: { port: port2 },
      workerName: fileReaderWorker.worker,
    };
    worker.postMessage(start, [port2]);
    this.#thread = { worker, port, leaveMesh: attachPort(worker) };
    return this.#thread;
  }
}

/** @param workerBoot the script that every thread of the application begins with. */
export function createFileReader(workerBoot: string): FileReader {
  return new ThreadedFileReader(
    () =>
      new Worker(workerBoot, {
        workerData: fileReaderWorker.worker,
        resourceLimits: { maxOldGenerationSizeMb: 256, maxYoungGenerationSizeMb: 16 },
      }),
  );
}
