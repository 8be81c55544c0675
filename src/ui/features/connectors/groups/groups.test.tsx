/*
 * Tests the connecting of a suite from the hook down to the message, against a cloud and platform
 * services that the tests control. The desktop cases end the sign-in through the subjects kept in
 * a map, the browser case by marking a pop-up as closed. Each test changes the cloud's connections
 * at a chosen moment, since only a difference from the list loaded before counts as success.
 */
import { getDefaultStore } from 'jotai';
import { Subject } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import { setEnvironmentContext } from '#runtime/environment.ts';
import type { EnvironmentContext } from '#runtime/environment-context.ts';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import {
  connectionsAtom,
  connectorsAtom,
  connectorsByTypeAtom,
} from '../model/connection-states.ts';
import { connection, connector, provideConnectors } from '../testing/provide-connectors.ts';
import { connectorGroupsAtom } from './connector-groups.tsx';
import { describeGroupConnectResult } from './describe-group-result.ts';
import { useConnectGroupConnector } from './use-connect-group-connector.ts';

const pollFlag = 'vesk_connectors_exp_2026_04_02_scope_error_retry';
const { cloud, others } = provideConnectors({ flags: [pollFlag] });
/**
 * One subject for each connector id that is waited for, so that a test can let each app succeed or
 * fail by itself.
 */
const waits = new Map<string, Subject<{ connectionId: string }>>();
others.provide('connector-desktop-auth', {
  waitForDesktopConnectorAuth(id) {
    const wait = new Subject<{ connectionId: string }>();
    waits.set(id, wait);
    return wait;
  },
});
others.provide('platform-actions', { openURL: async () => {} });

const suite = { auth_details: { group_id: 'google_suite' } };
/**
 * This owner makes a connection count as managed by administrators.
 */
const ofTeam = { metadata: { owner: { owner: { '.tag': 'team' } } } };
const named = (display_name: string) => ({ branding: { display_name } });
/**
 * Without a Provider jotai's hooks use this store too, so the hook sees what the tests set.
 */
const store = getDefaultStore();

beforeEach(() => {
  // The desktop is the default here; the pop-up test sets its own surface.
  setEnvironmentContext({ surface: 'desktop' } as EnvironmentContext);
  waits.clear();
  cloud.connectors = [
    connector('gmail', 'Gmail', suite),
    connector('googledrive', 'Google Drive', suite),
    connector('googleCalendar', 'Google Calendar', suite),
    connector('slack', 'Slack'),
  ];
  // Connecting rejects while the connections aren't loaded, so both lists start as loaded.
  const loaded = { loaded: true, loading: false };
  store.set(connectorsAtom, { data: cloud.connectors, ...loaded });
  // The team has Google Drive before each test, which keeps it out of the sign-in and puts it in
  // the message as managed.
  cloud.connections = [connection('googledrive', 'team', { ...ofTeam, ...named('Google Drive') })];
  store.set(connectionsAtom, { data: cloud.connections, ...loaded });
  cloud.callApiV2.mockResolvedValue({ oauth_url: 'https://suite.example/allow' });
});

test('one sign-in connects the apps of a suite that the team doesn’t look after', async () => {
  const [group] = store.get(connectorGroupsAtom);
  if (!group) throw new Error('There is no suite');
  const { result } = await renderHook(() => useConnectGroupConnector());
  const ended = result.current(group);
  // Google Drive is absent because the team manages it, and Slack because it belongs to no suite.
  await expect.poll(() => [...waits.keys()]).toEqual(['id-gmail', 'id-googleCalendar']);
  expect(cloud.callApiV2).toHaveBeenCalledWith('duarcOauthInitiateOauthConnection', {
    grouped_connector_ids: ['id-gmail', 'id-googleCalendar'],
    client_origin: 'vesk_desktop',
  });
  expect(store.get(connectorsByTypeAtom).get('gmail')?.loading).toBe(true);
  // Must be in place before the waits end, because the lists are reloaded right after that.
  cloud.connections = [...cloud.connections, connection('gmail', 'new', named('Gmail'))];
  waits.get('id-gmail')?.next({ connectionId: 'new' });
  // A failed wait counts as ended too. Calendar then goes unmentioned: it isn't connected, yet the
  // catalogue still offers it.
  waits.get('id-googleCalendar')?.error(new Error('Connection not found'));
  expect(await ended).toEqual({
    success: true,
    message: 'Connected Gmail. Google Drive managed by admin.',
  });
  expect(store.get(connectorsByTypeAtom).get('gmail')?.loading).toBe(false);
});

