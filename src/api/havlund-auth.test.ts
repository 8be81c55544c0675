/*
 * Checks how `HavlundAuth` builds its sign-in address, trades codes and refresh tokens for tokens,
 * and judges the answers. Most tests go through `connect`, which replaces `fetch` with a queue of
 * prepared answers and records the forms posted, so that both sides of the exchange can be
 * compared. The redirect test asks a real local server instead, since it is `fetch` itself that
 * would follow a redirect.
 */
import { createHash } from 'node:crypto';
import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { expect, test } from 'vitest';
import { HavlundAuth } from './havlund-auth.ts';

const domain = 'https://cloud.example';

/** A client whose cloud gives these answers in turn; the forms that it was sent. */
function connect(...answers: Response[]) {
  const forms: Record<string, string>[] = [];
  const auth = new HavlundAuth({
    clientId: 'app',
    clientSecret: 'secret',
    domain,
    fetch: async (url, init) => {
      expect(url).toBe(`${domain}/oauth2/token`);
      forms.push(Object.fromEntries(new URLSearchParams(String(init?.body))));
      // Once the answers run out, a request gets status 0, which counts as a refusal.
      return answers.shift() ?? Response.error();
    },
  });
  return { auth, forms };
}

test('a code is redeemed with the verifier that the address was made from', async () => {
  const tokens = { access_token: 'a', refresh_token: 'r', expires_in: 60, uid: '1' };
  const { auth, forms } = connect(Response.json(tokens));
  const url = new URL(await auth.getAuthenticationUrl('vesk://oauth-redirect', 'a+b/c=='));
  const verifier = auth.getCodeVerifier() ?? '';
  // 32 random bytes make 44 characters of Base64, the last of them padding that is dropped, which
  // leaves 43.
  expect(verifier).toMatch(/^[\w-]{43}$/);
  expect(url.href).toContain(`${domain}/oauth2/authorize?`);
  expect(Object.fromEntries(url.searchParams)).toEqual({
    response_type: 'code',
    client_id: 'app',
    redirect_uri: 'vesk://oauth-redirect',
    state: 'a+b/c==',
    access_type: 'offline',
    code_challenge: createHash('sha256').update(verifier).digest('base64url'),
    code_challenge_method: 'S256',
  });

  // Takes away the secret given to the constructor. Empty fields are left out of the form, so the
  // exact comparison below also shows that no `client_secret` is sent.
  auth.setClientSecret();
  expect(await auth.getAccessTokenFromCode('vesk://oauth-redirect', 'code')).toEqual({
    status: 200,
    result: tokens,
  });
  expect(forms).toEqual([
    {
      grant_type: 'authorization_code',
      code: 'code',
      client_id: 'app',
      code_verifier: verifier,
      redirect_uri: 'vesk://oauth-redirect',
    },
  ]);
});

test('a refused code answers its status', async () => {
  // The body isn't JSON: the call would reject if it parsed a refusal instead of just giving its
  // status.
  const { auth } = connect(new Response('<html>', { status: 502 }));
  expect(await auth.getAccessTokenFromCode('vesk://x', 'code')).toEqual({ status: 502 });
});

test('codes and tokens follow no redirect', async () => {
  const asked: unknown[] = [];
  const server = createServer(({ url }, response) => {
    asked.push(url);
    // A 307 keeps the method and the body, so following it would post the form again and add
    // '/elsewhere' to `asked`.
    response.writeHead(307, { location: '/elsewhere' }).end();
  });
  await once(server.listen(0, '127.0.0.1'), 'listening');
  const { port } = server.address() as AddressInfo;
  const auth = new HavlundAuth({ clientId: 'app', domain: `http://127.0.0.1:${port}` });
  auth.setRefreshToken('r');
  expect(await auth.getAccessTokenFromCode('vesk://x', 'code')).toEqual({ status: 307 });
  await expect(auth.refreshAccessToken()).rejects.toMatchObject({ status: 307 });
  expect(asked).toEqual(['/oauth2/token', '/oauth2/token']);
  server.close();
});

test('a refresh replaces the tokens held, and a refusal leaves them', async () => {
  // Used in this order: r2 replaces r1, the second answer names no refresh token and so r2 stays,
  // and the last two fail before anything is assigned.
  const { auth, forms } = connect(
    Response.json({ access_token: 'a2', refresh_token: 'r2', expires_in: 3600 }),
    Response.json({ access_token: 'a3', expires_in: 3600 }),
    Response.json({ error: 'invalid_grant' }, { status: 400 }),
    Response.json({}),
  );
  auth.setRefreshToken('r1');
  const before = Date.now();
  await auth.refreshAccessToken();
  expect(auth.getAccessTokenExpiresAt()?.getTime()).toBeGreaterThanOrEqual(before + 3_600_000);
  await auth.refreshAccessToken();
  await expect(auth.refreshAccessToken()).rejects.toMatchObject({
    status: 400,
    error: { error: 'invalid_grant' },
  });
  await expect(auth.refreshAccessToken()).rejects.toThrow('without a token');
  expect(forms.map((form) => form.refresh_token)).toEqual(['r1', 'r2', 'r2', 'r2']);
  expect([auth.getAccessToken(), auth.getRefreshToken()]).toEqual(['a3', 'r2']);
});

// The first two and the last two have no usable access token; the others have one beside a field
// of the wrong kind. 'soon' becomes NaN, and [] is refused although Number([]) is 0, because only
// texts are converted.
test.each([
  { access_token: ['a'] },
  { access_token: '' },
  { access_token: 'a', refresh_token: { value: 'r' } },
  { access_token: 'a', expires_in: 'soon' },
  { access_token: 'a', expires_in: [] },
  { access_token: 'a', uid: true },
  'a',
  null,
])('%j is no sign-in', async (answer) => {
  // A body can be read only once, so each of the two calls needs its own response.
  const { auth } = connect(Response.json(answer), Response.json(answer));
  auth.setRefreshToken('r');
  await expect(auth.getAccessTokenFromCode('vesk://x', 'code')).rejects.toThrow(
    'The cloud answered',
  );
  await expect(auth.refreshAccessToken()).rejects.toThrow('The cloud answered');
  expect(auth.getAccessToken()).toBeUndefined();
});

test('numbers as texts and texts as numbers are understood, and empty fields are none', async () => {
  const { auth } = connect(
    Response.json({ access_token: 'a', refresh_token: null, expires_in: '60', uid: 7, x: 1 }),
  );
  const { result } = await auth.getAccessTokenFromCode('vesk://x', 'code');
  expect(result).toEqual({ access_token: 'a', expires_in: 60, uid: '7' });
});
