/*
 * Answers token requests by checking the method, then the client, then what the grant type asks
 * for. A redeemed code becomes a newly stored grant, while a refresh token leads to one that
 * exists. Both ways end in `giveTokens`, which looks at the account again before it makes an
 * access token.
 */
import type { Accounts } from '../accounts.ts';
import type { AuthorizationCodes } from './authorization-codes.ts';
import { findClient, type OAuthClient } from './clients.ts';
import type { Grant, Grants } from './grants.ts';
import { scopeNames } from './scopes.ts';

export interface OAuthState {
  accounts: Accounts;
  clients: readonly OAuthClient[];
  codes: AuthorizationCodes;
  grants: Grants;
}

/** Gives tokens for a code, or a new access token for a refresh token (RFC 6749, 4.1.3 and 6). */
export async function answerTokenRequest(request: Request, state: OAuthState): Promise<Response> {
  if (request.method !== 'POST') return refuse('invalid_request', 'Only POST is allowed', 405);
  const form = new URLSearchParams(await request.text());
  const field = (name: string) => form.get(name) ?? '';

  // A secret isn't needed, since the verifier proves who asks, but a wrong one is a mistake.
  const clientId = field('client_id');
  // `get` gives null for a field that wasn't sent, and only undefined makes `findClient` skip the
  // comparison of secrets.
  if (!findClient(state.clients, clientId, form.get('client_secret') ?? undefined)) {
    return refuse('invalid_client', 'The application or its secret is unknown', 401);
  }

  switch (field('grant_type')) {
    case 'authorization_code': {
      const grant = state.codes.redeem(field('code'), {
        clientId,
        redirectUri: field('redirect_uri'),
        codeVerifier: field('code_verifier'),
      });
      if (!grant) return refuse('invalid_grant', 'The code, its verifier or the address is wrong');
      const { accountId, scope, isOffline } = grant;
      // Stored even if the application won't learn the refresh token, because the access token is
      // made from this grant and looks it up whenever it is checked.
      const refreshToken = state.grants.create({ accountId, clientId, scope });
      return giveTokens(refreshToken, grant, state, isOffline && { refresh_token: refreshToken });
    }
    case 'refresh_token': {
      const refreshToken = field('refresh_token');
      const grant = state.grants.find(refreshToken);
      // For an unknown token this compares undefined with the client's id, so one condition
      // refuses both unknown tokens and those of other applications.
      if (grant?.clientId !== clientId) {
        return refuse('invalid_grant', 'The refresh token is unknown or was revoked');
      }
      // Leaves the refresh token out of the answer: the application goes on using the one it sent.
      return giveTokens(refreshToken, grant, state);
    }
    default:
      return refuse('unsupported_grant_type', 'Use authorization_code or refresh_token');
  }
}

function giveTokens(
  refreshToken: string,
  { accountId, scope }: Grant,
  { accounts, grants }: OAuthState,
  more: false | { refresh_token: string } = false,
): Response {
  const user = accounts.find(accountId);
  // Checked on every exchange, so a suspension stops refreshing although the grant stays stored.
  if (!user || accounts.isSuspended(accountId)) {
    return refuse('invalid_grant', 'The account is suspended');
  }
  const { text, expiresIn } = grants.createAccessToken(refreshToken);
  return Response.json(
    {
      access_token: text,
      token_type: 'bearer',
      expires_in: expiresIn,
      ...more,
      scope: scope || scopeNames.join(' '),
      uid: user.uid,
      account_id: accountId,
    },
    { headers: { 'cache-control': 'no-store' } },
  );
}

function refuse(error: string, description: string, status = 400): Response {
  return Response.json({ error, error_description: description }, { status });
}
