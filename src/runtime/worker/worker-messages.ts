import { isRecord } from '#mesh/is-record.ts';
import type { EnvironmentContext } from '#runtime/environment-context.ts';

/**
 * What the main process tells a worker thread, on the same port as the messages of the mesh. Of the
 * other kinds neither side takes notice.
 */
export type WorkerMessage<Parameters = unknown> =
  | WorkerRunnerInitMessage<Parameters>
  | { type: 'intentional-crash' }
  /** The version of the browser extension that is connected. */
  | { type: 'extension-version'; version: string };

/** The first one: the worker starts its service with it. */
export interface WorkerRunnerInitMessage<Parameters = unknown> {
  type: 'worker-runner-init';
  environmentContext: EnvironmentContext;
  /** What the worker's main function gets. */
  parameters: Parameters;
  workerName: string;
}

const types: readonly unknown[] = [
  'worker-runner-init',
  'intentional-crash',
  'extension-version',
] satisfies WorkerMessage['type'][];

/** Only the main process posts to a worker, so the fields are what their type says. */
export function isWorkerMessage<Parameters>(
  message: unknown,
): message is WorkerMessage<Parameters> {
  return isRecord(message) && types.includes(message.type);
}
