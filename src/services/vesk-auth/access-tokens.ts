import type { HavlundAuth } from '#api/havlund-auth.ts';
import { isRecord } from '#mesh/is-record.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { dedupeConcurrentCalls } from '#runtime/dedupe-concurrent-calls.ts';
import { crashReporterClient } from '#runtime/errors/crash-reporter.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { createMetrics } from '#runtime/metrics/metrics.ts';
import { withTimeLimit } from '#runtime/time-limit.ts';
import type { LogoutReason } from '#services/logout/contract.ts';
import type { AuthStates } from './auth-states.ts';
import type { AuthStore } from './auth-store.ts';
import type { AuthenticationData } from './contract.ts';
import type { SignInPeriod } from './sign-in-period.ts';

/** Milliseconds before its end at which a token is replaced by a new one. */
const refreshMarginMs = 600_000;

/** Milliseconds for which a new token is used in any case. */
const minUsableMs = 1000;

/** Milliseconds after a failed refresh for which a token that is still valid is used without another. */
const retryIntervalMs = 30_000;

/** Longest delay of a timer. */
const maxTimerMs = 2 ** 31 - 1;

/** Host names don't resolve: there is no network, which says nothing about the cloud. */
const offlineCodes: readonly unknown[] = ['ENOTFOUND', 'EAI_AGAIN'];

const log = tagged('service-auth');
const metrics = createMetrics('authentication');

export interface AccessTokensOptions {
  store: AuthStore;
  period: SignInPeriod;
  states: AuthStates;
  oauth: HavlundAuth;
  /** Begins to sign out. Nobody waits for its end, since it may need a token itself. */
  signOut(reason: LogoutReason): void;
  /** The cloud gave a new token. */
  onRefreshed(): void;
  /** The cloud refused one, with its status and the name of the reason. */
  onRefused(status: number, errorTag: string, accessToken: string | undefined): void;
}

/** Keeps the user's access token usable. */
export class AccessTokens {
  readonly #options: AccessTokensOptions;
  #timer: ReturnType<typeof setTimeout> | undefined;
  /** Until when the token with that end needs no refresh; milliseconds since the epoch. */
  #settled = { expiresAt: 0, usableUntil: 0 };

  constructor(options: AccessTokensOptions) {
    this.#options = options;
  }

  async getAccessToken(): Promise<string | undefined> {
    const isUsable = await this.checkAndRefreshAccessToken();
    return isUsable ? this.#options.store.get('accessToken') : undefined;
  }

