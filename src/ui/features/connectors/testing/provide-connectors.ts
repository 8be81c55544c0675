import { NEVER, of, Subject } from 'rxjs';
import { vi } from 'vitest';
import type { ConnectionRecord, ConnectorRecord } from '#api/records/connection.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import type { FeatureFlagRecord } from '#services/experimentation/contract.ts';
import type { QepEvent } from '#services/product-logging/contract.ts';
import type { SettingsService } from '#services/settings/contract.ts';
import { settingsDefaults } from '#services/settings/settings-defaults.ts';

/** The other processes as this feature sees them, with a cloud that a test can change. */
export function provideConnectors({
  flags = [],
  settings = { listenForSettings: () => of(settingsDefaults) as never },
}: {
  /** The feature flags that are on. */
  flags?: readonly string[];
  settings?: Partial<SettingsService>;
} = {}) {
  const others = startTestProcess();
  const changes = new Subject<ConnectionRecord[]>();
  const cloud = {
    connections: [] as ConnectionRecord[],
    connectors: [] as ConnectorRecord[],
    /** Answers the routes. */
    callApiV2: vi.fn(async (_route: string, _argument?: unknown): Promise<unknown> => ({})),
    events: [] as QepEvent[],
    /** The cloud can't be reached. */
    isAway: false,
    /** How often the page has asked for fresh connections. */
    refreshes: 0,
    /** Tells the page of changed connections. */
    tell: () => changes.next(cloud.connections),
  };
  const getConnections = async () => {
    if (cloud.isAway) throw new Error('away');
    return cloud.connections;
  };
  const refreshConnectionsList = async () => {
    await getConnections();
    cloud.refreshes += 1;
    cloud.tell();
    return cloud.connections;
  };
  others.provide('vesk-connectors', {
    getConnections,
    refreshConnectionsList,
    listConnectors: async () => cloud.connectors,
    getCachedOrListConnectors: async () => cloud.connectors,
    listenForConnections: () => changes,
  });
  others.provide('hvk-api', { callApiV2: cloud.callApiV2 as never });
  const records = flags.map(
    (featureName): FeatureFlagRecord => ({ featureName, source: 'experiment_kit', value: true }),
  );
  others.provide('experimentation', {
    getAllCachedOrFetchFeatureFlags: async () => records,
    listenForFeatures: () => NEVER,
  });
  others.provide('product-logging', {
    reportQepEvent: async (event) => {
      cloud.events.push(event);
      return event;
    },
  });
  others.provide('settings', settings);
  return { cloud, others };
}

export function connector(type: string, displayName: string, more = {}): ConnectorRecord {
  return {
    id_attrs: { id: `id-${type}`, type, platform: { '.tag': 'duarc' } },
    branding: { display_name: displayName },
    ...more,
  };
}

/** Of a user, synced and healthy, unless the further fields say otherwise. */
export function connection(type: string, id = `${type}-1`, more = {}): ConnectionRecord {
  return {
    id_attributes: { id, connector: { id: `id-${type}`, type, platform: { '.tag': 'duarc' } } },
    connection_status: { '.tag': 'connected' },
    branding: { display_name: type },
    ...more,
  };
}
