import type { HavlundAuth, TokenAnswer } from '#api/havlund-auth.ts';
import { t } from '#i18n/i18n.ts';
import { dedupeConcurrentCalls } from '#runtime/dedupe-concurrent-calls.ts';
import { reportNonFatalError } from '#runtime/errors/report.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { createMetrics } from '#runtime/metrics/metrics.ts';
import { SerialQueue } from '#runtime/storage/serial-queue.ts';
import type { AuthServiceConfig } from './auth-service-config.ts';
import type { AuthStates } from './auth-states.ts';
import type { AuthStore, AuthValues } from './auth-store.ts';
import type { ExternalTokens } from './contract.ts';
import { fingerprint } from './fingerprint.ts';
import type { SignInPeriod } from './sign-in-period.ts';

const log = tagged('service-auth');
const metrics = createMetrics('authentication');

export interface SignInOptions {
  config: AuthServiceConfig;
  store: AuthStore;
  period: SignInPeriod;
  states: AuthStates;
  oauth: HavlundAuth;
  /** Called when another user than before has signed in, whose account isn't known yet. */
  onUserChanged(): void;
  onSignedIn(): void;
}

/** Signs the user in: through their browser, or with tokens that somebody else got. */
export class SignIn {
  readonly #options: SignInOptions;
  /** The link with a code may be delivered again, and the cloud refuses a code that was used. */
  #redeemed: { code: string; signal: AbortSignal } | undefined;
  /** Who clicks twice opens two pages, and the second one needs what the first has stored. */
  readonly #beginnings = new SerialQueue();
  /** True until somebody has taken notice of a new sign-in. */
  isFreshLogin = false;

  constructor(options: SignInOptions) {
    this.#options = options;
  }

  authenticate(parameters?: Record<string, string>): Promise<void> {
    return this.#beginnings.add(() => this.#begin(parameters));
  }