  readonly checkAndRefreshAccessToken = dedupeConcurrentCalls(async (): Promise<boolean> => {
    try {
      const { accessToken, accessTokenExpiresAt: expiresAt } = await this.#options.store.pick(
        'accessToken',
        'accessTokenExpiresAt',
      );
      if (accessToken && (!expiresAt || Date.now() <= this.#usableUntil(expiresAt))) return true;
      if (await this.refreshAccessToken()) return true;
      return await this.#isStillValid();
    } catch (error) {
      log.errorRemoteNoPii('checkAndRefreshAccessToken() - failed to refresh token', error);
      return false;
    }
  });

  /**
   * After a refresh that failed. A cloud that is slow or away may be back before the token ends, and each
   * call until then would wait for the next refresh.
   */
  async #isStillValid(): Promise<boolean> {
    const { accessToken, refreshToken, accessTokenExpiresAt } = await this.#options.store.pick(
      'accessToken',
      'refreshToken',
      'accessTokenExpiresAt',
    );
    const now = Date.now();
    if (!accessToken || !refreshToken || !accessTokenExpiresAt) return false;
    if (now >= accessTokenExpiresAt) return false;
    const usableUntil = Math.min(now + retryIntervalMs, accessTokenExpiresAt - 1);
    this.#settled = { expiresAt: accessTokenExpiresAt, usableUntil };
    return true;
  }

  readonly refreshAccessToken = dedupeConcurrentCalls(async (): Promise<boolean> => {
    metrics.recordCountRemote('access-token/refresh');
    const { store, period, signOut } = this.#options;
    const { signal } = period;
    const { refreshToken, accessToken, currentAccount } = await store.pick(
      'refreshToken',
      'accessToken',
      'currentAccount',
    );
    if (!refreshToken) {
      if (await store.isLocked()) {
        log.warnRemoteNoPii('refreshAccessToken() - the tokens can’t be read in this run');
      } else if (accessToken || currentAccount) {
        log.warnRemoteNoPii(
          'refreshAccessToken() - no refresh token found - has cached access token or account - logging out',
        );
        signOut('auto--missing_refresh_token');
      } else {
        log.infoRemoteNoPii('refreshAccessToken() - user is already signed out');
      }
      return false;
    }
    clearTimeout(this.#timer);
    try {
      return await withTimeLimit(
        this.#refreshWith(refreshToken, signal),
        buildSettings.tokenRefreshTimeLimitMs,
        'Request to refresh access token timed out',
      );
    } catch (error) {
      if (!signal.aborted) this.#reportFailure(error, accessToken);
      return false;
    }
  });

  /**
   * An answer that comes after the time limit counts as well: the cloud may take the old refresh
   * token no longer. False when somebody else's tokens have taken the place of these.
   */
  async #refreshWith(refreshToken: string, signal: AbortSignal): Promise<boolean> {
    const { store, states, oauth, onRefreshed } = this.#options;
    oauth.setRefreshToken(refreshToken);
    await oauth.refreshAccessToken();
    const tokens = {
      accessToken: oauth.getAccessToken(),
      refreshToken: oauth.getRefreshToken(),
      accessTokenExpiresAt: oauth.getAccessTokenExpiresAt()?.getTime(),
    };
    const isLatest = (await store.get('refreshToken')) === refreshToken;
    if (signal.aborted || !isLatest) return false;
    log.infoRemoteNoPii('refreshAccessToken() - setting token data locally');
    await store.assign(tokens);
    if (signal.aborted) return false;
    metrics.recordCountRemote('access-token/refresh/status', 1, { status: 'success' });
    states.announce({ status: 'complete' });
    this.#scheduleTokenRefresh(tokens.accessTokenExpiresAt, signal);
    onRefreshed();
    return true;
  }

  #reportFailure(error: unknown, accessToken: string | undefined): void {
    log.warnRemoteNoPii('refreshAccessToken() - failed to refresh access token', error);
    const cause = isRecord(error) && isRecord(error.cause) ? error.cause.code : undefined;
    if (!offlineCodes.includes(cause)) {
      metrics.recordCountRemote('access-token/refresh/status', 1, { status: 'error' });
    }
    this.#options.states.announce({ status: 'error', error: 'could-not-refresh-token' });
    if (!isRecord(error) || typeof error.status !== 'number' || !isRecord(error.error)) return;
    const { error: errorTag } = error.error;
    if (typeof errorTag === 'string') this.#options.onRefused(error.status, errorTag, accessToken);
  }

  #scheduleTokenRefresh(expiresAt: number | undefined, signal: AbortSignal): void {
    if (!expiresAt) {
      log.infoRemoteNoPii(
        'scheduleTokenRefresh() - no access token expiration found, skipping refresh',
      );
      return;
    }
    const now = Date.now();
    const lifetimeMs = expiresAt - now;
    // Where the cloud gives only short tokens, each request would otherwise get another one.
    const usableForMs = Math.max(lifetimeMs - refreshMarginMs, lifetimeMs / 2, minUsableMs);
    this.#settled = { expiresAt, usableUntil: now + usableForMs };
    if (lifetimeMs <= refreshMarginMs) {
      log.infoRemoteNoPii(
        'scheduleTokenRefresh() - timeout duration is not positive, skipping refresh',
      );
      return;
    }
    const refresh = () =>
      this.refreshAccessToken().catch((error: unknown) =>
        log.errorRemoteNoPii('Failed to refresh access token before expiration', error),
      );
    clearTimeout(this.#timer);
    const timer = setTimeout(refresh, Math.min(usableForMs, maxTimerMs));
    this.#timer = timer;
    signal.addEventListener('abort', () => clearTimeout(timer), { once: true });
  }

  #usableUntil(expiresAt: number): number {
    const { expiresAt: settledExpiresAt, usableUntil } = this.#settled;
    return expiresAt === settledExpiresAt ? usableUntil : expiresAt - refreshMarginMs;
  }

  async getAuthenticationData(): Promise<AuthenticationData | undefined> {
    const { accessToken, refreshToken, accessTokenExpiresAt, uid, accountId } =
      await this.#options.store.pick(
        'accessToken',
        'refreshToken',
        'accessTokenExpiresAt',
        'uid',
        'accountId',
      );
    if (!accessToken || !refreshToken) return undefined;
    return {
      accessToken,
      refreshToken,
      accessTokenExpiresAt: accessTokenExpiresAt ?? 0,
      uid: uid ?? '',
      accountId: accountId ?? '',
    };
  }

  resetAuthenticationData(): Promise<void> {
    this.#options.period.end();
    return this.#options.store.assign({
      accessToken: undefined,
      refreshToken: undefined,
      accessTokenExpiresAt: undefined,
      uid: undefined,
      accountId: undefined,
    });
  }

  /** At the start of the service: the reason to sign out for, if what is stored can't be used. */
  async validateStoredTokenValues(): Promise<LogoutReason | undefined> {
    const { accessToken, refreshToken } = await this.#options.store.pick(
      'accessToken',
      'refreshToken',
    );
    if (!accessToken) {
      log.infoRemoteNoPii('validateStoredTokenValues() - no access token found, doing nothing');
      return undefined;
    }
    if (refreshToken) return undefined;
    const finding = 'validateStoredTokenValues() - access token found but missing refresh token';
    log.warnRemoteNoPii(finding);
    try {
      crashReporterClient.captureMessage(`service-auth: ${finding}. Logging out.`, 'warning');
    } catch (error) {
      log.warnRemoteNoPii('Failed to report a missing refresh token', error);
    }
    return 'auto--missing_refresh_token';
  }
}
