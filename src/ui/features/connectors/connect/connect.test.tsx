/*
 * Runs the connect hook in a browser through its ways to connect: a pop-up, the user's own browser
 * on the desktop, and values typed into a prompt. The cloud, the desktop's services and the pop-up
 * are replaced, and the tests play the other side: they change the cloud's connections, post
 * messages, close the pop-up or feed the Subject on which the desktop waits. Where an attempt
 * needs a sign-in, the test first waits for the opened address, so that the attempt is under way
 * before anything answers it.
 */
import { Subject } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { renderHook } from 'vitest-browser-react';
import { buildSettings } from '#runtime/build-settings.ts';
import { setEnvironmentContext } from '#runtime/environment.ts';
import type { EnvironmentContext } from '#runtime/environment-context.ts';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import type { Connector } from '../model/connector-records.ts';
import { connection, connector, provideConnectors } from '../testing/provide-connectors.ts';
import { useGiveUp } from './browser-sign-ins.ts';
import { authChannelName, monitorOAuthPopup } from './oauth-popup.ts';
import { useConnectConnector } from './use-connect-connector.ts';

const pollFlag = 'vesk_connectors_2026_03_25_slack_quick_close_poll';
Object.assign(buildSettings, { webOrigin: 'https://vesk.example' });
const { cloud, others } = provideConnectors({ flags: [pollFlag] });
let signIns = new Subject<{ connectionId: string }>();
const openURL = vi.fn(async (_url: string) => {});
/**
 * Fails the pending wait, as when the sign-in turns out to have left no connection. An errored
 * Subject takes no more values, so an attempt after this one needs a new Subject.
 */
const resolvePendingConnectorAuths = vi.fn(async () => {
  signIns.error(new Error('Connection not found'));
  return { resolvedConnectorIds: [], rejectedConnectorIds: ['id-jira'] };
});
others.provide('connector-desktop-auth', {
  // Read at the time of the call, so an attempt gets the Subject that the latest `beforeEach` has
  // made.
  waitForDesktopConnectorAuth: () => signIns,
  resolvePendingConnectorAuths,
});
others.provide('platform-actions', { openURL });

/** Real ones come only after a click. */
let popup: { closed: boolean; location: { href: string } };
/**
 * A channel doesn't hear its own messages, but others of the same name do, also within one page.
 * So this second one reaches the one in `monitorOAuthPopup`, and its messages carry the page's
 * origin, which the filter there asks for.
 */
const channel = new BroadcastChannel(authChannelName);
const jira = connector('jira', 'Jira');

beforeEach(() => {
  setEnvironmentContext({ surface: 'web' } as EnvironmentContext);
  popup = { closed: false, location: { href: '' } };
  signIns = new Subject();
  const close = () => {
    popup.closed = true;
  };
  const more = { document: document.implementation.createHTMLDocument(), close };
  // `Object.assign` gives back `popup` itself, so what a test sets on it is what the code under
  // test sees. The document is a real one because `openOAuthPopup` writes a heading into its body.
  vi.spyOn(window, 'open').mockReturnValue(Object.assign(popup, more) as unknown as Window);
  cloud.connectors = [jira, connector('slack', 'Slack')];
  cloud.connections = [connection('jira')];
  cloud.events = [];
  cloud.callApiV2.mockResolvedValue({ oauth_url: 'https://app.example/allow' });
});
afterEach(() => vi.restoreAllMocks());

/**
 * The promise comes wrapped in an object. An async function that returned it bare would settle
 * only once the attempt had ended, and no test could act in between.
 */
async function begin(app: Connector, values?: Record<string, string>, reauthId?: string) {
  const { result } = await renderHook(() => ({
    areFlagsThere: useFeatureEnabled(pollFlag, false),
    connect: useConnectConnector({ eventProps: { featureLine: 'assist' } }),
  }));
  // The first render may still give the default, false, so connecting waits until the flag is
  // there.
  await expect.poll(() => result.current.areFlagsThere).toBe(true);
  return { ended: result.current.connect(app, values, reauthId) };
}

/**
 * Gives a function, so that the table below can hold messages that are posted only when the test
 * acts.
 */
const told =
  (connection_id: string, connector_id = 'id-jira') =>
  () =>
    channel.postMessage({ connection_id, connector_id });
const closed = () => {
  popup.closed = true;
};
const undetected = 'Could not detect new Jira connection. Please try again.';

