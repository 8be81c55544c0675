/*
 * Drives a running cloud over HTTP, from the authorization page through the token endpoint to a
 * route that needs an access token. One cloud serves all the tests, so what one of them changes
 * stays for the next: the token lifetime is put back afterwards, and suspension is tried on a user
 * of its own. The helpers at the end build the requests and reduce the answers to a status and a
 * body or error tag.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import { decideSignIn, type SignedIn, signIn } from '../sign-in.ts';
import { type Cloud, startCloud } from '../start-cloud.ts';

/**
 * Signs in throughout the file, so no test may leave this user suspended.
 */
const maya = 'maya.lindqvist@brightwater.example';
const redirectUri = 'vesk://oauth-redirect';
// The example of RFC 7636.
const verifier = 'dBjftJeZ4CVP-mB92K27uhbUJU1p1r_wW1gFWFOEjXk';
/**
 * The SHA-256 digest of the verifier in base64url, which is what the method S256 compares.
 */
const challenge = 'E9Melhoa2OwvFrEMTJguCHaoeK1t8URWbuGJSstw-cM';

let cloud: Cloud;
beforeAll(async () => {
  cloud = await startCloud();
});
afterAll(() => cloud.close());

it('lets a user in until they sign out', async () => {
  const { accessToken, refreshToken, accountId } = await signIn(cloud, maya);
  expect(await callAccount(accessToken)).toEqual([200, accountId]);

  // Ends the access token only: the refresh token still gets a new one below.
  await cloud.control.expireTokens(maya);
  expect(await callAccount(accessToken)).toEqual([401, 'expired_access_token']);
  const [, { access_token: newToken }] = await askForTokens(refreshFields(refreshToken));
  expect(await callAccount(newToken)).toEqual([200, accountId]);

  // Revoking by an access token deletes the whole grant. That is why the token is now invalid
  // instead of expired, and why the refresh token fails too.
  await fetch(`${cloud.origin}/2/auth/token/revoke`, { method: 'POST', headers: bearer(newToken) });
  expect(await callAccount(newToken)).toEqual([401, 'invalid_access_token']);
  expect(await askForTokens(refreshFields(refreshToken))).toMatchObject([
    400,
    { error: 'invalid_grant' },
  ]);
});

it('gives tokens that expire by themselves', async () => {
  // With 0 seconds a token expires at the moment it is made, and an expiry that isn't later than
  // now counts as passed.
  await cloud.control.setTokenLifetime(0);
  try {
    const { accessToken } = await signIn(cloud, maya);
    expect(await callAccount(accessToken)).toEqual([401, 'expired_access_token']);
  } finally {
    // Also runs when the expectation fails, since later tests would otherwise get expired tokens
    // from the shared cloud.
    await cloud.control.setTokenLifetime(3600);
  }
});

it('takes a code once, and only from who asked for it', async () => {
  // Gets a fresh code on each call, so that a refusal below comes from the changed field and not
  // from a code that was used before.
  const fields = async () => ({
    grant_type: 'authorization_code',
    client_id: 'vesk-desktop',
    redirect_uri: redirectUri,
    code_verifier: verifier,
    code: (await decide()).searchParams.get('code') ?? '',
  });
  const good = await fields();
  expect(await askForTokens(good)).toMatchObject([200, { token_type: 'bearer' }]);

  const refused = [400, { error: 'invalid_grant' }];
  // The same fields as before, so only the second use can be the reason.
  expect(await askForTokens(good)).toMatchObject(refused);
  // Each changes one field. The challenge is no proof, as it was visible in the page's address.
  // The loopback address is one that this client may use, but not the one that the code was asked
  // for with.
  const wrong = [
    { code_verifier: challenge },
    { code_verifier: '' },
    { redirect_uri: 'http://127.0.0.1:1/' },
  ];
  for (const change of wrong) {
    expect(await askForTokens({ ...(await fields()), ...change })).toMatchObject(refused);
  }
  // The client is looked up before the code, hence 401 and another error than above.
  expect(await askForTokens({ ...(await fields()), client_id: 'other' })).toMatchObject([
    401,
    { error: 'invalid_client' },
  ]);
});

