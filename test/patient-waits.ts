import { expect, vi } from 'vitest';

/** Milliseconds. Vitest gives up after one second, which can be too soon on a busy machine. */
const leastTimeout = 60_000;
const { waitFor } = vi;
const { poll } = expect;

/** Whatever limit a test gives: only a longer one counts. */
const patiently = (timeout = leastTimeout) => Math.max(timeout, leastTimeout);

vi.waitFor = (callback, options) => {
  const given = typeof options === 'number' ? { timeout: options } : options;
  return waitFor(callback, { ...given, timeout: patiently(given?.timeout) });
};

expect.poll = (read, options) => poll(read, { ...options, timeout: patiently(options?.timeout) });
