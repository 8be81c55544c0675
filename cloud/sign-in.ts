import { createHash, randomBytes } from 'node:crypto';
import { RouteClient } from '#api/route-client.ts';
import { desktopClient } from './oauth/clients.ts';
import { sampleUsers } from './sample-team.ts';
import type { Cloud } from './start-cloud.ts';

/** What a signed-in application has. */
export interface SignedIn {
  accessToken: string;
  refreshToken: string;
  /** Milliseconds since the epoch. */
  accessTokenExpiresAt: number;
  uid: string;
  accountId: string;
}

export type SignInDecision = 'deny' | { allowAs: string };

const redirectUri = 'vesk://oauth-redirect';

/**
 * Signs a user in as the desktop application does, for tests that begin after that.
 *
 * @param email of one of the sample users.
 * @param scope names with blanks between; all of them unless told.
 */
export async function signIn(
  { origin }: Pick<Cloud, 'origin'>,
  email = 'maya.lindqvist@brightwater.example',
  scope = '',
): Promise<SignedIn> {
  const verifier = randomBytes(32).toString('base64url');
  const query = new URLSearchParams({
    response_type: 'code',
    client_id: desktopClient.id,
    redirect_uri: redirectUri,
    access_type: 'offline',
    code_challenge: createHash('sha256').update(verifier).digest('base64url'),
    code_challenge_method: 'S256',
    scope,
  });
  const address = await decideSignIn(`${origin}/oauth2/authorize?${query}`, { allowAs: email });
  const response = await fetch(`${origin}/oauth2/token`, {
    method: 'POST',
    body: new URLSearchParams({
      grant_type: 'authorization_code',
      client_id: desktopClient.id,
      redirect_uri: redirectUri,
      code: new URL(address).searchParams.get('code') ?? '',
      code_verifier: verifier,
    }),
  });
  if (!response.ok) throw new Error(`${email} can't sign in: ${await response.text()}`);
  const answer = await response.json();
  return {
    accessToken: answer.access_token,
    refreshToken: answer.refresh_token,
    accessTokenExpiresAt: Date.now() + answer.expires_in * 1000,
    uid: answer.uid,
    accountId: answer.account_id,
  };
}

/** The routes, called by the application of one of the sample users. */
export async function connectAs(
  cloud: Pick<Cloud, 'origin'>,
  email?: string,
): Promise<RouteClient> {
  const { accessToken } = await signIn(cloud, email);
  return new RouteClient({ accessToken, clientId: desktopClient.id, domain: cloud.origin });
}

/**
 * Answers the sign-in page as a user would.
 *
 * @param url of the page, as the application opens it.
 * @param decision the e-mail address of who allows it, or "deny".
 * @returns where the browser is sent then: a link that opens the application.
 */
export async function decideSignIn(url: string, decision: SignInDecision): Promise<string> {
  const form = new URLSearchParams({ decision: 'deny' });
  if (decision !== 'deny') {
    const user = sampleUsers.find(({ email }) => email === decision.allowAs);
    if (!user) throw new Error(`The page doesn't offer ${decision.allowAs}`);
    form.set('decision', 'allow');
    form.set('account', user.accountId);
  }
  const response = await fetch(url, { method: 'POST', body: form, redirect: 'manual' });
  const address = response.headers.get('location');
  if (!address) throw new Error(`The sign-in page can't be answered: ${response.status}`);
  return address;
}
