/**
 * A `fetch` that fails with a "TimeoutError" when the head of the answer takes longer than that.
 * Reading the body isn't limited.
 */
export function timedFetch(timeoutMs: number, send: typeof fetch = fetch): typeof fetch {
  return async (input, init) => {
    const late = new AbortController();
    const timer = setTimeout(
      () =>
        late.abort(new DOMException('The operation was aborted due to timeout', 'TimeoutError')),
      timeoutMs,
    );
    const signal = init?.signal ? AbortSignal.any([init.signal, late.signal]) : late.signal;
    try {
      return await send(input, { ...init, signal });
    } finally {
      clearTimeout(timer);
    }
  };
}