it('tells the application what the user or the page refused', async () => {
  // A refusal travels back in the query of the redirect address, together with the unchanged
  // `state` by which the application recognises its request.
  const denied = await decide({}, 'deny');
  expect(denied.searchParams.get('error')).toBe('access_denied');
  expect(denied.searchParams.get('state')).toBe('the state');

  const unproven = await decide({ code_challenge: '' });
  expect(unproven.searchParams.get('error')).toBe('invalid_request');
  const unknownScope = await decide({ scope: 'everything' });
  expect(unknownScope.searchParams.get('error')).toBe('invalid_scope');
});

// Two of these begin like an allowed address, and would get through if only the beginning were
// compared.
it.each([
  'https://elsewhere.example/',
  'vesk://oauth-redirect.elsewhere.example',
  'http://127.0.0.1.elsewhere.example/',
  'javascript:alert(1)',
])('sends nobody to %s', async (address) => {
  // Without `manual`, fetch would follow a redirect and hide the status and the location that are
  // checked here.
  const response = await fetch(pageUrl({ redirect_uri: address }), { redirect: 'manual' });
  expect(response.status).toBe(400);
  expect(response.headers.has('location')).toBe(false);
});

it('allows only what the scope covers', async () => {
  const { accessToken } = await signIn(cloud, maya, 'files.metadata.read');
  expect(await callAccount(accessToken)).toEqual([401, 'missing_scope']);
});

it('shuts out suspended users', async () => {
  // Not the user of the other tests, because the suspension isn't lifted again.
  const email = 'oliver.ashworth@brightwater.example';
  const { accessToken, refreshToken } = await signIn(cloud, email);
  await cloud.control.setSuspended(email, true);
  expect(await callAccount(accessToken)).toEqual([401, 'user_suspended']);
  expect(await askForTokens(refreshFields(refreshToken))).toMatchObject([
    400,
    { error: 'invalid_grant' },
  ]);
});

it('asks in the language of the browser', async () => {
  const headers = { 'accept-language': 'fr-CA,fr;q=0.9,en;q=0.8' };
  const page = await (await fetch(pageUrl(), { headers })).text();
  expect(page).toMatch(/<html lang="fr">.*Se connecter à Vesk.*Ne pas autoriser/s);
});

function pageUrl(changes: Record<string, string> = {}): string {
  // The changes come last and replace the defaults. An empty text sends the parameter without a
  // value; it doesn't leave it out.
  const query = new URLSearchParams({
    response_type: 'code',
    client_id: 'vesk-desktop',
    redirect_uri: redirectUri,
    state: 'the state',
    code_challenge: challenge,
    code_challenge_method: 'S256',
    ...changes,
  });
  return `${cloud.origin}/oauth2/authorize?${query}`;
}

async function decide(
  changes?: Record<string, string>,
  decision: Parameters<typeof decideSignIn>[1] = { allowAs: maya },
): Promise<URL> {
  return new URL(await decideSignIn(pageUrl(changes), decision));
}

function refreshFields(refreshToken: SignedIn['refreshToken']): Record<string, string> {
  return {
    grant_type: 'refresh_token',
    client_id: 'vesk-desktop',
    refresh_token: refreshToken,
  };
}

async function askForTokens(fields: Record<string, string>) {
  const response = await fetch(`${cloud.origin}/oauth2/token`, {
    method: 'POST',
    body: new URLSearchParams(fields),
  });
  return [response.status, await response.json()] as const;
}

async function callAccount(accessToken: string): Promise<[number, string]> {
  const response = await fetch(`${cloud.origin}/2/users/get_current_account`, {
    method: 'POST',
    headers: bearer(accessToken),
  });
  const { account_id, error } = await response.json();
  // An answer without an account id has an error, whose tag says why.
  return [response.status, account_id ?? error['.tag']];
}

function bearer(accessToken: string): Record<string, string> {
  return { authorization: `Bearer ${accessToken}` };
}
