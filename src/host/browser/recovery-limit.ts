/**
 * Ends the repair of what breaks at once again: at most three times a minute. `now` gives
 * milliseconds.
 */
export function createRecoveryLimit(now: () => number = () => performance.now()) {
  const times: number[] = [];
  return {
    /** Counts as a repair when it answers true. */
    mayTryAgain(): boolean {
      const earliest = now() - 60_000;
      while (times[0] !== undefined && times[0] < earliest) times.shift();
      if (times.length >= 3) return false;
      times.push(now());
      return true;
    },
  };
}
