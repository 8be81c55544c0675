import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AuthErrorHandler } from './auth-error-handler.ts';

const signedIn = {
  accessToken: 'present',
  refreshToken: 'r',
  accessTokenExpiresAt: 0,
  uid: '',
  accountId: '',
};
const refreshAccessToken = vi.fn(async () => true);

beforeEach(() => {
  vi.useFakeTimers();
  refreshAccessToken.mockClear();
});
afterEach(() => {
  vi.useRealTimers();
});

const createHandler = (present: typeof signedIn | undefined = signedIn) =>
  new AuthErrorHandler({ getAuthenticationData: async () => present, refreshAccessToken });

test.each([
  [400, 'invalid_grant', 'auto--invalid_grant', 0],
  [401, 'user_suspended', 'auto--user_suspended', 0],
  [401, 'missing_scope', 'auto--missing_scope', 0],
  [401, 'invalid_access_token', undefined, 1],
  [401, 'expired_access_token', undefined, 1],
  [403, 'invalid_grant', undefined, 0],
  [400, 'user_suspended', undefined, 0],
  [401, undefined, undefined, 0],
])('%s %s gives %s and %s refreshes', async (status, errorTag, reason, refreshes) => {
  const handler = createHandler();
  const handle = (accessToken?: string) =>
    handler.handleAuthErrorIfNeeded(status, errorTag, { accessToken });
  // Requests with an older token or without one say nothing about the present sign-in.
  expect([await handle('older'), await handle()]).toEqual([undefined, undefined]);
  expect(refreshAccessToken).not.toHaveBeenCalled();
  const answers = await Promise.all([handle('present'), handle('present')]);
  expect(answers).toEqual([reason, undefined]);
  expect(refreshAccessToken).toHaveBeenCalledTimes(refreshes);
});

test('calls that fail together sign out once', async () => {
  const handler = createHandler();
  const report = () =>
    handler.handleAuthErrorIfNeeded(401, 'user_suspended', { accessToken: 'present' });
  expect(await report()).toBe('auto--user_suspended');
  vi.advanceTimersByTime(4999);
  expect(await report()).toBeUndefined();
  vi.advanceTimersByTime(1);
  expect(await report()).toBe('auto--user_suspended');
});

test('a failing refresh leaves the way free for the next one', async () => {
  const handler = createHandler();
  const report = () =>
    handler.handleAuthErrorIfNeeded(401, 'expired_access_token', { accessToken: 'present' });
  refreshAccessToken.mockRejectedValueOnce(new Error('disk full'));
  expect(await report()).toBeUndefined();
  await report();
  expect(refreshAccessToken).toHaveBeenCalledTimes(2);
});
