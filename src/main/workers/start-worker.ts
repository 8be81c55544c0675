import { setFlagsFromString } from 'node:v8';
import { Worker } from 'node:worker_threads';
import { isRecord } from '#mesh/is-record.ts';
import { meshProfiler } from '#mesh/profiler/mesh-profiler.ts';
import { attachPort, type ServiceFilter } from '#mesh/services.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { getEnvironmentContext } from '#runtime/environment.ts';
import {
  broadcastErrorToWindows,
  errorChannels,
  type OpenWindows,
  type WorkerErrorMessage,
} from '#runtime/errors/broadcast.ts';
import { recordCrash, recordSessionStart } from '#runtime/errors/crash-free-rate.ts';
import { crashReporterClient, hasCrashReporterClient } from '#runtime/errors/crash-reporter.ts';
import { ensureErrorObject } from '#runtime/errors/ensure-error-object.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { createMetrics } from '#runtime/metrics/metrics.ts';
import type { ImportWorkerModule } from '#runtime/worker/bootstrap.ts';
import { isSingleThreadedMode } from '#runtime/worker/single-threaded-mode.ts';
import type { WorkerRunnerInitMessage } from '#runtime/worker/worker-messages.ts';
import { applicationFiles } from '../application-files.ts';
import { forgetCrashRequest, isCrashRequested, recordExit, updateWorker } from './worker-table.ts';
import { turnOf } from './worker-turns.ts';

export interface WorkerOptions<Parameters> extends ThreadOptions {
  /** Brings the worker's module into this process, for single-threaded mode. */
  importModule: ImportWorkerModule<Parameters>;
  parameters: Parameters;
}

interface ThreadOptions {
  /** What the worker's main function gets. */
  parameters: unknown;
  /** The worker's memory for young objects, as its row says. */
  youngMemoryMB?: number | undefined;
  createWorker?: () => Worker;
  /** Whether it starts again after a crash; it never does after a clean exit. */
  restartOnExit?: boolean;
  joinMesh?: boolean;
  /** The services that the worker may offer. */
  serviceFilter?: ServiceFilter;
  /** The windows in which the worker's failures are shown. */
  openWindows: OpenWindows;
}

const log = tagged('workers');
const metrics = createMetrics('workers');

/**
 * Starts a worker and keeps it running. Doesn't wait for its services: callers find them through the
 * mesh as soon as they are there.
 */
export async function startWorker<Parameters>(
  name: string,
  options: WorkerOptions<Parameters>,
): Promise<unknown> {
  if (isSingleThreadedMode()) return runInThisThread(name, options);
  const turn = turnOf(name);
  if (turn) void turn.then(() => launch(name, options, 0));
  else launch(name, options, 0);
  return undefined;
}

async function runInThisThread<Parameters>(
  name: string,
  { importModule, parameters }: WorkerOptions<Parameters>,
): Promise<unknown> {
  updateWorker(name, { isRunning: true });
  log.infoRemoteNoPii('starting %s in the main thread', name);
  try {
    const { default: main } = await importModule();
    return await main(parameters);
  } finally {
    updateWorker(name, { isRunning: false });
  }
}

