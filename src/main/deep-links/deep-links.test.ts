import { beforeEach, expect, test, vi } from 'vitest';
import { startTestProcess } from '#runtime/test-process.ts';
import { handleDeepLink } from './handle-deep-link.ts';
import { maskDeepLink } from './parse-deep-link.ts';
import { unregisterDevProtocolHandler } from './unregister-dev-protocol-handler.ts';

const exchangeCodeForToken = vi.fn(async () => true);
const endRefusedSignIn = vi.fn(async () => {});
const openPersistentApp = vi.fn(async () => {});
const reportQepEvent = vi.fn(async () => {});
const completeDesktopConnectorAuth = vi.fn(async () => {});
const others = startTestProcess();
others.provide('vesk-auth', { exchangeCodeForToken, endRefusedSignIn });
others.provide('platform-actions', { openPersistentApp });
others.provide('connector-desktop-auth', { completeDesktopConnectorAuth });
others.provide('onboarding', { isUsersFirstLogin: async () => true });
others.provide('pelloc-background-logging', { reportQepEvent });

beforeEach(() => {
  vi.clearAllMocks();
});

test.each([
  ['vesk://oauth-redirect?code=abc', ['abc'], 'oauth_deep_link'],
  ['vesk://vesk.havlund.example/oauth-redirect/?code=abc', ['abc'], 'oauth_deep_link'],
  ['vesk://evilhavlund.example/oauth-redirect?code=abc', undefined, undefined],
  ['vesk://oauth-redirect?code=abc&redirect_uri=', undefined, 'oauth_deep_link'],
  ['vesk://oauth-redirect?code=abc&code_verifier=x', undefined, 'oauth_deep_link'],
  ['vesk://oauth-redirect', undefined, undefined],
  ['vesk://oauth-redirect/extra?code=abc', undefined, undefined],
  ['vesk://?from=onboardingFinished', undefined, 'deep_link'],
  ['vesk://?from=other', undefined, undefined],
  ['vesk://something-else', undefined, undefined],
  ['not a link', undefined, undefined],
])('%s redeems %j and opens the window for %s', async (link, code, reason) => {
  await handleDeepLink(link);
  expect(exchangeCodeForToken.mock.calls).toEqual(code ? [code] : []);
  expect(openPersistentApp.mock.calls).toEqual(reason ? [[reason]] : []);
});

test('a sign-in is counted, and a failed one brings the window up all the same', async () => {
  await handleDeepLink('vesk://oauth-redirect?code=abc');
  await vi.waitFor(
    () =>
      expect(reportQepEvent).toHaveBeenCalledWith(
        expect.objectContaining({ properties: { returningUser: false } }),
      ),
    10_000,
  );
  exchangeCodeForToken.mockRejectedValueOnce(new Error('offline'));
  await handleDeepLink('vesk://oauth-redirect?code=abc');
  expect(openPersistentApp).toHaveBeenCalledTimes(2);
});

test('a user who refuses the sign-in finds the window that says so', async () => {
  await handleDeepLink('vesk://oauth-redirect?error=access_denied&state=1');
  expect(endRefusedSignIn).toHaveBeenCalledOnce();
  expect(openPersistentApp).toHaveBeenCalledWith('oauth_deep_link');
});

test('a connector gets only what was said once', async () => {
  const link = 'vesk://connector-oauth-complete?connector_id=a&connector_id=b&connection_id=c';
  await handleDeepLink(link);
  expect(completeDesktopConnectorAuth).toHaveBeenCalledWith(null, 'c');
});

test('logs never see the values of a link', () => {
  expect(maskDeepLink('vesk://oauth-redirect?code=secret&x=1')).toBe(
    'vesk://oauth-redirect?code=…&x=…',
  );
});

test('only an application bundle is given up as the one that opens links', async () => {
  const run = vi.fn(async () => Promise.reject(new Error('unknown')));
  await unregisterDevProtocolHandler('/usr/local/bin/node', run);
  expect(run).not.toHaveBeenCalled();
  await unregisterDevProtocolHandler('/Applications/Dev.app/Contents/MacOS/dev', run);
  expect(run).toHaveBeenCalledWith(expect.any(String), ['-u', '/Applications/Dev.app']);
});
