import { type MessagePort, parentPort } from 'node:worker_threads';
import { attachPort, type ServiceFilter } from '#mesh/services.ts';
import { setEnvironmentContext } from '#runtime/environment.ts';
import { startCrashReporting } from '#runtime/errors/crash-reporting.ts';
import { failureText } from '#runtime/errors/failure-texts.ts';
import {
  ensureErrorObject,
  reportNonFatalError,
  setupErrorHandlingContext,
} from '#runtime/errors/report.ts';
import { configureLogReporters } from '#runtime/logging/configure.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { isSingleThreadedMode } from './single-threaded-mode.ts';
import { isWorkerMessage, type WorkerRunnerInitMessage } from './worker-messages.ts';

/** Starts the worker's service with the parameters that the main process has for it. */
export type WorkerMain<Parameters = never> = (parameters: Parameters) => unknown;

export type ImportWorkerModule<Parameters = never> = () => Promise<{
  default: WorkerMain<Parameters>;
}>;

export interface WorkerRunnerOptions {
  /** Called when the worker knows its environment; not waited for. */
  loadTranslations: () => Promise<unknown>;
  joinMesh?: boolean;
  /** The services that may be offered to the worker. */
  serviceFilter?: ServiceFilter;
}

const log = tagged('workers');
let extensionVersion: string | undefined;

/** The version of the browser extension that is connected; "" after it has left. */
export function getExtensionVersion(): string | undefined {
  return extensionVersion;
}

/**
 * Makes this thread a member of the mesh and runs its main function as soon as the main process has
 * told what that needs. Called once, at the end of the worker's script.
 */
export function initWorkerRunner<Parameters>(
  main: WorkerMain<Parameters>,
  { loadTranslations, joinMesh = true, serviceFilter }: WorkerRunnerOptions,
): void {
  if (isSingleThreadedMode()) {
    log.infoRemoteNoPii(
      'Not waiting for the worker to start because this is SINGLE_THREADED_MODE!',
    );
    return;
  }
  if (!parentPort) return;
  const port = parentPort;
  if (!process.env.VITEST_WORKER_ID) startCrashReporting();
  if (joinMesh) attachPort(port, serviceFilter);
  port.on('message', (message: unknown) => {
    if (!isWorkerMessage<Parameters>(message)) return;
    switch (message.type) {
      case 'worker-runner-init':
        start(port, message);
        loadTranslations().catch((error: unknown) =>
          reportNonFatalError(ensureErrorObject(error), failureText('failed_to_start_worker')),
        );
        run(main, message.parameters);
        break;
      case 'intentional-crash':
        reportNonFatalError(new Error('Intentional worker crash requested'));
        process.exit(1);
        break;
      case 'extension-version':
        extensionVersion = message.version;
        // Pages have the same function, so code for both needn't know where it runs.
        Object.assign(globalThis, { getExtensionVersion });
        break;
    }
  });
}

function start(
  parentPort: MessagePort,
  { environmentContext, workerName }: WorkerRunnerInitMessage,
): void {
  setEnvironmentContext(environmentContext);
  configureLogReporters();
  setupErrorHandlingContext({
    app: 'pelloc',
    process: 'worker',
    parentPort,
    workerName,
  });
}

/** What the main function starts reports its own failures later on; they end the thread. */
function run<Parameters>(main: WorkerMain<Parameters>, parameters: Parameters): void {
  try {
    main(parameters);
  } catch (error) {
    reportNonFatalError(ensureErrorObject(error));
  }
}
