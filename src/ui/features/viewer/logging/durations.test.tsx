/*
 * Checks two ways of logging durations: from a performance mark to the moment something is ready,
 * and through a queue that waits for a preview session. Small components call the hooks, and
 * buttons change their state, so each test decides when a duration falls due. A mock logger
 * collects the records.
 */
import { useState } from 'react';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { renderInViewer } from '../testing/render-in-viewer.tsx';
import { createPreviewSessionRecord, putPreviewSession } from './preview-session.ts';
import { useQueueDuration, useQueuedDurations } from './queued-durations.ts';
import { useLogDurationSinceMark } from './use-log-duration-since-mark.ts';

const tags = { part: 'test' };

function Measured() {
  // Starts out ready, so the hook is first asked at a time when there is no mark yet.
  const [isReady, setReady] = useState(true);
  useLogDurationSinceMark('test_mark', tags, isReady);
  return (
    <button type="button" onClick={() => setReady(!isReady)}>
      {isReady ? 'Ready' : 'Busy'}
    </button>
  );
}

test('the time since a mark is logged once for each time that it is asked for', async () => {
  const logDuration = vi.fn();
  await renderInViewer(<Measured />, { logger: { log: () => {}, logDuration } });
  const button = page.getByRole('button');
  await expect.element(button).toHaveTextContent('Ready');
  // They come too late for the first time, and the older one doesn't count.
  performance.mark('test_mark', { startTime: 1 });
  performance.mark('test_mark', { startTime: 2 });
  await button.click();
  await expect.element(button).toHaveTextContent('Busy');
  // Going from ready to busy must log nothing, although both marks are there by now.
  expect(logDuration).not.toHaveBeenCalled();
  // Taken before the click that makes it ready again, as a lower limit. The duration counts from
  // the mark at 2, so with 500 here and 520 at the check it has to lie between 498 and 518.
  const before = performance.now();
  await button.click();
  await vi.waitFor(() => expect(logDuration).toHaveBeenCalledOnce());
  const [record] = logDuration.mock.calls[0] ?? [];
  expect(record).toMatchObject({ eventName: 'test_mark', tags });
  expect(record.durationInMs).toBeGreaterThanOrEqual(before - 2);
  expect(record.durationInMs).toBeLessThanOrEqual(performance.now() - 2);
  // The marks are used up by the logging, so a later round can't count from them again.
  expect(performance.getEntriesByName('test_mark')).toEqual([]);
});

const session = createPreviewSessionRecord({ file_id: 'id:1' });

function Viewer() {
  const [current, setCurrent] = useState<string>();
  // The two hooks share a queue without the component passing anything between them. While current
  // is undefined, there is no session to log for.
  const queue = useQueueDuration();
  useQueuedDurations(current);
  const measure = () => {
    for (const eventName of ['first', 'second']) queue({ eventName, durationInMs: 5, tags });
  };
  return (
    <>
      <button type="button" onClick={measure}>
        Measure
      </button>
      <button type="button" onClick={() => setCurrent(session.file_preview_session_id)}>
        Open
      </button>
    </>
  );
}

test('durations wait for the look at a file that they belong to', async () => {
  const logDuration = vi.fn();
  // The viewer knows only the session's id, so the record has to be stored under it before Open is
  // clicked.
  putPreviewSession(session.file_preview_session_id, session);
  await renderInViewer(<Viewer />, { logger: { log: () => {}, logDuration } });
  await page.getByRole('button', { name: 'Measure' }).click();
  expect(logDuration).not.toHaveBeenCalled();
  await page.getByRole('button', { name: 'Open' }).click();
  await vi.waitFor(() => expect(logDuration).toHaveBeenCalledTimes(2));
  // The newest comes out first, and each record now carries the session that it lacked when it was
  // queued.
  expect(logDuration.mock.calls.map(([record]) => [record.eventName, record.session])).toEqual([
    ['second', session],
    ['first', session],
  ]);
});
