/*
 * Builds once what services and workers need to start: paths, stores, the token key and the
 * environment. The database is opened first, as the environment keeps a namespace in it; the
 * stores and reporters are put together last, from what is then at hand.
 */
import { join } from 'node:path';
import type { Host } from '#host/host.ts';
import { getp } from '#mesh/services.ts';
import { JsonFileStore } from '#runtime/storage/node/json-file-store.ts';
import { openKvStorage } from '#runtime/storage/node/kv-database.ts';
import { userDataFiles } from '#runtime/user-data-files.ts';
import { buildEnvironmentContext } from '#services/environment-context/build-environment-context.ts';
import { LeftWork } from '#services/logout/left-work.ts';
import { MetricsReporter } from '#services/operational-metrics/metrics-reporter.ts';
import type { Surroundings } from '#services/start-row.ts';
import { loadTokenKey } from '#services/vesk-auth/token-key.ts';
import { applicationFiles } from '../application-files.ts';
import { ownerNamespace, readOwner } from '../exit/follow-owner.ts';

export async function prepareSurroundings(
  host: Host,
  firstPage: Promise<void>,
): Promise<Surroundings> {
  // Takes only names listed in userDataFiles; the files lie directly under the user-data path of
  // the host.
  const pathOf = (name: keyof typeof userDataFiles) =>
    join(host.app.userDataPath, userDataFiles[name]);
  const database = await openKvStorage(pathOf('database'));
  // Neither needs the other, so they load side by side. If one fails, the whole preparation
  // rejects.
  const [environment, tokenKey] = await Promise.all([
    buildEnvironmentContext(host.app, database('environment-context'), firstPage),
    loadTokenKey(host.secrets, pathOf('tokenKey')),
  ]);
  const records = new JsonFileStore(pathOf('records'));
  // The bare file store. The property of the same name below is the LeftWork built on top of it.
  const leftWork = new JsonFileStore(pathOf('leftWork'));
  return {
    host,
    environment,
    metricsReporter: new MetricsReporter({ environment, api: getp('hvk-api') }),
    tokenKey,
    records,
    leftWork: new LeftWork({
      namespaceOf: (accountId) => leftWork.namespace(accountId),
      // A function and not a value: the owner is looked up in the records when LeftWork asks, not
      // now.
      getOwner: () => readOwner(records.namespace(ownerNamespace)),
    }),
    database,
    workerBoot: applicationFiles.workerBoot,
    pathOf,
  };
}
