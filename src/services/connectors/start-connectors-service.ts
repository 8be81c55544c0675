/*
 * Fetches the user's connections and the catalogue of connectors from the cloud, keeps both in a
 * store and tells listeners when the joined list changes. Plain questions are answered from the
 * store until the lists expire; a refresh goes to the cloud, joins the two lists, and stores and
 * announces the result if it differs from the last one. Each kind of question takes turns, so that
 * an answer overtaken by a later one, or by a sign-out, changes nothing. While an app is in its
 * first sync, refreshes follow one another at growing intervals. Tearing down stops the job and
 * the planned look before it empties the store.
 */
import { deepEqual } from 'fast-equals';
import { Subject } from 'rxjs';
import type { ConnectionRecord, ConnectorRecord } from '#api/records/connection.ts';
import { provide } from '#mesh/services.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { registerPeriodicJob, unregisterPeriodicJob } from '#runtime/jobs/periodic-jobs.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { createMetrics } from '#runtime/metrics/metrics.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import { StorageWithDefaults } from '#runtime/storage/with-defaults.ts';
import type { ApiClient } from '#services/hvk-api/contract.ts';
import { registerLogoutCallback } from '#services/logout/client.ts';
import { AnswerTurns } from './answer-turns.ts';
import type { ConnectorsService } from './contract.ts';

const log = tagged('service-connectors');
const metrics = createMetrics('service-connectors');
const jobName = 'service-connectors/refresh-connections';

interface StoredLists {
  /** Connections by the id of their connector. */
  connectorConnections: Record<string, ConnectionRecord>;
  /** The cloud's last answers, and until when they count, in milliseconds since the epoch. */
  listConnectionsResponse: { connections?: ConnectionRecord[] };
  listConnectionsExpireMs: number;
  listConnectorsResponse: { connectors?: ConnectorRecord[] };
  listConnectorsExpireMs: number;
}

