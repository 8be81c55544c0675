/**
 * Lets one run follow the other. Who calls during a run gets the next one, which begins after the call and
 * so knows what the caller has changed; all who wait share it.
 */
export function coalesceRuns<Result>(run: () => Promise<Result>): () => Promise<Result> {
  let current: Promise<unknown> = Promise.resolve();
  let next: Promise<Result> | undefined;
  return () => {
    next ??= current
      .catch(() => {})
      .then(() => {
        next = undefined;
        const started = run();
        current = started;
        return started;
      });
    return next;
  };
}
