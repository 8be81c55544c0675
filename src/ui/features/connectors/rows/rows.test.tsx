/*
 * Checks the rows in a real browser and the functions behind them against a shared store and a
 * mocked cloud. The first tests render the row's end and its status line with various props and
 * look at what a user finds there. The later ones call the reconnect and disconnect functions
 * directly and compare the returned flag, the message shown and what is left in the store.
 */
import { getDefaultStore } from 'jotai';
import { expect, test, vi } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { connectionsAtom } from '../model/connection-states.ts';
import type { ConnectorConnection } from '../model/connector-records.ts';
import { connection, connector, provideConnectors } from '../testing/provide-connectors.ts';
import { ConnectorActionContent } from './connector-action-content.tsx';
import { ConnectorStatusSubtext } from './connector-status-subtext.tsx';
import { disconnectConnection } from './disconnect-connection.ts';
import { useRequestConnect } from './pending-connect-request.ts';
import { reconnectConnection } from './reconnect-connection.ts';
import type { ConnectorRowProps } from './row-props.ts';
import { formatSyncedAgo } from './synced-ago.ts';

// Vitest moves this above the imports, so the functions under test get the mock, and its last call
// tells which message was shown.
vi.mock('#ui/design/snackbar/show-snackbar.tsx', () => ({ showSnackbar: vi.fn() }));

const { cloud } = provideConnectors();
const jira = connector('jira', 'Jira');
const slack = connector('slack', 'Slack');
/**
 * These helpers are partial records, spread together and passed as the third argument of
 * connection to override its fields.
 */
const status = (tag: string) => ({ connection_status: { '.tag': tag } });
const ofTeam = { metadata: { owner: { owner: { '.tag': 'team' } } } };
const upgrade = { upgrade_available: true };
const teamSlack = { ...ofTeam, branding: { display_name: 'Slack' } };
const syncing = { sync_status: { sync_progress: { last_successful_sync_time: '' } } };
/**
 * Shared by the tests below. The check that nothing was disconnected yet relies on no earlier test
 * having done so.
 */
const noActions = {
  onConnect: vi.fn(async () => {}),
  onReconnect: vi.fn(),
  onDisconnect: vi.fn(),
};

// Each entry has a name, the props that differ from a plain row for Jira, and the buttons expected
// in the order of the page. An empty list means that the row offers no button, though it may show
// a sign.
test.each<[string, Partial<ConnectorRowProps>, string[]]>([
  ['nothing', { connector: jira }, ['Connect']],
  [
    'a healthy connection',
    { connection: connection('jira') },
    ['Connected', 'More actions for jira'],
  ],
  ['a pointer', { connection: connection('jira'), isHovered: true }, ['More actions for jira']],
  ['reauth, compact', { connection: connection('jira', 'a', status('reauth')) }, ['Reconnect']],
  [
    'reauth, full',
    { connection: connection('jira', 'a', status('reauth')), variant: 'full', isHovered: true },
    ['Reconnect', 'More actions for jira'],
  ],
  [
    'an upgrade',
    { connection: connection('jira', 'a', upgrade), variant: 'full' },
    ['Upgrade available', 'More actions for jira'],
  ],
  [
    'an upgrade for the team',
    { connection: connection('jira', 'a', { ...upgrade, ...ofTeam }) },
    ['Connected', 'More actions for jira'],
  ],
  [
    'an upgrade for its administrator',
    { connection: connection('jira', 'a', { ...upgrade, ...ofTeam }), isAdminConnector: true },
    ['Upgrade available'],
  ],
  [
    'a first sync of the team',
    { connection: connection('jira', 'a', { ...syncing, ...ofTeam }), isAdminConnector: true },
    [],
  ],
  [
    'the same beside an app of one’s own',
    {
      connection: connection('jira', 'a', { ...syncing, ...ofTeam }),
      isAdminConnector: true,
      canAddIndividualConnection: true,
      individualConnector: slack,
    },
    ['Connect'],
  ],
  [
    'public Slack alone',
    { connector: slack, connection: connection('slack', 'a', teamSlack), isAdminConnector: true },
    ['Upgrade available'],
  ],
  [
    'two servers',
    {
      connector: connector('remote_mcp', 'Tools'),
      connectionsForType: [connection('remote_mcp', 'a'), connection('remote_mcp', 'b')],
    },
    ['Manage connections'],
  ],
])('a row with %s offers what can be done', async (_name, props, names) => {
  // The props of the case come last, so they can replace both the connector and the callbacks.
  const screen = await renderInTheme(
    <ConnectorActionContent connector={jira} {...noActions} {...props} />,
  );
  // A quiet menu is only clipped, not hidden from assistive technology, so it is found here even
  // without a pointer. That is why a healthy connection has two names.
  const buttons = screen.getByRole('button').elements();
  expect(buttons.map((it) => it.getAttribute('aria-label') ?? it.textContent)).toEqual(names);
});

