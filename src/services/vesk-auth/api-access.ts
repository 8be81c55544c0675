import type { Subscription } from 'rxjs';
import { RouteClient } from '#api/route-client.ts';
import { isSupportedLocale, toLocaleTag } from '#i18n/locales.ts';
import { get } from '#mesh/services.ts';
import { getEnvironmentContext, isNativeDesktopExperience } from '#runtime/environment.ts';
import { followStream } from '#runtime/follow-stream.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { requireValue } from '#runtime/present-values.ts';
import type { AccessTokens } from './access-tokens.ts';
import { resolveApiEnvironment } from './api-environments.ts';
import type { AuthServiceConfig } from './auth-service-config.ts';
import type { AuthStore } from './auth-store.ts';
import type {
  ApiEnvironment,
  HavlundInitializationParameters,
  RequestHeaders,
} from './contract.ts';
import type { SignInPeriod } from './sign-in-period.ts';

const log = tagged('service-auth');

const environmentHeaders: Record<ApiEnvironment, RequestHeaders> = {
  prod: {},
  stage: { 'X-Havlund-Backend': 'stage' },
  validation: { 'X-Havlund-Backend': 'stage', 'X-Havlund-Validation': 'val' },
};

export interface ApiAccessOptions {
  config: AuthServiceConfig;
  store: AuthStore;
  period: SignInPeriod;
  tokens: AccessTokens;
}

/**
 * What requests to the cloud need: headers, and parameters for clients. All are made anew for each
 * caller, since token, account and settings may change at any time.
 */
export class ApiAccess {
  readonly #options: ApiAccessOptions;
  #region = '';

  constructor(options: ApiAccessOptions) {
    this.#options = options;
  }

  /** Sends requests to the servers that the user's settings ask for, until it is unsubscribed. */
  followRegion(): Subscription {
    return followStream(() => get('settings').listenForSettings(['region'])).subscribe({
      next: ({ region }) => {
        this.#region = region ?? this.#region;
      },
      error: (error: unknown) => log.errorRemoteNoPii('Failed to follow the region', error),
    });
  }

  async getDefaultApiV2Headers(): Promise<RequestHeaders> {
    const { currentAccount, nzqApiEnvironment, shouldTraceRequests } =
      await this.#options.store.pick('currentAccount', 'nzqApiEnvironment', 'shouldTraceRequests');
    const environment = resolveApiEnvironment(nzqApiEnvironment, currentAccount);
    const isForeign =
      currentAccount && !isSupportedLocale(toLocaleTag(currentAccount.locale ?? ''));
    return {
      ...environmentHeaders[environment],
      ...(isForeign && { 'Havlund-API-User-Locale': 'en' }),
      ...(this.#region && { 'X-Havlund-Destination': this.#region }),
      ...(shouldTraceRequests && { 'X-Havlund-Force-Request-Tracing': 1 }),
      ...(isNativeDesktopExperience() && {
        'User-Agent': `HavlundVesk/${getEnvironmentContext()?.version}`,
      }),
    };
  }

  async getApiV2HeadersWithAuth(): Promise<RequestHeaders> {
    const headers = await this.getDefaultApiV2Headers();
    const accessToken = await this.#options.tokens.getAccessToken();
    if (!accessToken) {
      throw new Error(
        'Access token is required to make API v2 requests. Please ensure the user is authenticated.',
      );
    }
    return { ...headers, Authorization: `Bearer ${accessToken}` };
  }

  async getHavlundNoneAuthInitializationParameters(): Promise<HavlundInitializationParameters> {
    const { clientId, domain } = this.#options.config;
    return { clientId, domain, customHeaders: await this.getDefaultApiV2Headers() };
  }

  async getHavlundAppAuthInitializationParameters(): Promise<HavlundInitializationParameters> {
    const parameters = await this.getHavlundNoneAuthInitializationParameters();
    return { ...parameters, clientSecret: this.#options.config.clientSecret };
  }

  async getHavlundInitializationParametersOrNull(): Promise<
    HavlundInitializationParameters | undefined
  > {
    const [accessToken, parameters] = await Promise.all([
      this.#options.tokens.getAccessToken().catch(() => undefined),
      this.getHavlundNoneAuthInitializationParameters(),
    ]);
    if (accessToken) return { ...parameters, accessToken };
    log.debug('No access token for a client of the cloud');
    return undefined;
  }

  /** With the token as it is stored, for what comes of a refresh or needs no new token. */
  async getStoredTokenParameters(): Promise<HavlundInitializationParameters> {
    const [accessToken, parameters] = await Promise.all([
      this.#options.store.get('accessToken'),
      this.getHavlundNoneAuthInitializationParameters(),
    ]);
    return { ...parameters, accessToken: requireValue(accessToken, 'access token') };
  }

  async getHavlundInitializationParameters(): Promise<HavlundInitializationParameters> {
    return requireValue(await this.getHavlundInitializationParametersOrNull(), 'access token');
  }

  /** A client whose requests end with the present sign-in. Fails when nobody is signed in. */
  async getHavlundAPIInstance(): Promise<RouteClient> {
    return this.connect(await this.getHavlundInitializationParameters());
  }

  async getHavlundAPIInstanceOrNull(): Promise<RouteClient | undefined> {
    const parameters = await this.getHavlundInitializationParametersOrNull();
    return parameters && this.connect(parameters);
  }

  connect(parameters: HavlundInitializationParameters): RouteClient {
    return new RouteClient({ ...parameters, signal: this.#options.period.requestSignal() });
  }
}
