import { tagged } from '#runtime/logging/logger.ts';

const log = tagged('after-start');

/** Milliseconds. */
const delay = 5000;

/** Sends what the last run of the application could not, once the start has done its more urgent things. */
export function sendAfterStart(send: () => Promise<unknown>): void {
  const timer = setTimeout(() => {
    send().catch((error: unknown) => {
      log.errorRemoteNoPii('What the last run has left could not be read', error);
    });
  }, delay);
  timer.unref();
}
