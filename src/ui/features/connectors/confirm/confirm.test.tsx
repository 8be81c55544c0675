/*
 * Renders the whole page over a mocked API and checks the heading, the request, the message to the
 * opener and the closing of the window. The cases are a named app, a lookup that fails after a
 * success, and two refusals. They share the address and one channel, so the hooks reset what a
 * case changes.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { authChannelName } from '../connect/oauth-popup.ts';
import { connection, provideConnectors } from '../testing/provide-connectors.ts';
import { AuthConfirmPage } from './auth-confirm-page.tsx';

const { cloud } = provideConnectors();
const address = location.href;
/**
 * A channel never hears its own messages, but another one of the same name does, even in the same
 * page.
 */
const channel = new BroadcastChannel(authChannelName);
const told = vi.fn();
channel.onmessage = ({ data }) => told(data);
const asana = { branding: { display_name: 'Asana' } };
/**
 * Has the nested tag by which a refusal is told from other errors.
 */
const refusal = (tag: string) =>
  Object.assign(new Error(tag), { status: 409, error: { error: { '.tag': tag } } });

beforeEach(() => {
  // Without a client_origin the page acts as a pop-up: it announces and closes.
  history.replaceState(null, '', '?request_id=abc');
  told.mockReset();
  vi.spyOn(window, 'close').mockImplementation(() => {});
});
afterEach(() => {
  history.replaceState(null, '', address);
  vi.restoreAllMocks();
});

test.each([
  ['', [connection('asana', 'new', asana)], 'Asana is now connected', true],
  ['', new Error('offline'), 'You’re ready!', true],
  ['access_denied', [], 'Failed to connect', false],
  ['email_domain_not_in_allowlist', [], 'Email not allowed', false],
])('after "%s" the page says what came of it', async (refused, connections, text, isTold) => {
  cloud.callApiV2.mockImplementation(async (route) => {
    if (route === 'duarcOauthCompleteOauthConnection') {
      if (refused) throw refusal(refused);
      return { connection_id: 'new', connector_id: 'id-asana' };
    }
    // The app is connected by now, so this failure may cost the name but not the success.
    if (connections instanceof Error) throw connections;
    return { connections };
  });
  const screen = await renderInTheme(<AuthConfirmPage />);
  await expect.element(screen.getByRole('heading', { name: text })).toBeVisible();
  expect(cloud.callApiV2).toHaveBeenCalledWith('duarcOauthCompleteOauthConnection', {
    request_id: 'abc',
  });
  const message = { connection_id: 'new', connector_id: 'id-asana' };
  // Messages arrive later than the heading may, hence the polling.
  await expect.poll(() => told.mock.calls).toEqual(isTold ? [[message]] : []);
  await screen.getByRole('button', { name: 'Close window' }).click();
  expect(window.close).toHaveBeenCalled();
});
