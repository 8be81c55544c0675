/*
 * Checks which ended processes make the application start again, and how often. Each call of
 * start() stands for one run: it has its own event streams and a relaunch that only notes the
 * environment it was given. The mock of recordCrash is shared by the tests and therefore cleared
 * before each.
 */
import { Subject } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { ChildProcessGone, PageProcessGone } from '#host/host.ts';
import { startCrashReporting } from '#runtime/errors/crash-reporting.ts';
import { collectTelemetry } from '#runtime/test-telemetry.ts';
import { FakeHost } from '../windows/testing/fake-host.ts';
import { followProcessCrashes } from './process-crashes.ts';

const takeTelemetry = collectTelemetry();
const window = await new FakeHost().host.windows.create({});
/**
 * True lets a crash of the graphics go on to a relaunch. With false, followProcessCrashes would
 * stop after recording it.
 */
const recordCrash = vi.fn(() => true);

beforeEach(() => {
  startCrashReporting();
  recordCrash.mockClear();
});
afterEach(() => void vi.unstubAllEnvs());

function start({ isPackaged = true } = {}) {
  const childProcessGone$ = new Subject<ChildProcessGone>();
  const pageProcessGone$ = new Subject<PageProcessGone>();
  /** Of each new start: what it finds in its environment. */
  const relaunches: unknown[] = [];
  const relaunch = (options?: { env?: Record<string, string> }) =>
    void relaunches.push(options?.env);
  followProcessCrashes(
    { isPackaged, childProcessGone$, pageProcessGone$, relaunch },
    { recordCrash },
  );
  return {
    relaunches,
    pageGone: (reason: PageProcessGone['reason'], exitCode = 139) =>
      pageProcessGone$.next({ window, reason, exitCode }),
    childGone: (type: ChildProcessGone['type']) =>
      childProcessGone$.next({ type, reason: 'crashed', exitCode: 139 }),
  };
}

test('a page that always crashes starts the application ten times', async () => {
  // Not a number, so the count falls back to 0 and the first relaunch carries '1'.
  vi.stubEnv('CRASH_RESTART_COUNTER', 'abc');
  const counts = [];
  // The eleventh run reads '10', which reaches the limit. It relaunches nothing and adds no count.
  for (let crash = 1; crash <= 11; crash++) {
    const { pageGone, relaunches } = start();
    pageGone('crashed');
    for (const env of relaunches) {
      const { CRASH_RESTART_COUNTER } = env as Record<string, string>;
      counts.push(CRASH_RESTART_COUNTER);
      // Plays the new process, which takes over the environment it was started with.
      vi.stubEnv('CRASH_RESTART_COUNTER', CRASH_RESTART_COUNTER);
    }
  }
  expect(counts).toEqual(['1', '2', '3', '4', '5', '6', '7', '8', '9', '10']);
  const { lines } = await takeTelemetry();
  expect(lines.at(-1)?.message).toContain('Renderer crashed 10 times. Not restarting again.');
});

test('pages that were ended and other processes change nothing', () => {
  const { pageGone, childGone, relaunches } = start();
  for (const reason of ['killed', 'oom', 'clean-exit', 'launch-failed'] as const) pageGone(reason);
  childGone('Utility');
  expect(relaunches).toEqual([]);
  expect(recordCrash).not.toHaveBeenCalled();
});

test('crashes of the graphics are counted apart, also where a page shows them', () => {
  const { pageGone, childGone, relaunches } = start();
  childGone('GPU');
  // This exit code sends the page's crash down the path of the graphics. That relaunch passes no
  // environment, hence undefined below and no count of page crashes.
  pageGone('crashed', -1073741205);
  expect(recordCrash).toHaveBeenCalledTimes(2);
  expect(relaunches).toEqual([undefined, undefined]);

  const fromSources = start({ isPackaged: false });
  fromSources.childGone('GPU');
  fromSources.pageGone('crashed', -1073741205);
  // Two calls from above and two from here: crashes are recorded from sources too, only the
  // relaunch is left out.
  expect(recordCrash).toHaveBeenCalledTimes(4);
  expect(fromSources.relaunches).toEqual([]);
});
