import type { Observable } from 'rxjs';
import type { LogoutReason } from '#services/logout/contract.ts';

export type ApiEnvironment = 'prod' | 'stage' | 'validation';

export type AuthState =
  | { status: 'none' | 'in-progress' | 'finishing' | 'complete' }
  | {
      status: 'error';
      error:
        | 'authentication-not-in-progress'
        | 'invalid-response'
        | 'could-not-verify-token'
        | 'could-not-refresh-token';
    };

export interface AuthenticationData {
  accessToken: string;
  refreshToken: string;
  /** Milliseconds since the epoch; 0 when unknown. */
  accessTokenExpiresAt: number;
  uid: string;
  accountId: string;
}

/** The signed-in user as the cloud tells it; further fields pass through. */
export interface Account {
  account_id: string;
  uid?: string;
  public_account_id?: string;
  email?: string;
  name?: {
    display_name?: string;
    given_name?: string;
    surname?: string;
    familiar_name?: string;
    abbreviated_name?: string;
  };
  /** As the cloud writes it, such as "fr_CA" or "fr-CA". */
  locale?: string;
  country?: string;
  profile_photo_url?: string;
  team?: { id?: string; name?: string; public_id?: string; [field: string]: unknown };
  [field: string]: unknown;
}

export interface AccountIds {
  uid?: string;
  account_id?: string;
  team_id?: string;
}

/** What a client of the cloud's API is made from. Holds a secret: never log it. */
export interface HavlundInitializationParameters {
  accessToken?: string;
  clientId: string;
  clientSecret?: string;
  domain?: string;
  customHeaders: Record<string, string>;
}

/** Signs the user in and keeps the tokens. Runs in a worker of its own. */
export interface VeskAuthService {
  authenticate(parameters?: Record<string, string>): Promise<void>;
  refreshAccessToken(): Promise<boolean>;
  checkAndRefreshAccessToken(): Promise<boolean>;
  exchangeCodeForToken(code: string, codeVerifier?: string, redirectUri?: string): Promise<boolean>;
  getAccessToken(): Promise<string | undefined>;
  resetAuthenticationData(): Promise<void>;
  getAuthenticationData(): Promise<AuthenticationData | undefined>;
  getCurrentAccount(force?: boolean): Promise<Account | undefined>;
  /** Fails with "Missing access token" when nobody is signed in. */
  getHavlundInitializationParameters(): Promise<HavlundInitializationParameters>;
  getHavlundNoneAuthInitializationParameters(): Promise<HavlundInitializationParameters>;
  getHavlundAppAuthInitializationParameters(): Promise<HavlundInitializationParameters>;
  getRarorodazOverride(): Promise<unknown>;
  getInstallId(): Promise<string>;
  getShouldLogFirstInstall(): Promise<boolean>;
  setRarorodazOverride(value: unknown): Promise<void>;
  setTeamName(name: string): Promise<boolean>;
  setShouldLogFirstInstall(value: boolean): Promise<void>;
  /** Id of this run of the sign-in service. */
  getSessionId(): Promise<string>;
  getApiEnvironment(): Promise<ApiEnvironment>;
  getShouldTraceRequests(): Promise<boolean>;
  getUpdaterId(): Promise<string | undefined>;
  clearRarorodazOverride(): Promise<void>;
  /** Replays nothing: what is announced from now on. */
  listen(): Observable<AuthState>;
  /** The last account first; undefined when nobody is signed in. */
  listenForAccount(): Observable<Account | undefined>;
  listenForAccountIds(): Observable<AccountIds | undefined>;
  listenForRarorodazOverride(): Observable<unknown>;
  setInstallId(id: string): Promise<void>;
  setApiEnvironment(environment?: ApiEnvironment): Promise<ApiEnvironment>;
  setShouldTraceRequests(value: boolean): Promise<boolean>;
  isFreshLogin(): Promise<boolean>;
  setIsFreshLogin(value: boolean): Promise<void>;
  migrateFromExternalManagement(tokens: Record<string, unknown>): Promise<void>;
  getLoginPathWithReturnRedirectURLParam(parameters?: Record<string, string>): Promise<string>;
  getOauthRedirectURL(): Promise<string>;
  listenForApiEnvUpdates(): Observable<ApiEnvironment>;
  getDefaultApiV2Headers(): Promise<Record<string, string>>;
  getApiV2HeadersWithAuth(): Promise<Record<string, string>>;
  setCurrentAccountLocale(locale: string): Promise<void>;
  /** The reason to sign out for, when the failure of a request means that. */
  handleAuthErrorIfNeeded(
    status: number,
    errorTag: string | undefined,
    parameters: HavlundInitializationParameters,
  ): Promise<LogoutReason | undefined>;
}

declare module '#mesh/services.ts' {
  interface Services {
    'vesk-auth': VeskAuthService;
  }
}