test('a row begins by itself to connect the app that the user was sent for, once', async () => {
  const onConnect = vi.fn(async () => {});
  // Both rows share one callback, so a row that starts without being asked for would show up as a
  // second call.
  const rows = [jira, slack].map((it) => (
    <ConnectorActionContent
      key={it.id_attrs?.type}
      connector={it}
      {...noActions}
      onConnect={onConnect}
    />
  ));
  const { result } = await renderHook(useRequestConnect);
  // Asked for before any row is mounted, as when the user is sent here from another page.
  result.current('jira');
  const screen = await renderInTheme(rows);
  // The connecting starts in an effect, so the call is waited for.
  await expect.poll(() => onConnect.mock.calls).toEqual([[jira]]);
  // Unmounting throws away the row's own mark of having begun. That the second rendering stays
  // quiet proves that the request itself was removed.
  await screen.unmount();
  await renderInTheme(rows);
  expect(onConnect).toHaveBeenCalledOnce();
});

test('the keyboard stays with an app whose row moves to another list', async () => {
  const row = (key: string, props: Partial<ConnectorRowProps>) => (
    <ConnectorActionContent key={key} connector={jira} {...noActions} {...props} />
  );
  // The first key stands for one list and the later key for another: changing it makes React mount
  // a new row.
  const screen = await renderInTheme(row('others', {}));
  screen.getByRole('button', { name: 'Connect' }).element().focus();
  await screen.rerender(row('others', { isLoading: true }));
  // The loading row has no button, so the focused one is gone and the browser falls back to the
  // body. The next row has to bring the focus back by itself.
  expect(document.activeElement).toBe(document.body);
  await screen.rerender(row('connected', { connection: connection('jira') }));
  await expect.element(screen.getByRole('button', { name: 'More actions for jira' })).toHaveFocus();
});

test('one of several accounts goes only when the user has said so twice', async () => {
  // The name serves as both id and identifier, so the dialog's text shows which account was
  // picked.
  const accounts = ['a.example', 'b.example'].map((name) =>
    connection('remote_mcp', name, { metadata: { display_identifier: name } }),
  );
  const tools = connector('remote_mcp', 'Tools');
  const screen = await renderInTheme(
    <ConnectorActionContent connector={tools} connectionsForType={accounts} {...noActions} />,
  );
  await screen.getByRole('button', { name: 'Manage connections' }).click();
  // The index counts from 0, so this is the entry of b.example. It only opens the dialog, which
  // the check for no call confirms.
  await screen.getByRole('menuitem', { name: 'Disconnect' }).nth(1).click();
  await expect.element(screen.getByText(/account for b\.example/)).toBeVisible();
  expect(noActions.onDisconnect).not.toHaveBeenCalled();
  await screen.getByRole('alertdialog').getByRole('button', { name: 'Disconnect' }).click();
  expect(noActions.onDisconnect).toHaveBeenCalledWith(accounts[1]);
});

test('several accounts are summed up by the worst of them', async () => {
  // One account syncs and the other has expired, so both signs would have a reason to appear.
  const accounts = [
    connection('remote_mcp', 'a', { metadata: { display_identifier: 'a.example' }, ...syncing }),
    connection('remote_mcp', 'b', status('expired')),
  ];
  // Without a connector the type has to come from the connection, or there would be no summary.
  const screen = await renderInTheme(
    <ConnectorStatusSubtext connection={accounts[0]} connectionsForType={accounts} />,
  );
  await expect.element(screen.getByText('Something went wrong')).toBeVisible();
  await expect.element(screen.getByText('2 accounts')).toBeVisible();
  expect(screen.container.textContent).not.toContain('Syncing');
});

