/*
 * Offers a `speech` service to whoever started the thread, with a method for each course of a
 * call: an echo, a thrown error, an open stream and the end of the thread.
 */
import { parentPort } from 'node:worker_threads';
import { concat, NEVER, type Observable, of } from 'rxjs';
import { createServices } from './services.ts';
import { MicrophoneAccessError } from './speech-errors.ts';

/** What the thread that the tests start offers. */
export interface WorkerServices {
  speech: {
    repeat(...args: unknown[]): unknown[];
    record(): void;
    transcribe(): Observable<string>;
    exit(code: number): void;
  };
}

const services = createServices<WorkerServices>();
services.provide(
  'speech',
  {
    repeat: (...args) => args,
    record() {
      throw new MicrophoneAccessError('not_found');
    },
    // Stays open after its one word, so a crash meets a running stream.
    transcribe: () => concat(of('Hello'), NEVER),
    // In a worker thread this ends the thread, not the process.
    exit: (code) => process.exit(code),
  },
  { dependencies: [] },
);
if (parentPort) services.attachPort(parentPort);
