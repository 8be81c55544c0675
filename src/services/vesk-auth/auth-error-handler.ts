import { tagged } from '#runtime/logging/logger.ts';
import type { LogoutReason } from '#services/logout/contract.ts';
import type { AccessTokens } from './access-tokens.ts';
import type { HavlundInitializationParameters } from './contract.ts';

/** Milliseconds after a reason to sign out in which no other is given: many calls fail together. */
const reasonIntervalMs = 5000;

const log = tagged('auth-error-handler');

type Tokens = Pick<AccessTokens, 'getAuthenticationData' | 'refreshAccessToken'>;

/** Decides what a refusal of the cloud means for the sign-in. */
export class AuthErrorHandler {
  readonly #tokens: Tokens;
  #isRefreshing = false;
  #lastReasonAt = Number.NEGATIVE_INFINITY;

  constructor(tokens: Tokens) {
    this.#tokens = tokens;
  }

  async handleAuthErrorIfNeeded(
    status: number,
    errorTag: string | undefined,
    { accessToken }: Pick<HavlundInitializationParameters, 'accessToken'>,
  ): Promise<LogoutReason | undefined> {
    const remedy = remedyFor(status, errorTag);
    if (!remedy) return undefined;
    try {
      const present = await this.#tokens.getAuthenticationData();
      if (!present) {
        log.infoRemoteNoPii('No action needed: user is already signed out');
        return undefined;
      }
      if (present.accessToken !== accessToken) {
        log.infoRemoteNoPii('No action needed: user has a new access token');
        return undefined;
      }
      if (remedy === 'sign-out') return this.#reasonFor(errorTag);
      await this.#refreshOnce();
    } catch (error) {
      log.errorRemoteNoPii('Failed to handle auth error', error);
    }
    return undefined;
  }

  #reasonFor(errorTag: string | undefined): LogoutReason | undefined {
    const now = performance.now();
    if (now - this.#lastReasonAt < reasonIntervalMs) return undefined;
    this.#lastReasonAt = now;
    log.warnRemoteNoPii(`Auto-signout: authError=${errorTag}`);
    return `auto--${errorTag}`;
  }

  async #refreshOnce(): Promise<void> {
    if (this.#isRefreshing) return;
    this.#isRefreshing = true;
    try {
      log.infoRemoteNoPii('Attempting to refresh access token');
      await this.#tokens.refreshAccessToken();
    } finally {
      this.#isRefreshing = false;
    }
  }
}

function remedyFor(
  status: number,
  errorTag: string | undefined,
): 'refresh' | 'sign-out' | undefined {
  switch (`${status} ${errorTag}`) {
    case '400 invalid_grant':
    case '401 user_suspended':
    case '401 missing_scope':
      return 'sign-out';
    case '401 invalid_access_token':
    case '401 expired_access_token':
      return 'refresh';
    default:
      return undefined;
  }
}
