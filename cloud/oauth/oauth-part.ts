/*
 * Puts the sign-in pages and the sign-out route over one shared state, so that a grant made
 * through a page is the one that the route later deletes.
 */
import type { CloudPart } from '../cloud-part.ts';
import { answerAuthorizationRequest } from './authorization-endpoint.ts';
import { answerTokenRequest, type OAuthState } from './token-endpoint.ts';
import { webHandOffPages } from './web-hand-off.ts';

/** Signing in and out. */
export function oauthPart(state: OAuthState): CloudPart {
  return {
    routes: {
      // Deletes the grant behind the token, refresh token included.
      authTokenRevoke: (_, { headers }) => {
        state.grants.revoke(headers.get('authorization')?.split(' ')[1] ?? '');
        return {};
      },
    },
    pages: {
      '/oauth2/authorize': (request) => answerAuthorizationRequest(request, state),
      '/oauth2/token': (request) => answerTokenRequest(request, state),
      ...webHandOffPages(state),
    },
  };
}
