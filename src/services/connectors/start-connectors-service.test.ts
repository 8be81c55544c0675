import { Subject } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import type { ConnectionRecord } from '#api/records/connection.ts';
import { getp } from '#mesh/services.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { startService } from '#runtime/service-starter.ts';
import { openKvStorage } from '#runtime/storage/node/kv-database.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import type { LogoutReason } from '../logout/contract.ts';
import { startConnectorDesktopAuthService } from './start-connector-desktop-auth-service.ts';
import { startConnectorsService } from './start-connectors-service.ts';

const slack = { id_attrs: { id: 'c-slack', type: 'slack' }, branding: { display_name: 'Slack' } };
/**
 * The arrow function matters: map would hand a bare connection the index as its second argument,
 * which is the status.
 */
const connectionsOf = (...ids: string[]) => ids.map((id) => connection(id));
/** The id of a connection begins with the type of its connector. */
const connection = (id: string, status = 'connected'): ConnectionRecord => {
  // For 'slack a' the type is slack and the id of the connector c-slack, which is also the id that
  // the sign-in tests wait for.
  const [type = ''] = id.split(' ');
  return {
    id_attributes: { id, connector: { id: `c-${type}`, type } },
    connection_status: { '.tag': status as 'connected' },
  };
};

let cloud: {
  connections: ConnectionRecord[];
  fails?: boolean;
  /** The cloud's answers wait for this. */
  isSlow?: Promise<void> | undefined;
  /**
   * Counts failed calls too. A refresh makes two, one for the connections and one for the
   * connectors.
   */
  calls: number;
};
const signOuts = new Subject<LogoutReason>();
const completeService = vi.fn();
const window = startTestProcess();
window.provide('hvk-api', {
  async callApiV2(route: string) {
    cloud.calls += 1;
    // Read before the wait below, so a slow answer carries the list of the moment at which it was
    // asked for.
    const { connections } = cloud;
    if (cloud.fails) throw new Error('offline');
    await cloud.isSlow;
    // The catalogue knows Slack alone: connections of gmail and jira stay without a connector
    // record.
    return (route.endsWith('Connections') ? { connections } : { connectors: [slack] }) as never;
  },
});
// A sign-out is played by sending a reason through signOuts; completeService shows when a service
// has finished with it.
window.provide('logout', { registerService: () => signOuts, completeService });
window.provide('operational-metrics', { countersBatch: () => {}, statsBatch: () => {} });
// The service reads this when it starts and again whenever its looks are reset, so it has to be
// set before the start.
Object.assign(buildSettings, { connectorFirstSyncLookIntervalMs: 50 });
const records = (await openKvStorage(':memory:'))('connectors');
await startService(
  'vesk-connectors',
  () => startConnectorsService(records, getp('hvk-api')),
  'nonFatal',
);
await startService(
  'connector-desktop-auth',
  () => startConnectorDesktopAuthService(getp('vesk-connectors')),
  'nonFatal',
);
const service = window.getp('vesk-connectors');
const signIns = window.getp('connector-desktop-auth');

beforeEach(async () => {
  cloud = { connections: [], calls: 0 };
  // Empties the store, forgets the last announced list and stops a planned look, so that nothing
  // of one test reaches the next.
  await service.tearDown();
});

test('every window hears of what has changed, each connection with its connector', async () => {
  const told: ConnectionRecord[][] = [];
  const following = window
    .get('vesk-connectors')
    .listenForConnections()
    .subscribe((list) => void told.push(list));
  cloud.connections = connectionsOf('slack a', 'slack b', 'gmail a');
  const [first, second, other] = cloud.connections;
  // The gmail connection is expected just as the cloud gave it, since the catalogue lacks its app.
  const joined = [{ ...first, connector: slack }, { ...second, connector: slack }, other];
  await vi.waitFor(async () => {
    // The first refresh may run before the stream has begun.
    await service.tearDown();
    expect(await service.refreshConnectionsList()).toEqual(joined);
    expect(told).toContainEqual(joined);
  }, 20_000);
  // What comes after this count must be one empty list: the first refresh below finds nothing new
  // and must not be heard, the second one finds that the connections are gone.
  const count = told.length;
  await service.refreshConnectionsList();
  cloud.connections = [];
  await service.refreshConnectionsList();
  await vi.waitFor(() => expect(told.slice(count)).toEqual([[]]), 20_000);
  following.unsubscribe();
});

