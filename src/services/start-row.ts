import type { Host } from '#host/host.ts';
import type { ServiceName } from '#mesh/services.ts';
import type { EnvironmentContext } from '#runtime/environment-context.ts';
import type { ServiceFailureLevel } from '#runtime/service-starter.ts';
import type { JsonFileStore } from '#runtime/storage/node/json-file-store.ts';
import type { KvStorage } from '#runtime/storage/node/kv-database.ts';
import type { userDataFiles } from '#runtime/user-data-files.ts';
import type { ImportWorkerModule } from '#runtime/worker/bootstrap.ts';
import type { LeftWork } from './logout/left-work.ts';
import type { MetricsReporter } from './operational-metrics/metrics-reporter.ts';

/**
 * How a service of the main process starts. Each has its row in `row.ts` beside it; the registry of
 * the main process says when its turn comes.
 */
export interface ServiceRow {
  service: ServiceName;
  /** How bad it is when the service doesn't start. */
  level: ServiceFailureLevel;
  /** The service stays away when this one, which comes earlier, couldn't start. */
  needs?: ServiceName;
  start(surroundings: Surroundings): unknown;
}

/** How a worker starts: a thread of its own, for what would hold up the others. */
export interface WorkerRow<Parameters = never> {
  worker: string;
  /** The module whose main function starts the worker's services. Loaded in its own thread only. */
  importModule: ImportWorkerModule<Parameters>;
  /** What its main function gets. */
  parameters(surroundings: Surroundings): Parameters;
  /**
   * Megabytes for what soon goes away. Only for a thread that makes much of that while the user waits:
   * with less it stops more often to clear it.
   */
  youngMemoryMB?: number;
}

/** What services are made from. */
export interface Surroundings {
  host: Host;
  environment: EnvironmentContext;
  /** Small records in one file, which only this process uses. */
  records: JsonFileStore;
  /** Namespaces of the database that all processes share. */
  database: KvStorage;
  leftWork: LeftWork;
  metricsReporter: MetricsReporter;
  /** Key for the workers that keep tokens in the database. */
  tokenKey: string;
  /** The script that every thread begins with, for workers that start others. */
  workerBoot: string;
  /** Path of something in the user-data folder. */
  pathOf(name: keyof typeof userDataFiles): string;
}
