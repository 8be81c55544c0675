import { join } from 'node:path';
import type { Host } from '#host/host.ts';
import { getp } from '#mesh/services.ts';
import type { EnvironmentContext } from '#runtime/environment-context.ts';
import { JsonFileStore } from '#runtime/storage/node/json-file-store.ts';
import { type KvStorage, openKvStorage } from '#runtime/storage/node/kv-database.ts';
import { buildEnvironmentContext } from '#services/environment-context/build-environment-context.ts';
import { MetricsReporter } from '#services/operational-metrics/metrics-reporter.ts';
import { loadTokenKey } from '#services/vesk-auth/token-key.ts';
import { userDataFiles } from '../user-data-files.ts';

/** What services are made from. */
export interface Surroundings {
  host: Host;
  environment: EnvironmentContext;
  /** Small records in one file, which only this process uses. */
  records: JsonFileStore;
  /** Namespaces of the database that all processes share. */
  database: KvStorage;
  metricsReporter: MetricsReporter;
  /** For the workers that keep tokens in the database. */
  tokenKey: string;
  /** Path of something in the user-data folder. */
  pathOf(name: keyof typeof userDataFiles): string;
}

export async function prepareSurroundings(host: Host): Promise<Surroundings> {
  const pathOf = (name: keyof typeof userDataFiles) =>
    join(host.app.userDataPath, userDataFiles[name]);
  const database = await openKvStorage(pathOf('database'));
  const [environment, tokenKey] = await Promise.all([
    buildEnvironmentContext(host.app, database('environment-context')),
    loadTokenKey(host.secrets, pathOf('tokenKey')),
  ]);
  return {
    host,
    environment,
    metricsReporter: new MetricsReporter({ environment, api: getp('hvk-api') }),
    tokenKey,
    records: new JsonFileStore(pathOf('records')),
    database,
    pathOf,
  };
}