test('windows hear soon that an app has been read for the first time', async () => {
  const connected = connection('slack a');
  const syncedAt = (last_successful_sync_time: string): ConnectionRecord => {
    return { ...connected, sync_status: { sync_progress: { last_successful_sync_time } } };
  };
  // The empty time marks a connected app whose first sync is still running, which makes the
  // service look again by itself after 50 ms.
  cloud.connections = [syncedAt('')];
  const told = vi.fn();
  const following = window.get('vesk-connectors').listenForConnections().subscribe(told);
  await service.refreshConnectionsList();
  // No refresh is asked for after this change. Only the planned look can bring the new time to the
  // window.
  cloud.connections = [syncedAt('2027-01-04T08:00:00Z')];
  const expected = [expect.objectContaining(cloud.connections[0] ?? {})];
  await vi.waitFor(() => expect(told).toHaveBeenLastCalledWith(expected), 20_000);
  following.unsubscribe();
});

test('who gets a slow answer hears what a later question has found', async () => {
  const slow = Promise.withResolvers<void>();
  Object.assign(cloud, { connections: connectionsOf('slack old'), isSlow: slow.promise });
  const first = service.refreshConnectionsList();
  // Both questions of the first refresh are now with the cloud and hold the old list, so the
  // change below can't reach them.
  await vi.waitFor(() => expect(cloud.calls).toBe(2), 20_000);
  Object.assign(cloud, { connections: connectionsOf('slack new'), isSlow: undefined });
  const second = await service.refreshConnectionsList();
  slow.resolve();
  // The first refresh got 'slack old' from the cloud, but hands out the list that the second one
  // has announced.
  expect(await first).toEqual(second);
  expect(second).toMatchObject([{ id_attributes: { id: 'slack new' } }]);
});

test('asks the cloud again only for old lists, and does without it when it is away', async () => {
  cloud.connections = connectionsOf('slack a', 'slack b');
  await service.refreshConnectionsList();
  // From here on an answer with two connections can only come from the store.
  cloud.connections = [];
  cloud.calls = 0;
  expect(await service.getConnections()).toHaveLength(2);
  expect(await service.getCachedOrListConnectors()).toEqual([slack]);
  expect(cloud.calls).toBe(0);
  // This map has one place for each connector, and 'slack b' came after 'slack a'.
  expect(await service.getCachedConnectorConnections()).toMatchObject([
    { id_attributes: { id: 'slack b' } },
  ]);

  // A day later both stored lists have expired. The clock stands still until it is restored.
  const now = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 24 * 60 * 60_000);
  cloud.fails = true;
  await expect(service.getCachedOrListConnections()).rejects.toThrow('offline');
  // The full lists can't be had, so the map steps in, with one connection instead of two.
  expect(await service.getConnections()).toHaveLength(1);
  cloud.fails = false;
  // An empty answer from the cloud is an answer: the map isn't used for it.
  expect(await service.getConnections()).toEqual([]);
  now.mockRestore();
});

test('who signs out leaves nothing, not even an answer that is still to come', async () => {
  cloud.connections = connectionsOf('slack a');
  await service.refreshConnectionsList();
  // Not awaited, so that the sign-out comes while the refresh is under way.
  const answers = service.refreshConnectionsList();
  signOuts.next('user--menu');
  await vi.waitFor(() => expect(completeService).toHaveBeenCalledWith('vesk-connectors'), 20_000);
  await answers;
  // With the cloud away, anything left in the store would be given out here. The error proves that
  // both the lists and the map are empty.
  cloud.fails = true;
  await expect(service.getConnections()).rejects.toThrow('offline');
});

