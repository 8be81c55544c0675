import { vi } from 'vitest';

/** Vitest gives up after a second, which can be too soon on a busy machine. In ms. */
const timeout = 60_000;
const { waitFor } = vi;

vi.waitFor = (callback, options) =>
  waitFor(callback, typeof options === 'number' ? options : { timeout, ...options });
