/**
 * The present moment in milliseconds. Like `performance.now()` it never jumps, but it is the same in
 * both windows: a search of the launcher may end in the main window.
 */
export function submissionTime(): number {
  return performance.timeOrigin + performance.now();
}
