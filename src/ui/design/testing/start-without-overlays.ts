/** In a module of its own: the test runner has the setup's twice, which reads it. */
export const overlaysAtStart = { areReady: true };

/** For the tests of a window in which nobody has opened anything yet. Call it before the tests. */
export function startWithoutOverlays(): void {
  overlaysAtStart.areReady = false;
}
