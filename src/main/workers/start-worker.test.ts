/*
 * Starts real threads through startWorker and watches them from three sides: the records of the
 * worker table, the errors sent to a fake window, and calls over the mesh to the service of the
 * test module. Threads report back asynchronously, so the tests wait for a record to reach the
 * expected state before they check what depends on it. The worker table is shared by the whole
 * file, which is why each test uses worker names of its own.
 */
import assert from 'node:assert/strict';
import { once } from 'node:events';
import { Worker } from 'node:worker_threads';
import { firstValueFrom } from 'rxjs';
import { afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { ConnectionLostError } from '#mesh/error-classes.ts';
import { isRecord } from '#mesh/is-record.ts';
import { setEnvironmentContext } from '#runtime/environment.ts';
import type { OpenWindows } from '#runtime/errors/broadcast.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { collectTelemetry } from '#runtime/test-telemetry.ts';
import type { WorkerRecord } from '#services/worker-health/contract.ts';
import { startWorker } from './start-worker.ts';
import { joinProcess } from './testing/test-worker-module.ts';
import { provideWorkerHealthService } from './worker-health-service.ts';
import { getLiveWorkers, workerRecords$ } from './worker-table.ts';

// Hoisted above the imports, so that both variables are set before the modules under test load. A
// limit of 2 allows three launches in all.
vi.hoisted(() => {
  process.env.VESK_WORKER_RESTART_DELAY_MS = '10';
  process.env.VESK_WORKER_RESTART_LIMIT = '2';
});

// Threads start slowly on a busy machine.
vi.setConfig({ testTimeout: 60_000 });

const importModule = () => import('./testing/test-worker-module.ts');
/** Messages of the failures that the windows were told of. */
const shownErrors: unknown[] = [];
/**
 * Stands in for one open window and keeps what it is sent, so that a test can compare channel,
 * message and error.
 */
const openWindows: OpenWindows = {
  all: () => [
    {
      isDestroyed: () => false,
      page: {
        send: (channel, report) =>
          isRecord(report) && shownErrors.push([channel, report.message, report.error]),
      },
    },
  ],
};
const takeTelemetry = collectTelemetry();

function start(name: string, parameters = {}) {
  return startWorker(name, {
    importModule,
    parameters,
    createWorker: () => new Worker(new URL('./testing/test-worker.ts', import.meta.url)),
    joinMesh: true,
    openWindows,
  });
}

async function latestRecord(name: string): Promise<WorkerRecord | undefined> {
  return (await firstValueFrom(workerRecords$)).find((record) => record.name === name);
}

/**
 * Exits and restarts reach the table some time after their cause, hence the polling. Fields
 * missing from the expected record are not compared.
 */
function waitForRecord(name: string, expected: Partial<WorkerRecord>): Promise<void> {
  return expect.poll(() => latestRecord(name), { timeout: 30_000 }).toMatchObject(expected);
}

beforeAll(() =>
  setEnvironmentContext({
    version: '1.2.3',
    platform: 'linux',
    environment: 'production',
    buildChannel: 'test',
    surface: 'desktop',
    veskExperience: 'vesk_native',
    appPath: '',
    discoveryProfilerEnabled: false,
  }),
);

beforeEach(async () => {
  await takeTelemetry();
  // Emptied in place, because the fake window keeps pushing to this same array.
  shownErrors.length = 0;
});
// Without this, single-threaded mode would stay on for the last test, which needs a thread.
afterEach(() => vi.unstubAllEnvs());

it('a worker that crashes comes back, and an open page goes on without a reload', async () => {
  await start('speech', { language: 'en' });
  const page = joinProcess();
  const worker = page.getp('test-worker');
  const words: string[] = [];
  const transcript = page
    .get('test-worker')
    .transcribe()
    .forEach((word) => {
      words.push(word);
      // The thread ends before it can answer this call, so its rejection is expected and dropped.
      worker.exit(3).catch(() => {});
    });

  // The running stream fails with the thread, while the same proxy reaches the restarted worker
  // below, which got the same parameters again.
  await expect(transcript).rejects.toBeInstanceOf(ConnectionLostError);
  expect(words).toEqual(['Hello']);
  expect(await worker.describe()).toEqual({
    parameters: { language: 'en' },
    version: '1.2.3',
    extensionVersion: undefined,
  });
  await waitForRecord('speech', { isRunning: true, restartCount: 1, exitCodes: [3] });
  // Once for each start.
  const failure = expect.objectContaining({ message: 'No texts' });
  // The test worker's translations fail to load at each start, and this worker has started twice:
  // first launch and one restart.
  expect(shownErrors).toEqual([
    ['error:main-to-renderer', 'Failed to start worker', failure],
    ['error:main-to-renderer', 'Failed to start worker', failure],
  ]);

  getLiveWorkers().get('speech')?.postMessage({ type: 'extension-version', version: '5.3' });
  expect(await worker.describe()).toMatchObject({ extensionVersion: '5.3' });

  // A clean exit neither restarts the worker nor adds its code, so the count stays 1 and the codes
  // stay [3].
  worker.exit(0).catch(() => {});
  await waitForRecord('speech', { isRunning: false, restartCount: 1, exitCodes: [3] });
});

it('a worker that always crashes stays down in the end', async () => {
  await start('hopeless', { exitCode: 4 });
  // The launches carry restart counts 0, 1 and 2. The third exit finds 2 >= 2 and gives up, which
  // leaves three exit codes but two restarts.
  await waitForRecord('hopeless', { isRunning: false, restartCount: 2, exitCodes: [4, 4, 4] });

  const { counters } = await takeTelemetry();
  const counted = counters.filter(({ tags }) => tags?.name === 'hopeless');
  expect(counted.map(({ metric }) => metric.name)).toEqual([
    ...['launch', 'exit', 'launch', 'exit', 'launch', 'exit'],
    'max_restart_attempts_reached',
  ]);
});

it('developers see the workers and can crash one', async () => {
  using page = startTestProcess();
  provideWorkerHealthService();
  await start('fragile');
  await start('short', { exitCode: 0 });
  await waitForRecord('short', { isRunning: false });
  const health = page.getp('pelloc-worker-health');
  // The exit of this worker removed its thread from the table, so there is nothing to send the
  // request to.
  expect(await health.crashWorker('short')).toBe(false);
  expect(await health.crashWorker('fragile')).toBe(true);

  await waitForRecord('fragile', { isRunning: true, restartCount: 1, exitCodes: [1] });
  expect(shownErrors).toContainEqual([
    'error:main-to-renderer',
    undefined,
    expect.objectContaining({ message: 'Intentional worker crash requested' }),
  ]);
  const { lines } = await takeTelemetry();
  const ofLauncher = lines.filter(({ label }) => label === 'workers');
  // A requested crash is logged as a warning, for the error as well as for the exit.
  expect(ofLauncher.filter(({ level }) => level === 'error')).toEqual([]);
  expect(await health.getWorkerHealth()).toEqual(
    expect.arrayContaining([
      { name: 'fragile', isRunning: true, restartCount: 1, exitCodes: [1] },
      { name: 'short', isRunning: false, restartCount: 0, exitCodes: [] },
    ]),
  );
  // Ends the restarted thread with code 0, since any other code would start it once more.
  joinProcess()
    .getp('test-worker')
    .exit(0)
    .catch(() => {});
  await waitForRecord('fragile', { isRunning: false });
});

it('in single-threaded mode the module runs in this process', async () => {
  vi.stubEnv('SINGLE_THREADED_MODE', 'yes');
  const states: unknown[] = [];
  // The subscription gets the current records at once, before the worker has an entry: that is the
  // leading undefined.
  const following = workerRecords$.subscribe((records) =>
    states.push(records.find(({ name }) => name === 'inner')?.isRunning),
  );
  // Not awaited yet: the call has already marked the worker as running, but its entry holds no
  // thread.
  const running = start('inner', { language: 'fr' });
  expect(getLiveWorkers().has('inner')).toBe(false);

  expect(await running).toBe('started');
  following.unsubscribe();
  expect(states).toEqual([undefined, true, false]);
  expect(await joinProcess().getp('test-worker').describe()).toMatchObject({
    parameters: { language: 'fr' },
  });
});

it('the boot file runs the worker that its thread is named after', async () => {
  // Without createWorker the thread runs the real boot file, and restartOnExit keeps its failure
  // from being repeated.
  await startWorker('unknown', { importModule, parameters: {}, restartOnExit: false, openWindows });
  const thread = getLiveWorkers().get('unknown');
  assert(thread);
  const [thrown] = await once(thread, 'error');
  expect(thrown).toMatchObject({ message: 'There is no worker "unknown"' });
  await waitForRecord('unknown', { isRunning: false, restartCount: 0, exitCodes: [1] });
});