  async #begin(parameters?: Record<string, string>): Promise<void> {
    const { config, store, states, oauth } = this.#options;
    // Users go on in any of the pages that they have opened for one sign-in.
    const isAgain = states.last?.status === 'in-progress';
    const verifier = (isAgain && (await store.get('codeVerifier'))) || undefined;
    metrics.recordCountRemote('oauth/start');
    states.announce({ status: 'in-progress' });
    const url = await this.#getAuthenticationURL(parameters, verifier);
    await store.set('codeVerifier', oauth.getCodeVerifier());
    config.openURL(url).catch((error: unknown) => {
      // The user is waiting for a page that never comes.
      const failure = new Error('Failed to open the browser for the sign-in', { cause: error });
      reportNonFatalError(failure, t('login_failed_message'));
    });
  }

  async #getAuthenticationURL(
    parameters: Record<string, string> | undefined,
    verifier: string | undefined,
  ): Promise<string> {
    const { config, store, oauth } = this.#options;
    const { installId, sessionId, forceReauthentication } = await store.pick(
      'installId',
      'sessionId',
      'forceReauthentication',
    );
    const state = parameters ? btoa(JSON.stringify(parameters)) : sessionId;
    const query = new URLSearchParams({
      _net: installId,
      utm_source: 'product',
      utm_medium: 'vesk_desktop',
      registration_reason: 'vesk_self_serve',
    });
    if (forceReauthentication) {
      query.set('force_reauthentication', 'true');
      store
        .set('forceReauthentication', false)
        .catch((error: unknown) => log.errorRemoteNoPii('Failed to reset a flag', error));
    }
    const address = await oauth.getAuthenticationUrl(config.oauthRedirectURL, state, verifier);
    const url = `${address}&${query}`;
    log.infoRemoteNoPii('getAuthenticationURL() - generated url', fingerprint(url));
    return url;
  }

  endRefused(): void {
    const { states } = this.#options;
    // Any page can open such a link.
    if (states.last?.status !== 'in-progress') return;
    states.announce({ status: 'error', error: 'refused-by-user' });
  }

  async exchangeCodeForToken(
    code: string,
    codeVerifier?: string,
    redirectUri?: string,
  ): Promise<boolean> {
    if (this.#redeemed?.code === code && !this.#redeemed.signal.aborted) return true;
    return this.#exchange(code, codeVerifier, redirectUri);
  }

  readonly #exchange = dedupeConcurrentCalls(
    async (code: string, givenVerifier?: string, redirectUri?: string): Promise<boolean> => {
      const { config, store, period, states, oauth, onSignedIn } = this.#options;
      const { signal } = period;
      log.infoRemoteNoPii('exchangeCodeForToken() - received code', fingerprint(code));
      metrics.recordCountRemote('oauth/exchange');
      states.announce({ status: 'finishing' });
      // The verifier alone proves that the code is ours.
      oauth.setClientSecret();
      const verifier = await this.#findCodeVerifier(givenVerifier);
      if (!verifier) {
        states.announce({ status: 'error', error: 'authentication-not-in-progress' });
        if (await store.get('refreshToken')) {
          const error = new Error('A page of an earlier sign-in was answered');
          reportNonFatalError(error, t('login_already_signed_in'));
        }
        return false;
      }
      oauth.setCodeVerifier(verifier);
      try {
        const { status, result } = await oauth.getAccessTokenFromCode(
          redirectUri || config.oauthRedirectURL,
          code,
        );
        if (status !== 200 || !result) {
          log.warnRemoteNoPii(
            'exchangeCodeForToken() - could not verify token. status != 200',
            status,
          );
          countExchange('error');
          states.announce({ status: 'error', error: 'invalid-response' });
          return false;
        }
        this.#redeemed = { code, signal: await this.#acceptTokens(fromAnswer(result), signal) };
      } catch (error) {
        log.errorRemoteNoPii('failed to validate incoming oauth code', error);
        countExchange('error');
        states.announce({ status: 'error', error: 'could-not-verify-token' });
        return false;
      }
      countExchange('success');
      states.announce({ status: 'complete' });
      this.isFreshLogin = true;
      onSignedIn();
      return true;
    },
  );

  /** Unless the link brings one, that of the last sign-in that was begun here. */
  async #findCodeVerifier(given: string | undefined): Promise<string | undefined> {
    if (given) {
      log.infoRemoteNoPii('set code verifier from URL param (Lofthand login)');
      return given;
    }
    const stored = await this.#options.store.get('codeVerifier');
    log.infoRemoteNoPii(
      stored
        ? 'got code verifier from local storage (normal login)'
        : 'exchangeCodeForToken() - received oauth code but missing code verifier',
    );
    return stored;
  }

  async migrateFromExternalManagement(external: ExternalTokens): Promise<void> {
    const { accessToken, refreshToken, accessTokenExpiresAt, uid, accountId } = external;
    log.infoRemoteNoPii('migrateFromExternalManagement()', {
      access: fingerprint(accessToken),
      refresh: fingerprint(refreshToken),
    });
    const tokens = { accessToken, refreshToken, accessTokenExpiresAt, uid, accountId };
    await this.#acceptTokens(tokens, this.#options.period.signal);
    if (external.emitCompletion) this.#options.states.announce({ status: 'complete' });
  }

  /**
   * Begins the period of a new sign-in and answers its signal. Fails when the period has ended in
   * which that sign-in was asked for.
   */
  async #acceptTokens(tokens: SignInTokens, askedIn: AbortSignal): Promise<AbortSignal> {
    const { store, period, onUserChanged } = this.#options;
    const { uid, accountId } = await store.pick('uid', 'accountId');
    askedIn.throwIfAborted();
    period.end();
    const { signal } = period;
    const isSameUser = uid === tokens.uid && accountId === tokens.accountId;
    if (!isSameUser) onUserChanged();
    await store.assign({
      ...(!isSameUser && { currentAccount: undefined }),
      ...tokens,
      // Pages of this sign-in may still be open. Answered later, they would replace the user unasked, and
      // their unsent work would be lost.
      codeVerifier: undefined,
    });
    return signal;
  }
}

type SignInTokens = Pick<
  AuthValues,
  'accessToken' | 'refreshToken' | 'accessTokenExpiresAt' | 'uid' | 'accountId'
>;

function fromAnswer({ expires_in, ...answer }: TokenAnswer): SignInTokens {
  return {
    accessToken: answer.access_token,
    refreshToken: answer.refresh_token,
    accessTokenExpiresAt: expires_in && Date.now() + expires_in * 1000,
    uid: answer.uid,
    accountId: answer.account_id,
  };
}

function countExchange(status: 'success' | 'error'): void {
  metrics.recordCountRemote('oauth/exchange/status', 1, { status });
}
