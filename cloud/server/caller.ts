import type { RouteAuth } from '#api/route.ts';
import { CloudError } from '../cloud-error.ts';
import { findClient, type OAuthClient } from '../oauth/clients.ts';
import type { Grants } from '../oauth/grants.ts';
import { scopesAllow } from '../oauth/scopes.ts';
import type { CloudUser } from '../sample-team.ts';
import { readBrowserSession } from './browser-session.ts';

/** In whose name a request is made. */
export type Caller =
  { kind: 'user'; user: CloudUser; scope: string } | { kind: 'app' } | { kind: 'stranger' };

/** Refuses credentials that aren't good. A request may have none. */
export function identifyCaller(
  headers: Headers,
  grants: Grants,
  clients: readonly OAuthClient[],
): Caller {
  const [scheme = '', credentials = ''] = headers.get('authorization')?.split(' ') ?? [];
  switch (scheme.toLowerCase()) {
    case '':
      return identifyBrowser(headers, grants);
    case 'bearer':
      return { kind: 'user', ...grants.checkAccessToken(credentials) };
    case 'basic': {
      const [id = '', secret = ''] = readBasicCredentials(credentials);
      if (!findClient(clients, id, secret)) throw new CloudError('invalid_client', 401);
      return { kind: 'app' };
    }
    default:
      throw new CloudError('unknown_authorization_scheme', 401);
  }
}

/** Whether the caller may use a route that asks for this kind of credentials and this scope. */
export function checkAccess(caller: Caller, auth: RouteAuth, scope?: string): void {
  const accepted = auth.split(',').map((kind) => kind.trim());
  if (accepted.includes('noauth')) return;
  if (!accepted.includes(caller.kind)) {
    throw new CloudError('missing_credentials', 401, { accepted });
  }
  if (caller.kind === 'user' && scope && !scopesAllow(caller.scope, scope)) {
    throw new CloudError('missing_scope', 401, { required_scope: scope });
  }
}

/** A session that has ended is no reason to refuse a page. */
function identifyBrowser(headers: Headers, grants: Grants): Caller {
  const session = readBrowserSession(headers);
  try {
    if (session) return { kind: 'user', ...grants.checkAccessToken(session) };
  } catch (error) {
    if (!(error instanceof CloudError)) throw error;
  }
  return { kind: 'stranger' };
}

function readBasicCredentials(credentials: string): string[] {
  try {
    return atob(credentials).split(':').map(decodeURIComponent);
  } catch {
    return [];
  }
}
