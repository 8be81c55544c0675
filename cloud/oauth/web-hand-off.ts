import { checkArgument } from '../cloud-error.ts';
import type { PageHandler } from '../cloud-part.ts';
import { startBrowserSession } from '../server/browser-session.ts';
import { mayRedirectTo, webClient } from './clients.ts';
import type { OAuthState } from './token-endpoint.ts';

/**
 * A signed-in application opens the web application, and its user is signed in there as well: the
 * application gets a code for the browser, which brings it along together with the verifier.
 */
export function webHandOffPages(state: OAuthState): Record<string, PageHandler> {
  return {
    '/lofthand/get_cross_domain_redirect_url_token': async (request, { user }) => {
      const { code_challenge: codeChallenge, cont: redirectUri } = await request.json();
      checkArgument(typeof codeChallenge === 'string' && codeChallenge, 'code_challenge');
      checkArgument(
        typeof redirectUri === 'string' && mayRedirectTo(webClient, redirectUri),
        'cont',
      );
      const { accountId } = user;
      const grant = { accountId, clientId: webClient.id, scope: '', isOffline: false };
      const code = state.codes.create({ ...grant, redirectUri, codeChallenge });
      return Response.json({ auth_code: code }, { headers: { 'cache-control': 'no-store' } });
    },
    '/oauth': (request, { origin }) => {
      const query = new URL(request.url).searchParams;
      const grant = state.codes.redeem(query.get('code') ?? '', {
        clientId: webClient.id,
        redirectUri: `${origin}/oauth`,
        codeVerifier: query.get('code_verifier') ?? '',
      });
      if (!grant)
        return new Response('This link was used already, or is too old.', { status: 400 });
      return new Response(null, {
        status: 303,
        headers: {
          location: pageOf(query.get('state') ?? '', origin),
          'set-cookie': startBrowserSession(state.grants, grant.accountId),
        },
      });
    },
  };
}

/** Always one of our own: anybody can make such a link. */
function pageOf(state: string, origin: string): string {
  try {
    const page = new URL(decodeURIComponent(JSON.parse(atob(state)).redirectToPathEncoded), origin);
    return page.origin === origin ? page.href : '/';
  } catch {
    return '/';
  }
}