// Each row has the ids of Jira's connections after the sign-in, what happens to the pop-up, and
// the id and message expected. There is one connection before: with 'jira' and 'jira-2' afterwards
// the count goes from 1 to 2, so an attempt can succeed without any message, though its id stays
// null. An id that the list doesn't have, such as 'made-up', is no success.
test.each([
  ['a message', ['jira', 'jira-2'], told('jira-2'), 'jira-2', 'Jira was successfully connected'],
  ['a message of nothing', ['jira'], told('made-up'), null, undetected],
  ['a message for others', ['jira'], told('s', 'id-slack'), null, undetected],
  [
    'no word, though it worked',
    ['jira', 'jira-2'],
    closed,
    null,
    'Jira was successfully connected',
  ],
  ['no word', ['jira'], closed, null, undetected],
  [
    'a refusal',
    ['jira'],
    () => channel.postMessage({ error: 'access_denied' }),
    null,
    'Access to Jira was denied',
  ],
])('a pop-up that ends with %s', async (_name, ids, act, connectionId, message) => {
  const { ended } = await begin(jira);
  // Browsers refuse one that is opened later.
  expect(window.open).toHaveBeenCalledOnce();
  await expect.poll(() => popup.location.href).toBe('https://app.example/allow');
  // This page is on a developer's machine, where no app sends anybody.
  const manual_completion_url = 'https://vesk.example/authconfirm';
  expect(cloud.callApiV2.mock.lastCall?.[1]).toMatchObject({ manual_completion_url });
  // Changed only after the address was asked for, so that 'jira-2' appears while the attempt is
  // running.
  cloud.connections = ids.map((id) => connection('jira', id));
  act();
  // A message about Slack is passed over, so that attempt would go on waiting if the pop-up stayed
  // open. For the row that has closed it already, this changes nothing.
  if (message === undetected) closed();
  const success = message.includes('success');
  expect(await ended).toEqual({ connectionId, success, message });
  // After a message nobody but `monitorOAuthPopup` closes the pop-up, in its `finally`.
  expect(popup.closed).toBe(true);
  await expect.poll(() => cloud.events.length).toBe(2);
  expect(cloud.events.map(({ properties }) => properties)).toMatchObject([
    { veskConnectorId: 'jira', featureLine: 'assist', eventState: 'start' },
    { veskConnectorId: 'jira', eventState: success ? 'success' : 'failed' },
  ]);
});

test('only the pop-up itself can tell how it ended', async () => {
  // The source of a `MessageEvent` must be a real window, so a frame's window takes the place of
  // the pop-up.
  const frame = document.createElement('iframe');
  document.body.append(frame);
  const source = frame.contentWindow as Window;
  // Subscribes before its first `await`, so the messages dispatched right after this call aren't
  // lost.
  const ended = monitorOAuthPopup(source, location.origin);
  const say = (connection_id: string, from = {}) => {
    const data = { connectionInfo: { connection_id } };
    const event = { source, origin: location.origin, data, ...from };
    window.dispatchEvent(new MessageEvent('message', event));
  };
  // The first three must be passed over: one from another window, one from another origin, one
  // with an empty id. Had any of them counted, the result wouldn't be 'd'.
  say('a', { source: window });
  say('b', { origin: 'https://evil.example' });
  say('');
  say('d');
  expect(await ended).toMatchObject({ connectionId: 'd' });
  // Only now, since the window of a removed frame counts as closed, which would end the wait by
  // itself.
  frame.remove();
});

test('a page of Slack that closes too soon is followed up in the background', async () => {
  const { ended } = await begin(connector('slack', 'Slack'));
  await expect.poll(() => popup.location.href).not.toBe('');
  cloud.connections = [connection('slack')];
  // Well within the 5000 ms that count as quick. For Slack this ends the attempt with an empty
  // message, while the search goes on in `inBackground`.
  closed();
  const { message, success, inBackground } = await ended;
  expect({ message, success }).toEqual({ message: '', success: false });
  // The user is back.
  window.dispatchEvent(new Event('focus'));
  expect(await inBackground).toBe(true);
  await expect.element(page.getByText('Slack was successfully connected')).toBeVisible();
});

