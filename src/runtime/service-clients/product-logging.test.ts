/*
 * Checks that events reported one after the other reach the page's service in a single call,
 * without waiting for a second to pass.
 */
import { expect, test, vi } from 'vitest';
import { startTestProcess } from '#runtime/test-process.ts';
import { flushEvents, reportEvent } from './product-logging.ts';

test('events go to a page together, in their order', async () => {
  using page = startTestProcess();
  const batchReportQepEvents = vi.fn(async () => {});
  page.provide('product-logging', { batchReportQepEvents });
  const shown = { class: 'vesk', action: 'shown', object: 'tray_menu' };
  const clicked = { class: 'vesk', action: 'click', object: 'tray_menu', properties: { item: 2 } };
  reportEvent(shown);
  reportEvent(clicked);
  flushEvents();
  await vi.waitFor(() => expect(batchReportQepEvents).toHaveBeenCalled(), 20_000);
  // One call with two arguments: the list of both events, and the true that `flushEvents` passes
  // on.
  expect(batchReportQepEvents.mock.calls).toEqual([[[shown, clicked], true]]);
});
