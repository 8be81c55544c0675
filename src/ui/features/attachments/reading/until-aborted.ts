/** Milliseconds after which a file that this machine reads is given up. */
const readingTimeLimit = 60_000;

/** Aborts when the caller does, and when reading a file takes too long. */
export function limitReading(signal: AbortSignal | undefined): AbortSignal {
  const limit = AbortSignal.timeout(readingTimeLimit);
  return signal ? AbortSignal.any([signal, limit]) : limit;
}

/** Settles like the promise, or fails as soon as the signal says so: a thread that has ended never answers. */
export function untilAborted<Value>(promise: Promise<Value>, signal: AbortSignal): Promise<Value> {
  return new Promise((resolve, reject) => {
    const stop = () => reject(signal.reason);
    if (signal.aborted) stop();
    signal.addEventListener('abort', stop, { once: true });
    promise.then(resolve, reject).finally(() => signal.removeEventListener('abort', stop));
  });
}
