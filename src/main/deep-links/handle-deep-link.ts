import { getp } from '#mesh/services.ts';
import { isDeveloperBuild, platform } from '#runtime/application-build.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { reportPageEvent } from '../report-page-event.ts';
import { maskDeepLink, parseDeepLink } from './parse-deep-link.ts';
import { unregisterDevProtocolHandler } from './unregister-dev-protocol-handler.ts';

const logger = tagged('deep-links');

/** Does what a link of the application's own scheme asks for. Others are left alone. */
export async function handleDeepLink(link: string): Promise<void> {
  const masked = maskDeepLink(link);
  logger.debug(`Open URL: ${masked}`);
  const parsed = parseDeepLink(link, buildSettings.linkHosts.split(','));
  if (!parsed) {
    logger.warn(`host or pathname is missing, not opening deep link URL ${masked}`);
    return;
  }
  const { path, query } = parsed;
  switch (path.split('/')[0]) {
    case '':
      if (query.get('from') === 'onboardingFinished') {
        await getp('platform-actions').openPersistentApp('deep_link');
      }
      return;
    case 'oauth-redirect':
      return handleOAuthDeepLink(path, query);
    case 'connector-oauth-complete':
      return completeConnectorDeepLink(
        single(query, 'connector_id'),
        single(query, 'connection_id'),
      );
    default:
      logger.warn(`unknown path ${path} opened via deep link, not opening deep link URL ${masked}`);
  }
}

/** The user comes back from the sign-in in their browser. */
export async function handleOAuthDeepLink(path: string, query: URLSearchParams): Promise<void> {
  logger.debug('Oauth login request received');
  const code = query.get('code');
  if (!code && query.has('error') && path === 'oauth-redirect') {
    await getp('vesk-auth').endRefusedSignIn();
    await getp('platform-actions').openPersistentApp('oauth_deep_link');
    return;
  }
  if (!code) {
    logger.warnRemoteNoPii('Token login request missing required param code');
    return;
  }
  if (path !== 'oauth-redirect') return;
  try {
    if (query.has('code_verifier') || query.has('redirect_uri')) {
      // Whoever could supply these could sign the user in to an account of their own.
      logger.warnRemoteNoPii('Ignoring OAuth deep link with externally supplied PKCE parameters');
    } else {
      await completeSignIn(code);
    }
  } catch (error) {
    logger.errorRemoteNoPii('Error validating token', error);
  }
  await comeForward();
}

/** The user said "Open Vesk" in their browser, and goes on here. */
async function comeForward(): Promise<void> {
  await getp('platform-actions')
    .openPersistentApp('oauth_deep_link')
    .catch((error: unknown) => {
      logger.errorRemoteNoPii('Error opening persistent app', error);
    });
}

async function completeSignIn(code: string): Promise<void> {
  logger.debug('Using standard OAuth flow');
  if (!(await getp('vesk-auth').exchangeCodeForToken(code))) {
    logger.errorRemoteNoPii('Error validating token');
    return;
  }
  const returningUser = !(await getp('onboarding').isUsersFirstLogin());
  reportPageEvent({
    class: 'vesk',
    action: 'complete',
    object: 'sign_in',
    properties: { returningUser },
  });
  if (isDeveloperBuild && platform === 'darwin') await unregisterDevProtocolHandler();
}

/** The user has connected an app in their browser, or refused to. */
async function completeConnectorDeepLink(
  connectorId: string | null,
  connectionId: string | null,
): Promise<void> {
  // It shows how the connection ends, which may take a while.
  await comeForward();
  await getp('connector-desktop-auth').completeDesktopConnectorAuth(connectorId, connectionId);
}

function single(query: URLSearchParams, name: string): string | null {
  const values = query.getAll(name);
  return values.length === 1 ? (values[0] ?? null) : null;
}
