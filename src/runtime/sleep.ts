/** For pages and services alike: node's own timers don't exist in pages. */
export function sleep(ms: number): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve, ms));
}
