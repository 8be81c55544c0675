/*
 * Lets the window service fail in two ways, by an error and by never answering, and expects that
 * no window is left either time.
 */
import { expect, test, vi } from 'vitest';
import { startTestProcess } from '#runtime/test-process.ts';
import { destroyWindowsWithTimeout } from './destroy-windows.ts';
import { FakeHost } from './testing/fake-host.ts';

// Hoisted above the imports, so that the short limit is in the environment before any imported
// module can read it.
vi.hoisted(() => {
  process.env.VESK_WINDOW_DESTROY_TIME_LIMIT_MS = '20';
});

test('windows close by force when their service does not do it', async () => {
  // The first call rejects, the second stays pending until the limit of 20 ms.
  const destroy = vi
    .fn<() => Promise<void>>()
    .mockRejectedValueOnce(new Error('broken'))
    .mockReturnValueOnce(new Promise(() => {}));
  using service = startTestProcess();
  service.provide('pelloc-window', { destroy });
  const { host } = new FakeHost();
  const openAfterEnd = async () => {
    await host.windows.create({});
    await destroyWindowsWithTimeout(host.windows);
    return host.windows.all().length;
  };
  expect([await openAfterEnd(), await openAfterEnd()]).toEqual([0, 0]);
});