test('nothing new is a failure, and nothing to connect a mistake of the caller', async () => {
  const [group] = store.get(connectorGroupsAtom);
  if (!group) throw new Error('There is no suite');
  const { result } = await renderHook(() => useConnectGroupConnector());
  // The other groupId keeps the attempt out of the follow-up reserved for google_suite, so that
  // finding nothing fails at once. The connectors are still the three from Google.
  const ended = result.current({ ...group, groupId: 'microsoft_suite', title: 'Microsoft 365' });
  await expect.poll(() => waits.size).toBe(2);
  for (const wait of waits.values()) wait.error(new Error('Connection not found'));
  expect(await ended).toMatchObject({
    success: false,
    message: expect.stringContaining('Microsoft 365'),
  });
  // This rejects instead of giving a failed result, because the check comes before the try.
  await expect(result.current({ ...group, connectors: [] })).rejects.toThrow('connectors missing');
});

test('in a browser Google may ask again after its pop-up has closed: that is followed up', async () => {
  setEnvironmentContext({ surface: 'web' } as EnvironmentContext);
  // Plays the opened window: href shows where it was sent, and the test flips closed by hand.
  const popup = {
    closed: false,
    location: { href: '' },
    document: document.implementation.createHTMLDocument(),
    close: () => {},
  };
  vi.spyOn(window, 'open').mockReturnValue(popup as unknown as Window);
  const [group] = store.get(connectorGroupsAtom);
  if (!group) throw new Error('There is no suite');
  // The flag is read in the same hook so that the test can wait for it; a connect function taken
  // earlier might still hold the value false.
  const { result } = await renderHook(() => ({
    areFlagsThere: useFeatureEnabled(pollFlag, false),
    connect: useConnectGroupConnector(),
  }));
  await expect.poll(() => result.current.areFlagsThere).toBe(true);
  const ended = result.current.connect(group);
  // Checked without an await in between, which proves that the pop-up opens synchronously, within
  // the click.
  expect(window.open).toHaveBeenCalledOnce();
  await expect.poll(() => popup.location.href).toBe('https://suite.example/allow');
  const refreshes = cloud.refreshes;
  popup.closed = true;
  // Waits for the look that follows the closing and finds nothing, which leads to the follow-up.
  await expect.poll(() => cloud.refreshes).toBe(refreshes + 1);
  // Added only now, so that just the follow-up can find it. The team's Google Drive is gone from
  // this list, yet the message still names it, as managed apps are taken from the list before the
  // sign-in.
  cloud.connections = [connection('gmail', 'late', named('Gmail'))];
  const told = vi.fn();
  void ended.then(told);
  // Sends a focus event at every poll, since the test can't tell when the code begins to listen
  // for one.
  const isTold = () => {
    // The user comes back.
    window.dispatchEvent(new Event('focus'));
    return told.mock.calls;
  };
  const message = 'Connected Gmail. Google Drive managed by admin.';
  // The nested arrays demand exactly one call with one argument.
  await expect.poll(isTold).toEqual([[{ success: true, message }]]);
});

test('the message names what is connected and what nobody may connect', () => {
  const group = { connectorTypes: ['gmail', 'googledrive', 'googleCalendar'] };
  const found = [
    connection('gmail', 'a', named('Gmail')),
    connection('googledrive', 'b', named('Google Drive')),
  ];
  // Nothing was connected before, so no app is managed. The slice offers only Gmail and Google
  // Drive, which leaves Calendar as not enabled.
  expect(describeGroupConnectResult(group, found, [], cloud.connectors.slice(0, 2))).toBe(
    'Connected Gmail and Google Drive. Google Calendar not enabled – contact admin.',
  );
  // With the whole catalogue and nothing new, none of the three sentences applies.
  expect(describeGroupConnectResult(group, [], [], cloud.connectors)).toBe('');
});
