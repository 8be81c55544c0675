/** Milliseconds. */
const delay = 5000;

/** Sends what the last run of the application could not, once the start has done its more urgent things. */
export function sendAfterStart(send: () => unknown): void {
  setTimeout(send, delay).unref();
}
