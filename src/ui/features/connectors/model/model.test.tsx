/*
 * Checks the connectors' model in two ways. Most tests feed plain records to a function and
 * compare the answer: what a connection's info says, which type a spelling stands for, how an app
 * is described, which rows remain. The last one renders the hook and the atoms together over the
 * provided cloud, changes the list there, tells of it and polls until the components have caught
 * up. There the order counts: the list is set first, then told.
 */
import { useAtomValue } from 'jotai';
import { expect, test } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import { getConnectorRegistryEntry, getConnectorType } from '../registry/connector-registry.ts';
import { getConnectorInfoDisplayName, toConnectorSlug } from '../registry/connector-texts.ts';
import { connection, connector, provideConnectors } from '../testing/provide-connectors.ts';
import { withoutFurtherAccounts } from './combined-connections.ts';
import { getConnectionInfo, getConnectorDescription } from './connection-info.ts';
import { connectionsByTypeAtom, connectionsListByTypeAtom } from './connection-states.ts';
import type { ConnectorEntry } from './connector-records.ts';
import { useConnectors } from './use-connectors.ts';

/**
 * Set up once for the file, so the tests share this cloud; the last one sets its list before it
 * renders.
 */
const { cloud } = provideConnectors();
/**
 * Metadata by which a connection counts as the team's, spread or passed into records below.
 */
const ofTeam = { owner: { owner: { '.tag': 'team' } } };
/**
 * An empty time means that no sync has succeeded yet, which differs from an absent one. Further
 * progress fields, such as a start time, come in through `more`.
 */
const synced = (last_successful_sync_time: string, more = {}) => ({
  sync_status: { sync_progress: { last_successful_sync_time, ...more } },
});

// Each row has the fields laid over a plain connection, then the part of the info that they
// decide. Rows two and three differ just in the last successful time: with '' the running sync is
// the initial one, with 'then' it's a later one. In the last two rows the second owner comes from
// the descendant, and is null where there is none.
test.each([
  [{}, { authenticated: true, isSyncInProgress: false, connectionOwner: null }],
  [synced('', { start_time: 'now' }), { isSyncInProgress: true, isInitialSyncInProgress: true }],
  [
    synced('then', { start_time: 'now' }),
    { isSyncInProgress: true, isInitialSyncInProgress: false },
  ],
  [
    { ...synced(''), connection_status: { '.tag': 'reauth' } },
    { isReauth: true, isSyncInProgress: false, isInitialSyncInProgress: false },
  ],
  [{ metadata: { display_identifier: 'maya' } }, { connectedEmail: null }],
  [{ metadata: { display_identifier: 'maya@a.example' } }, { connectionOwner: 'maya@a.example' }],
  [{ metadata: ofTeam }, { teamConnector: true, connectionOwner: 'managed by admin' }],
  [
    {
      metadata: ofTeam,
      branding: { display_name: '*Slack' },
      descendant: { metadata: { display_identifier: 'maya@a.example' } },
    },
    { federatedConnectorOwners: ['managed by admin (public)', 'maya@a.example (private)'] },
  ],
  [
    { metadata: ofTeam, branding: { display_name: 'Slack' } },
    { federatedConnectorOwners: ['managed by admin (public)', null], childConnection: null },
  ],
])('of a connection with %j it says %j', (more, info) => {
  // Matches a part of the object, so a row names just the fields it is about.
  expect(getConnectionInfo(connection('slack', 'a', more))).toMatchObject(info);
});

// Spellings with and without underscores or a prefix lead to one registered type. An unknown one
// stays as it is and has no name.
test.each([
  ['google_drive', 'googledrive', 'Google Drive'],
  ['confluence', 'confluence_cloud', 'Confluence'],
  ['figma', 'custom.figma', 'Figma'],
  ['googlecalendar', 'googleCalendar', 'Google Calendar'],
  ['made_up', 'made_up', ''],
])('%s is the type %s, named "%s"', (spelling, type, name) => {
  expect(getConnectorType(spelling)).toBe(type);
  expect(getConnectorInfoDisplayName({ connectorName: spelling })).toBe(name);
  // Holds for 'made_up' too: an unknown type still gets an icon to draw.
  expect(getConnectorRegistryEntry(spelling).icon).toBeTypeOf('function');
});

test('apps are described by what is in them, and named in addresses', () => {
  expect(getConnectorDescription(connector('custom.figma', 'Figma'))).toBe(
    'Design files and prototypes',
  );
  // With a type that the registry has no description for, the text from the branding is used.
  const branding = { brief_description: 'Ours' };
  expect(getConnectorDescription(connector('none', 'None', { branding }))).toBe('Ours');
  // The slug drops the leading '*' and the 'custom.' prefix, and turns the space into a hyphen.
  expect(['Google Drive', '*Slack', 'custom.figma'].map(toConnectorSlug)).toEqual([
    'google-drive',
    'slack',
    'figma',
  ]);
});

test('of several accounts at an app that may have them the first has the row', () => {
  const entries: ConnectorEntry[] = [
    connection('gmail', '1'),
    connection('slack', '2'),
    connection('gmail', '3'),
    connector('gmail', 'Gmail'),
  ];
  // Gives positions instead of records, which works because the entries that remain are the same
  // objects as before.
  const kept = (types: string[]) =>
    withoutFurtherAccounts(entries, types).map((entry) => entries.indexOf(entry));
  // With '*' the second gmail connection, at 2, goes, while the gmail connector at 3 stays, since
  // it is no account.
  expect(kept(['*'])).toEqual([0, 1, 3]);
  // Gmail isn't among the types here, so both of its accounts keep their rows.
  expect(kept(['slack'])).toEqual([0, 1, 2, 3]);
});

test('components follow the connections, and what is to be said of them', async () => {
  cloud.connections = [connection('jira', 'a'), connection('jira', 'b')];
  const { result } = await renderHook(() => ({
    ...useConnectors({ includeAdminManagedHavlundInitialSyncConnections: true }),
    byType: useAtomValue(connectionsByTypeAtom),
    listByType: useAtomValue(connectionsListByTypeAtom),
  }));
  await expect.poll(() => result.current.connections.length).toBe(2);
  // Of two connections of one type the map by type holds the later, 'b'; the list by type keeps
  // both.
  await expect.poll(() => result.current.byType.get('jira')?.id_attributes?.id).toBe('b');
  expect(result.current.listByType.get('jira')).toHaveLength(2);

  const jira = connector('jira', 'Jira');
  // One record for each case: 'a' is the user's and expired, 'b' needs a new sign-in but is the
  // team's, 'c' is in its first sync, 'd' is too but doesn't count as the team's, and 'e' counts
  // because of the option given above. Only 'a' carries a connector, hence the single entry
  // expected in `connectors`.
  cloud.connections = [
    connection('jira', 'a', { connector: jira, connection_status: { '.tag': 'expired' } }),
    connection('slack', 'b', { metadata: ofTeam, connection_status: { '.tag': 'reauth' } }),
    connection('gmail', 'c', synced('')),
    connection('notion', 'd', { metadata: ofTeam, ...synced('') }),
    connection('havlund', 'e', { metadata: ofTeam, ...synced('') }),
  ];
  cloud.tell();
  await expect.poll(() => result.current.connections.length).toBe(5);
  expect(result.current).toMatchObject({
    connectors: [jira],
    hasExpiredConnections: true,
    // Only administrators can do something about that one.
    hasReauthConnections: false,
    syncingConnections: [{ id_attributes: { id: 'c' } }, { id_attributes: { id: 'e' } }],
  });
});