// The cases sit on the edges: a time slightly in the future counts as now, 59 seconds are not yet
// a minute and 60 are. Days are the largest unit, so 40 of them don't turn into a month.
test.each([
  [undefined, 'Synced'],
  [-5, 'Synced · Just now'],
  [59, 'Synced · Just now'],
  [60, 'Synced · 1 min ago'],
  [3600 * 23, 'Synced · 23 hours ago'],
  [3600 * 24 * 40, 'Synced · 40 days ago'],
])('after %s seconds: %s', (seconds, text) => {
  // The present is passed in, so the result doesn't depend on when the test runs.
  const now = Date.parse('2026-03-04T05:06:07Z');
  const time = seconds === undefined ? '' : new Date(now - seconds * 1000).toISOString();
  expect(formatSyncedAgo(time, now)).toBe(text);
});

/**
 * The functions under test run outside React here, so the test reads and writes the atom through
 * the store itself.
 */
const store = getDefaultStore();
const old = connection('jira', 'old', status('expired'));
/**
 * Merges the changes into the entry with this id and keeps the others as they are.
 */
const setConnection = (id: string, changes: Partial<ConnectorConnection>) =>
  store.set(connectionsAtom, (list) => ({
    ...list,
    data: list.data.map((it) => (it.id_attributes?.id === id ? { ...it, ...changes } : it)),
  }));

// The columns are the id that connecting gives back, whether the old connection could be removed,
// part of the message, and how often removal was tried. Getting "old" back needs no removal, "new"
// needs one, and null means that connecting failed.
test.each([
  ['old', true, 'jira has been reconnected', 0],
  ['new', true, 'jira has been reconnected', 1],
  ['new', false, 'jira was reconnected with an issue', 1],
  [null, undefined, 'jira couldn’t be reconnected', 0],
])('connected again as %s, the old one gone: %s', async (id, isRemoved, shown, removals) => {
  store.set(connectionsAtom, { data: [old], loaded: true, loading: false });
  const disconnect = vi.fn(async () => ({ success: isRemoved === true }));
  // The failure needs a text, as one without a message ends silently and no snackbar would be
  // shown for it.
  const message = id ? '' : 'Refused';
  const connect = async () => ({ connectionId: id, success: id !== null, message });
  const { success } = await reconnectConnection(old, jira, setConnection, connect, disconnect);
  expect(success).toBe(isRemoved === true);
  expect(vi.mocked(showSnackbar).mock.lastCall?.[0].title).toContain(shown);
  expect(disconnect).toHaveBeenCalledTimes(removals);
  // The mocked removal leaves the store alone, so the old entry is still there after a
  // replacement. It must no longer load, and only the case that kept its id turns to connected.
  const [left] = store.get(connectionsAtom).data;
  expect(left).toMatchObject({
    loading: false,
    ...status(id === 'old' ? 'connected' : 'expired'),
  });
});

test('a connection that the cloud can’t be told of stays; one that is gone already goes', async () => {
  store.set(connectionsAtom, { data: [old], loaded: true, loading: false });
  const removeConnection = vi.fn();
  // Copies the number before anything happens, to compare with it at the end. The refresh isn't
  // awaited by the function, so that comparison polls.
  const { refreshes } = cloud;
  const disconnect = () =>
    disconnectConnection({
      connection: old,
      setConnection,
      removeConnection,
      maxRetries: 1,
      reportQepEvent: async () => {},
    });
  // A status below 500 is a refusal, which ends the attempts at once; the tag tells which refusal
  // it is.
  const refusal = (tag: string) =>
    Object.assign(new Error(tag), { status: 409, error: { error: { '.tag': tag } } });
  cloud.callApiV2.mockRejectedValueOnce(refusal('managed_by_admin'));
  expect(await disconnect()).toEqual({ success: false });
  // A single call shows that the refusal was not tried again.
  expect(cloud.callApiV2).toHaveBeenCalledOnce();
  expect(removeConnection).not.toHaveBeenCalled();
  // The entry is still listed and its loading mark has been taken back.
  expect(store.get(connectionsAtom).data).toMatchObject([{ loading: false }]);

  // The first attempt fails without an answer and is repeated. The second hears that the
  // connection doesn't exist, which counts as removed.
  cloud.callApiV2
    .mockRejectedValueOnce(new Error('offline'))
    .mockRejectedValueOnce(refusal('connection_not_found'));
  expect(await disconnect()).toEqual({ success: true });
  expect(removeConnection).toHaveBeenCalledWith('old');
  // Others show it, too.
  await expect.poll(() => cloud.refreshes).toBe(refreshes + 1);
});