test('coming back from the browser settles all that is waited for', async () => {
  cloud.connections = connectionsOf('slack old', 'jira old');
  await service.refreshConnectionsList();
  const waits = ['c-slack', 'c-jira', 'c-gmail'].map((id) =>
    signIns.waitForDesktopConnectorAuth(id).then(
      ({ connectionId }) => connectionId,
      (error: Error) => error.message,
    ),
  );
  // Only Slack has a connection that wasn't there before. 'jira old' is known already and gmail
  // has none, so both are turned down.
  cloud.connections = connectionsOf('slack old', 'jira old', 'slack new');
  expect(await signIns.resolvePendingConnectorAuths()).toEqual({
    resolvedConnectorIds: ['c-slack'],
    rejectedConnectorIds: ['c-jira', 'c-gmail'],
  });
  expect(await Promise.all(waits)).toEqual([
    'slack new',
    'Connection not found',
    'Connection not found',
  ]);
  cloud.calls = 0;
  expect(await signIns.resolvePendingConnectorAuths()).toEqual({
    resolvedConnectorIds: [],
    rejectedConnectorIds: [],
  });
  // With nobody waiting, there is no reason to ask the cloud.
  expect(cloud.calls).toBe(0);
});

// A link may name a connection that was there before, as in the first case. An unknown, empty or
// absent id ends the wait with an error instead of leaving it open.
test.each([
  ['c-slack', 'slack old', 'slack old'],
  ['c-slack', 'made up', 'Connection not found'],
  ['', '', 'Connection not found'],
  [null, null, 'Connection not found'],
])('a link with %j and %j gives %j', async (connectorId, connectionId, expected) => {
  cloud.connections = connectionsOf('slack old');
  await service.refreshConnectionsList();
  const wait = signIns.waitForDesktopConnectorAuth('c-slack').then(
    (answer) => answer.connectionId,
    (error: Error) => error.message,
  );
  await signIns.completeDesktopConnectorAuth(connectorId, connectionId);
  expect(await wait).toBe(expected);
});

test('who connects several apps side by side comes back for one after the other', async () => {
  cloud.connections = [];
  await service.refreshConnectionsList();
  const jira = signIns.waitForDesktopConnectorAuth('c-jira');
  // The two waits share the group 'suite', while the one for jira stands alone.
  const suite = ['c-slack', 'c-gmail'].map((id) =>
    signIns.waitForDesktopConnectorAuth(id, 'suite').catch((error: Error) => error.message),
  );
  cloud.connections = connectionsOf('slack new');
  await signIns.completeDesktopConnectorAuth('c-slack', 'slack new');
  // One link settles the whole group: Slack is connected, gmail is not. The wait for jira goes on
  // until its own link comes.
  expect(await Promise.all(suite)).toEqual([{ connectionId: 'slack new' }, 'Connection not found']);
  cloud.connections = connectionsOf('slack new', 'jira new');
  await signIns.completeDesktopConnectorAuth('c-jira', 'jira new');
  expect(await jira).toEqual({ connectionId: 'jira new' });
});

test('an app is connected although the browser keeps the link to itself', async () => {
  const interval = buildSettings.connectorSignInLookIntervalMs;
  Object.assign(buildSettings, { connectorSignInLookIntervalMs: 5 });
  cloud.connections = connectionsOf('slack old');
  await service.refreshConnectionsList();
  const settled = vi.fn();
  const wait = signIns.waitForDesktopConnectorAuth('c-slack').then(settled);
  // Counted from here, so that the calls of the refresh above don't pass for looks of the service.
  cloud.calls = 0;
  // The service has looked, and what was there before isn't what the user waits for.
  await expect.poll(() => cloud.calls).toBeGreaterThan(4);
  expect(settled).not.toHaveBeenCalled();
  // No link is completed in this test; the new connection has to be found by looking.
  cloud.connections = connectionsOf('slack old', 'slack new');
  await wait;
  expect(settled).toHaveBeenCalledWith({ connectionId: 'slack new' });
  Object.assign(buildSettings, { connectorSignInLookIntervalMs: interval });
});

test('nobody waits for ever for a closed tab', async () => {
  const limit = buildSettings.connectorSignInTimeLimitMs;
  Object.assign(buildSettings, { connectorSignInTimeLimitMs: 1 });
  await expect(signIns.waitForDesktopConnectorAuth('c-slack')).rejects.toThrow();
  Object.assign(buildSettings, { connectorSignInTimeLimitMs: limit });
  // The wait that ran out is no longer pending, otherwise c-slack would be turned down a second
  // time here.
  expect((await signIns.resolvePendingConnectorAuths()).rejectedConnectorIds).toEqual([]);
});