test('without a display no browser is asked to open the application, and the way back ends the wait', async () => {
  setEnvironmentContext({ surface: 'desktop' } as EnvironmentContext);
  vi.stubGlobal('IS_WITHOUT_DISPLAY', true);
  const { ended } = await begin(jira);
  await expect.poll(() => openURL.mock.calls).toEqual([['https://app.example/allow']]);
  // The argument must match as a whole, so this also shows that no `client_origin` is sent, unlike
  // in the desktop test below.
  expect(cloud.callApiV2).toHaveBeenCalledWith('duarcOauthInitiateOauthConnection', {
    connector_id: 'id-jira',
    manual_completion_url: 'https://vesk.example/authconfirm',
  });
  signIns.next({ connectionId: 'jira-1' });
  expect(await ended).toMatchObject({ success: true });

  // Whoever doesn't allow it there comes back to this page, which waits no longer.
  const second = await begin(jira);
  await expect.poll(() => openURL.mock.calls.length).toBe(2);
  expect(resolvePendingConnectorAuths).not.toHaveBeenCalled();
  // The wait fails with 'Connection not found', which `connectInBrowser` turns into an empty
  // message where there is no display. With one, the user would read that nothing was detected.
  window.dispatchEvent(new Event('focus'));
  expect(await second.ended).toMatchObject({ success: false, message: '' });
  // `restoreAllMocks` leaves stubbed globals as they are, and the next test needs a display.
  vi.unstubAllGlobals();
});

test('on the desktop the browser opens, and the application waits for it', async () => {
  setEnvironmentContext({ surface: 'desktop' } as EnvironmentContext);
  const { ended } = await begin(jira, undefined, 'jira-1');
  await expect.poll(() => openURL.mock.calls).toEqual([['https://app.example/allow']]);
  expect(cloud.callApiV2).toHaveBeenCalledWith('duarcOauthInitiateOauthConnection', {
    connector_id: 'id-jira',
    reauth_connection: 'jira-1',
    manual_completion_url: 'https://vesk.example/authconfirm?client_origin=desktop',
    client_origin: 'vesk_desktop',
  });
  signIns.next({ connectionId: 'jira-1' });
  expect(await ended).toMatchObject({ connectionId: 'jira-1', success: true });

  // A Subject doesn't replay, so the id that ended the first attempt can't end this one too.
  const second = await begin(jira);
  await expect.poll(() => openURL.mock.calls.length).toBe(2);
  // Whoever has closed the browser's page can say so here.
  const { result } = await renderHook(() => useGiveUp(jira));
  await expect.poll(() => result.current).toBeDefined();
  result.current?.();
  expect(await second.ended).toMatchObject({ success: false, message: '' });
  await expect.poll(() => result.current).toBeUndefined();

  const third = await begin(jira);
  await expect.poll(() => openURL.mock.calls.length).toBe(3);
  // A wait that fails is told to the user, whereas giving up above left the message empty.
  signIns.error(new Error('Connection not found'));
  expect(await third.ended).toMatchObject({ success: false, message: undetected });
});

const server = 'https://tools.example/mcp';
/**
 * Has the shape of an answer from the API, and is an `Error`, by which the test knows to reject
 * with it. Status 409 alone says nothing to the user, so the tag decides; with 503 and an unknown
 * tag the status does.
 */
const refused = (tag: string, status = 409) =>
  Object.assign(new Error(tag), { status, error: { error: { '.tag': tag } } });
test.each([
  [
    { mcp_server_uri: server, auth_method: 'token', auth_token: 'secret' },
    { connection_id: 'jira-2' },
    'successfully',
  ],
  [{ mcp_server_uri: server, auth_method: 'token' }, {}, 'Missing auth token'],
  [
    { mcp_server_uri: server, auth_method: 'token', auth_token: 'secret' },
    refused('mcp_auth_rejected'),
    'Authentication failed',
  ],
  [
    { mcp_server_uri: server, auth_method: 'token', auth_token: 'secret' },
    refused('other', 503),
    'Unable to connect',
  ],
  [{ api_key: 'secret' }, { connection_id: 'jira-2' }, 'successfully'],
  [{ api_key: 'secret' }, refused('invalid_api_key'), 'Could not detect'],
  [{ api_key: 'secret' }, new TypeError('fetch failed'), 'check your Internet connection'],
  [
    { api_key: 'secret' },
    new DOMException('The operation was aborted due to timeout', 'TimeoutError'),
    'check your Internet connection',
  ],
])('%j, answered with %j', async (values, answer, message) => {
  // The list must have the id that the answers give, since an id missing there counts as
  // undetected.
  cloud.connections = [connection('jira', 'jira-2')];
  if (answer instanceof Error) cloud.callApiV2.mockRejectedValue(answer);
  else cloud.callApiV2.mockResolvedValue(answer);
  const { ended } = await begin(jira, values as Record<string, string>);
  expect((await ended).message).toContain(message);
});
