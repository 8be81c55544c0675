/** A value that is computed at the first call and then stays. */
export interface ComputeOnce<Args extends readonly unknown[], Value> {
  (...args: Args): Promise<Value>;
  /** Forgets the value and any computation under way. */
  reset(): void;
}

/** Calls during the computation join it. A failure is forgotten, unless it is to be kept. */
export function computeOnce<Args extends readonly unknown[], Value>(
  compute: (...args: Args) => Promise<Value>,
  { keepsFailure = false } = {},
): ComputeOnce<Args, Value> {
  let computation: Promise<Value> | undefined;
  const getValue = (...args: Args) => {
    if (computation) return computation;
    const started = compute(...args);
    computation = started;
    if (!keepsFailure) {
      started.catch(() => {
        if (computation === started) computation = undefined;
      });
    }
    return started;
  };
  return Object.assign(getValue, {
    reset() {
      computation = undefined;
    },
  });
}
