/**
 * A function whose calls with the same arguments share one run while that lasts. Arguments are
 * compared by their JSON text.
 */
export function dedupeConcurrentCalls<Args extends readonly unknown[], Result>(
  call: (...args: Args) => Promise<Result>,
): (...args: Args) => Promise<Result> {
  const running = new Map<string, Promise<Result>>();
  return (...args) => {
    const key = JSON.stringify(args);
    const present = running.get(key);
    if (present) return present;
    const started = call(...args).finally(() => running.delete(key));
    running.set(key, started);
    return started;
  };
}
