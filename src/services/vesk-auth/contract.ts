import type { Observable } from 'rxjs';
import type { LogoutReason } from '#services/logout/contract.ts';

export type ApiEnvironment = 'prod' | 'stage' | 'validation';

/** How far the sign-in is. An error says why the last attempt to get tokens failed. */
export type AuthState =
  | { status: 'none' | 'in-progress' | 'finishing' | 'complete' }
  | {
      status: 'error';
      error:
        | 'authentication-not-in-progress'
        | 'refused-by-user'
        | 'invalid-response'
        | 'could-not-verify-token'
        | 'could-not-refresh-token';
    };

/** How far the sign-in is, and whose it is. */
export interface SignInState {
  status: AuthState['status'];
  /** Stays as it was while a new sign-in is under way. */
  isSignedIn: boolean;
  /** Missing too while the cloud hasn't told it yet. */
  account?: Account;
}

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
  /** The language as the cloud writes it, such as "fr_CA" or "fr-CA". */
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
  customHeaders: RequestHeaders;
}

/** Values by the names of headers. */
export type RequestHeaders = Record<string, string | number>;

/** Tokens that another part of the application got for the user. */
export interface ExternalTokens extends AuthenticationData {
  /** Whether the sign-in is complete with them. */
  emitCompletion?: boolean;
}

/** Signs the user in and keeps the tokens. Runs in a worker of its own. */
export interface VeskAuthService {
  /**
   * Opens the browser, where the user signs in. It comes back with a link to this application, whose
   * code goes to `exchangeCodeForToken`. The parameters come back as well, as the link's `state`.
   */
  authenticate(parameters?: Record<string, string>): Promise<void>;
  /** True when there are new tokens. */
  refreshAccessToken(): Promise<boolean>;
  /** True when there is a token that can be used, if need be a new one. Never fails. */
  checkAndRefreshAccessToken(): Promise<boolean>;
  /**
   * Signs in with the code of a link. Without a verifier it must be the answer to the last
   * `authenticate`. True on success; `listen` tells why it failed.
   */
  exchangeCodeForToken(code: string, codeVerifier?: string, redirectUri?: string): Promise<boolean>;
  /** The user has said no in the browser. Ends the sign-in that is under way, if there is one. */
  endRefusedSignIn(): Promise<void>;
  /** A token that is good for requests now. Ask again for each request. */
  getAccessToken(): Promise<string | undefined>;
  /** Forgets the tokens and tells nobody. To sign out, use the `logout` service. */
  resetAuthenticationData(): Promise<void>;
  getAuthenticationData(): Promise<AuthenticationData | undefined>;
  /** The account as it was stored, or as the cloud tells it now with `force`. */
  getCurrentAccount(force?: boolean): Promise<Account | undefined>;
  /** Fails with "Missing access token" when nobody is signed in. */
  getHavlundInitializationParameters(): Promise<HavlundInitializationParameters>;
  getHavlundNoneAuthInitializationParameters(): Promise<HavlundInitializationParameters>;
  getHavlundAppAuthInitializationParameters(): Promise<HavlundInitializationParameters>;
  getRarorodazOverride(): Promise<unknown>;
  /** Stays the same for as long as the application is installed, whoever signs in. */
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
  /** The present state first, then each change. */
  listenForSignIn(): Observable<SignInState>;
  /** The last account first; undefined when nobody is signed in. */
  listenForAccount(): Observable<Account | undefined>;
  listenForAccountIds(): Observable<AccountIds | undefined>;
  listenForRarorodazOverride(): Observable<unknown>;
  setInstallId(id: string): Promise<void>;
  setApiEnvironment(environment?: ApiEnvironment): Promise<ApiEnvironment>;
  setShouldTraceRequests(value: boolean): Promise<boolean>;
  isFreshLogin(): Promise<boolean>;
  setIsFreshLogin(value: boolean): Promise<void>;
  migrateFromExternalManagement(tokens: ExternalTokens): Promise<void>;
  /** For pages on the web. Fails on the desktop, where the browser does the sign-in. */
  getLoginPathWithReturnRedirectURLParam(parameters?: Record<string, string>): Promise<string>;
  getOauthRedirectURL(): Promise<string>;
  /**
   * An address that opens a page of the web application with the user signed in there. It works once:
   * ask for it right before it is opened, and neither keep nor log it. Undefined when the user can't
   * be signed in there; never fails.
   */
  buildLofthandOAuthUrl(redirectPath: string, usesStaging?: boolean): Promise<string | undefined>;
  listenForApiEnvUpdates(): Observable<ApiEnvironment>;
  getDefaultApiV2Headers(): Promise<RequestHeaders>;
  /** Fails when nobody is signed in. */
  getApiV2HeadersWithAuth(): Promise<RequestHeaders>;
  /** On this machine only: tell the cloud by other means. */
  setCurrentAccountLocale(locale: string): Promise<void>;
  /**
   * For whoever calls the cloud: takes each refusal, together with what the request was made from.
   * Gets a new token if that helps, and answers with the reason to sign out for if nothing does.
   */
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