function launch(name: string, options: ThreadOptions, restarts: number): void {
  const environmentContext = getEnvironmentContext();
  if (!environmentContext) throw new Error('Workers need the environment context of this process');
  log.infoRemoteNoPii('starting %s worker', name);
  const worker = options.createWorker?.() ?? createThread(name, options.youngMemoryMB);
  updateWorker(name, { isRunning: true, thread: worker });
  const leaveMesh = options.joinMesh && joinMesh(name, worker, options.serviceFilter);
  worker.postMessage({
    type: 'worker-runner-init',
    environmentContext,
    parameters: options.parameters,
    workerName: name,
  } satisfies WorkerRunnerInitMessage);
  metrics.recordCountRemote('launch', 1, { name });
  recordSessionStart('pelloc', 'worker', name);

  let hasCrashed = false;
  /** One launch counts as one crash, however many errors tell of it. */
  const recordFirstCrash = (error: Error) => {
    if (!hasCrashed) recordCrash('pelloc', 'worker', error, { workerName: name });
    hasCrashed = true;
  };

  worker.on('message', (message: unknown) => {
    if (isWorkerError(message)) broadcastErrorToWindows(options.openWindows, message.error);
  });
  worker.on('error', (thrown: unknown) => {
    if (isCrashRequested(name)) {
      log.warnRemoteNoPii('"%s" worker error intentionally triggered', name, thrown);
      recordFirstCrash(new IntentionalWorkerCrash(name));
    } else {
      log.errorRemoteNoPii('"%s" worker error', name, thrown);
      recordFirstCrash(ensureErrorObject(thrown));
    }
  });
  worker.once('exit', (code: number) => {
    const isRequested = forgetCrashRequest(name);
    metrics.recordCountRemote('exit', 1, { name, clean: code === 0 ? 'yes' : 'no' });
    if (leaveMesh) leaveMesh();
    recordExit(name, code);
    if (code === 0) {
      log.infoRemoteNoPii('%s worker cleanly exited', name);
      return;
    }
    recordFirstCrash(
      isRequested ? new IntentionalWorkerCrash(name) : new WorkerExitError(name, code),
    );
    reportExit(name, code, isRequested);
    if (options.restartOnExit ?? true) restart(name, options, restarts);
  });
}

/** What a thread that mostly waits has for what soon goes away. It would keep all that it ever got. */
const usualYoungMemoryMB = 3;

function createThread(name: string, youngMemoryMB = usualYoungMemoryMB): Worker {
  // The cloud may have been found only after this process had started.
  const env = { ...process.env, VESK_CLOUD_ORIGIN: buildSettings.cloudOrigin };
  // What the start command sets for this thread would otherwise hold for all, whatever their limits say.
  setFlagsFromString('--max-semi-space-size=0');
  const resourceLimits = { maxYoungGenerationSizeMb: youngMemoryMB };
  return new Worker(applicationFiles.workerBoot, { workerData: name, env, resourceLimits });
}

function joinMesh(name: string, worker: Worker, serviceFilter?: ServiceFilter): () => void {
  meshProfiler.trackWorkerNode(worker, name);
  const unlink = attachPort(worker, serviceFilter);
  return () => {
    unlink();
    meshProfiler.untrackWorkerNode(worker);
    log.infoRemoteNoPii('calling unlisten on discovery peer');
  };
}

function reportExit(name: string, code: number, isRequested: boolean): void {
  if (isRequested) {
    log.warnRemoteNoPii('"%s" worker exit intentionally triggered with code = %d', name, code);
    return;
  }
  log.errorRemoteNoPii('%s worker exited with non-zero code = %d', name, code);
  if (!hasCrashReporterClient()) return;
  crashReporterClient.withScope((scope) => {
    scope.setTag('worker', name);
    scope.setTag('code', code);
    crashReporterClient.captureMessage('Worker exited with non-zero code', 'error');
  });
}

/** The limit is for the whole life of this process: a worker that fails that often has a fault. */
function restart(name: string, options: ThreadOptions, restarts: number): void {
  const { workerRestartDelayMs, workerRestartLimit } = buildSettings;
  if (restarts >= workerRestartLimit) {
    log.errorRemoteNoPii(
      '%s worker reached max restart attempts (%d); not restarting again',
      name,
      workerRestartLimit,
    );
    metrics.recordCountRemote('max_restart_attempts_reached', 1, { name });
    return;
  }
  updateWorker(name, { restartAttempts: restarts + 1 });
  log.infoRemoteNoPii('restarting %s worker in %dms', name, workerRestartDelayMs);
  setTimeout(() => launch(name, options, restarts + 1), workerRestartDelayMs);
}

function isWorkerError(message: unknown): message is WorkerErrorMessage {
  return isRecord(message) && message.type === errorChannels.WORKER_ERROR;
}

class WorkerExitError extends Error {
  override name = 'WorkerExitError';

  constructor(workerName: string, code: number) {
    super(`Worker "${workerName}" exited with non-zero code ${code}`);
  }
}

/** Its name is among those that the crash-free rate leaves out. */
class IntentionalWorkerCrash extends Error {
  override name = 'IntentionalWorkerCrash';

  constructor(workerName: string) {
    super(`The crash of worker "${workerName}" was requested`);
  }
}