export function startConnectorsService(
  records: KvNamespace,
  api: Pick<ApiClient, 'callApiV2'>,
): Readonly<ConnectorsService> {
  // An expiry of 0 lies in the past, so the first question after a start with an empty store, or
  // after a sign-out, goes to the cloud.
  const store = new StorageWithDefaults<StoredLists>(records, {
    connectorConnections: {},
    listConnectionsResponse: {},
    listConnectionsExpireMs: 0,
    listConnectorsResponse: {},
    listConnectorsExpireMs: 0,
  });
  const changes$ = new Subject<ConnectionRecord[]>();
  // A refresh has turns of its own besides those of the two lists it asks for, since a plain
  // listing may overtake one of them without making the refresh as a whole out of date.
  const turns = {
    connections: new AnswerTurns(),
    connectors: new AnswerTurns(),
    refresh: new AnswerTurns(),
  };
  /** The connections that were announced last. */
  let latest: ConnectionRecord[] | undefined;

  const listConnections = async () => {
    const isWanted = turns.connections.begin();
    const response = await api.callApiV2('veskConnectorMetadataListConnections');
    // An overtaken answer isn't stored, but whoever asked for it still gets it.
    if (isWanted()) {
      // The lifetime counts from the answer, not from the question: a lifetime of 60,000 ms and an
      // answer at 1,000,000 make the list expire at 1,060,000.
      const listConnectionsExpireMs = Date.now() + buildSettings.connectorListsLifetimeMs;
      await store.assign({ listConnectionsResponse: response, listConnectionsExpireMs });
    }
    return response.connections ?? [];
  };
  const listConnectors = async () => {
    const isWanted = turns.connectors.begin();
    const response = await api.callApiV2('veskConnectorMetadataListConnectors');
    if (isWanted()) {
      const listConnectorsExpireMs = Date.now() + buildSettings.connectorListsLifetimeMs;
      await store.assign({ listConnectorsResponse: response, listConnectorsExpireMs });
    }
    return response.connectors ?? [];
  };
  const getCachedOrListConnections = async () => {
    const stored = await store.pick('listConnectionsResponse', 'listConnectionsExpireMs');
    // In the very millisecond of expiry the list is already old.
    if (Date.now() >= stored.listConnectionsExpireMs) return listConnections();
    return stored.listConnectionsResponse.connections ?? [];
  };
  const getCachedOrListConnectors = async () => {
    const stored = await store.pick('listConnectorsResponse', 'listConnectorsExpireMs');
    if (Date.now() >= stored.listConnectorsExpireMs) return listConnectors();
    return stored.listConnectorsResponse.connectors ?? [];
  };
  // Has no expiry and doesn't ask the cloud. It holds what the last announced refresh found, one
  // connection for each connector.
  const getCachedConnectorConnections = async () =>
    Object.values(await store.get('connectorConnections'));

  const refreshConnectionsList = async () => {
    const isWanted = turns.refresh.begin();
    try {
      // If either question fails, the refresh fails and announces nothing, though the other list
      // may have been stored by then.
      const lists = await Promise.all([listConnections(), listConnectors()]);
      const connections = joinConnectors(...lists);
      metrics.recordStatRemote('sync/count', connections.length);
      metrics.recordCountRemote('sync/status', 1, { status: 'success' });
      // A later question has been answered, or the user has signed out.
      if (!isWanted()) return latest ?? [];
      // Before the first announcement latest is undefined, which equals no list: even an empty
      // first answer is stored and announced.
      if (!deepEqual(connections, latest)) {
        latest = connections;
        // Stored before it is announced, so that a listener who then reads the stored map finds
        // the new connections in it.
        await store.set('connectorConnections', byConnectorId(connections));
        changes$.next(connections);
      }
      // Also needed when nothing has changed, as an app that is still syncing may look the same
      // from one refresh to the next.
      lookAgain(connections.some(isInFirstSync));
      return connections;
    } catch (error) {
      metrics.recordCountRemote('sync/status', 1, { status: 'error' });
      throw error;
    }
  };

  let nextLook: NodeJS.Timeout | undefined;
  let nextLookMs = buildSettings.connectorFirstSyncLookIntervalMs;
  /** Whoever has connected their calendar waits for their meetings: the job would find them minutes late. */
  function lookAgain(isMoreExpected: boolean) {
    // At most one look is planned. A refresh asked for from outside replaces the plan instead of
    // adding a second chain of looks.
    clearTimeout(nextLook);
    if (!isMoreExpected) {
      nextLookMs = buildSettings.connectorFirstSyncLookIntervalMs;
      return;
    }
    // After a failure the job goes on.
    nextLook = setTimeout(() => refreshConnectionsList().catch(() => undefined), nextLookMs);
    // With a first interval of 50 ms the waits are 50, 100, 200 and so on, up to the interval of
    // the periodic job. Once no first sync is left, the next series starts from the beginning.
    nextLookMs = Math.min(2 * nextLookMs, buildSettings.connectionsRefreshIntervalMs);
  }

  const cancelRefreshConnectionsJob = () => unregisterPeriodicJob(jobName);
  const tearDown = async () => {
    cancelRefreshConnectionsJob();
    lookAgain(false);
    // Comes before the store is emptied: an answer still on its way would otherwise write the old
    // user's connections back into it.
    for (const answers of Object.values(turns)) answers.endAll();
    latest = undefined;
    await store.clear();
    // The stream isn't completed, so windows that listen keep their subscription and hear of the
    // next user's connections.
    changes$.next([]);
  };
  registerLogoutCallback('vesk-connectors', async () => {
    log.debug('Handling logout in connectors service');
    await tearDown();
    log.debug('Done handling logout in connectors service');
  });

  return provide(
    'vesk-connectors',
    {
      listConnections,
      getCachedOrListConnections,
      listConnectors,
      getCachedOrListConnectors,
      getCachedConnectorConnections,
      // Prefers the full lists, from the store or the cloud. If one of them can't be had, it falls
      // back on the map, in which a second account at the same app is missing.
      async getConnections() {
        try {
          const lists = [getCachedOrListConnections(), getCachedOrListConnectors()] as const;
          return joinConnectors(...(await Promise.all(lists)));
        } catch (error) {
          const known = await getCachedConnectorConnections();
          // Nobody knows yet whether there are any.
          if (known.length === 0) throw error;
          return known;
        }
      },
      refreshConnectionsList,
      startRefreshConnectionsJob() {
        const interval = buildSettings.connectionsRefreshIntervalMs;
        registerPeriodicJob(jobName, interval, true, refreshConnectionsList);
      },
      cancelRefreshConnectionsJob,
      // A plain subject repeats nothing: who subscribes hears the next change, but not the present
      // list.
      listenForConnections: () => changes$,
      tearDown,
    },
    { dependencies: ['hvk-api', 'operational-metrics'] },
  );
}

/** An absent time doesn't mean that there was no sync yet. */
function isInFirstSync({ sync_status, connection_status }: ConnectionRecord): boolean {
  // A connection that isn't working would never finish its first sync, and would keep the quick
  // looks going.
  const isWorking = connection_status?.['.tag'] === 'connected';
  return isWorking && sync_status?.sync_progress?.last_successful_sync_time === '';
}

/** Connections of apps that the catalogue lacks have no connector. */
function joinConnectors(
  connections: readonly ConnectionRecord[],
  connectors: readonly ConnectorRecord[],
): ConnectionRecord[] {
  // Matched by type, not by id. If two connectors share a type, the later one counts.
  const byType = new Map(connectors.map((connector) => [connector.id_attrs?.type, connector]));
  return connections.map((connection) => {
    const connector = byType.get(connection.id_attributes?.connector?.type);
    return connector ? { ...connection, connector } : connection;
  });
}

/** Connections by connector. Of several accounts at one app the last stays. */
function byConnectorId(connections: readonly ConnectionRecord[]): Record<string, ConnectionRecord> {
  return Object.fromEntries(
    connections.flatMap((connection) => {
      // A connection without a connector id is left out of the map, though the announced list has
      // it. 'slack a' and 'slack b' both go under c-slack, where 'slack b' stays.
      const id = connection.id_attributes?.connector?.id;
      return id ? [[id, connection]] : [];
    }),
  );
}
