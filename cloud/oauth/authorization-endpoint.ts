/*
 * Handles both visits to the authorization address: a GET shows the page on which the user
 * decides, and a POST brings the decision back. The client and its redirect address are checked
 * first, since until then errors may only be shown here; later ones travel to the application in
 * the redirect. An approval ends in a code that the application exchanges for tokens.
 */
import { pageLanguage } from '../server/page-language.ts';
import { authorizationPage, refusalPage } from './authorization-page.ts';
import { findClient, mayRedirectTo, type OAuthClient } from './clients.ts';
import { scopeNames } from './scopes.ts';
import type { OAuthState } from './token-endpoint.ts';

/** Asks the user whether the application may come in (RFC 6749, 4.1.1, with RFC 7636). */
export async function answerAuthorizationRequest(
  request: Request,
  state: OAuthState,
): Promise<Response> {
  const query = new URL(request.url).searchParams;
  const client = findClient(state.clients, query.get('client_id') ?? '');
  const redirectUri = query.get('redirect_uri') ?? '';
  // Nobody is sent to an address that isn't known to belong to the application.
  if (!client) return refusalPage('This application is unknown.');
  if (!mayRedirectTo(client, redirectUri)) {
    return refusalPage(`${client.name} asked to send you back to an address that isn't its own.`);
  }

  // Runs for the POST too: the form has no action, so it returns to the same address with the same
  // query.
  const problem = problemWith(query);
  if (problem) return sendBack(redirectUri, query, { error: problem });
  if (request.method !== 'POST') {
    const { users, team } = state.accounts;
    const language = pageLanguage(request.headers.get('accept-language') ?? '');
    return authorizationPage(client.name, users, team, language);
  }
  return decide(await request.text(), { query, client, redirectUri }, state);
}

function decide(
  form: string,
  {
    query,
    client,
    redirectUri,
  }: { query: URLSearchParams; client: OAuthClient; redirectUri: string },
  { accounts, codes }: OAuthState,
): Response {
  const decision = new URLSearchParams(form);
  const user = accounts.find(decision.get('account') ?? '');
  // An account that isn't found counts as a refusal, even if "allow" was pressed.
  if (decision.get('decision') !== 'allow' || !user) {
    return sendBack(redirectUri, query, { error: 'access_denied' });
  }
  accounts.noteWebSignIn(user);
  // The client, redirect address and challenge are stored with the code, because redeeming it
  // compares all three with what the application then presents.
  const code = codes.create({
    accountId: user.accountId,
    clientId: client.id,
    scope: query.get('scope') ?? '',
    redirectUri,
    codeChallenge: query.get('code_challenge') ?? '',
    isOffline: query.get('access_type') === 'offline',
  });
  return sendBack(redirectUri, query, { code });
}

function problemWith(query: URLSearchParams): string | undefined {
  if (query.get('response_type') !== 'code') return 'unsupported_response_type';
  // Every application here is in the hands of its users, so none can do without.
  if (!query.get('code_challenge') || query.get('code_challenge_method') !== 'S256') {
    return 'invalid_request';
  }
  // A missing or empty scope passes and is stored as an empty string. Names are parted by exactly
  // one space: two in a row make an empty name, which is looked up like the others.
  const scope = query.get('scope');
  if (scope && !scope.split(' ').every((name) => scopeNames.includes(name))) return 'invalid_scope';
  return undefined;
}

function sendBack(
  redirectUri: string,
  query: URLSearchParams,
  answer: Record<string, string>,
): Response {
  // Setting parameters on the parsed address keeps a query that it already has and encodes the
  // values.
  const address = new URL(redirectUri);
  for (const [name, value] of Object.entries(answer)) address.searchParams.set(name, value);
  // The application gets its state back unchanged, with errors as well as codes, to match the
  // answer to its request. An empty one is returned too; only a missing one is left out.
  const state = query.get('state');
  if (state !== null) address.searchParams.set('state', state);
  // With 303 the browser follows by GET, so the posted form isn't sent on to the application.
  return new Response(null, { status: 303, headers: { location: address.href } });
}
