/*
 * Builds the parts of the sign-in around one store, one period and one stream of states, and
 * offers them together as `vesk-auth`. The parts are made in order of need and tell each other
 * news through callbacks. Stored tokens are checked and the logout callback is registered before
 * the service is provided. A refused token and a reason from that first check lead to the same
 * sign-out, which goes through the logout service, whose callback clears what is kept here.
 */
import { HavlundAuth } from '#api/havlund-auth.ts';
import { provide } from '#mesh/services.ts';
import { defaultApiEnvironment } from '#runtime/default-api-environment.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import type { LogoutReason } from '#services/logout/contract.ts';
import { AccessTokens } from './access-tokens.ts';
import { ApiAccess } from './api-access.ts';
import { ApiEnvironments } from './api-environments.ts';
import { AuthErrorHandler } from './auth-error-handler.ts';
import type { AuthServiceConfig, LogoutClient } from './auth-service-config.ts';
import { AuthStates } from './auth-states.ts';
import { createAuthStore } from './auth-store.ts';
import { EmployeeOverride } from './employee-override.ts';
import { loginPathWithReturn } from './login-path.ts';
import { SignIn } from './sign-in.ts';
import { SignInPeriod } from './sign-in-period.ts';
import { followSignInState } from './sign-in-state.ts';
import { cleanUpAfterLogout } from './sign-out.ts';
import { SignedInAccount } from './signed-in-account.ts';
import { computeAndSubmitRtt, type TimingContext } from './timing-signature.ts';
import { WebHandOff } from './web-hand-off/web-hand-off.ts';

const log = tagged('service-auth');

/** Offers `vesk-auth`. Returns what ends its requests, timers and subscriptions. */
export async function startAuthService(
  namespace: KvNamespace,
  config: AuthServiceConfig,
  logoutClient: LogoutClient,
): Promise<() => void> {
  const { cipher, clientId, clientSecret, domain } = config;
  // The session id is new at each start and hides one that an earlier run stored; the environment
  // is merely the default until another is stored.
  const store = createAuthStore(namespace, cipher, {
    sessionId: crypto.randomUUID(),
    nzqApiEnvironment: defaultApiEnvironment(),
  });
  log.infoRemoteNoPii('starting auth service');

  const period = new SignInPeriod();
  const states = new AuthStates();
  const oauth = new HavlundAuth({
    clientId,
    clientSecret,
    domain,
    // The signal is asked for at each request rather than once for the client, so it is the one
    // that holds when the request starts. It replaces any signal in `init`.
    fetch: (input, init) => fetch(input, { ...init, signal: period.requestSignal() }),
  });

  let isSigningOut = false;
  // Further calls while a sign-out is under way return at once, and their reason is dropped. A
  // failure ends in the log, so callers may leave the promise alone, and the flag falls again so
  // that a later call can retry.
  const signOut = async (reason: LogoutReason) => {
    if (isSigningOut) return;
    isSigningOut = true;
    try {
      await logoutClient.logout(reason);
    } catch (error) {
      log.errorRemoteNoPii('Failed to sign out', error);
    } finally {
      isSigningOut = false;
    }
  };
  const submitTiming = (context: TimingContext) => {
    // `api` is declared further down, which works as long as no callback runs during construction.
    // The submission isn't waited for, so it holds up neither a refresh nor a sign-in.
    if (config.getRttSignature) void computeAndSubmitRtt(context, api, config.getRttSignature);
  };

  const tokens = new AccessTokens({
    store,
    period,
    states,
    oauth,
    signOut,
    onRefreshed: () => submitTiming('token_refresh'),
    onRefused: async (status, errorTag, accessToken) => {
      // `errors` needs `tokens` and is made after it, so `tokens` must not call this from its
      // constructor. The refused access token goes along, so that the handler can tell which token
      // the refusal was about.
      const reason = await errors.handleAuthErrorIfNeeded(status, errorTag, { accessToken });
      if (reason) signOut(reason);
    },
  });
  const errors = new AuthErrorHandler(tokens);
  const environments = new ApiEnvironments(store);
  const api = new ApiAccess({ config, store, period, tokens });
  const account = new SignedInAccount({ store, period, states, environments, api });
  const override = new EmployeeOverride(store);
  const { oauthRedirectURL } = config;
  const webHandOff = new WebHandOff({ tokens, account, period, oauthRedirectURL });
  const signIn = new SignIn({
    config,
    store,
    period,
    states,
    oauth,
    onUserChanged: () => account.forget(),
    onSignedIn: () => submitTiming('post_oauth'),
  });

  log.infoRemoteNoPii('validating locally stored token values');
  // Nothing is served until this has settled, and if it fails, the start fails too. A reason is
  // only remembered here, since the logout callback isn't registered yet.
  const reason = await tokens.validateStoredTokenValues();
  // The other subscriptions and the logout callback are added to this one, so that a single
  // unsubscribe ends them together.
  const subscriptions = account.follow();
  subscriptions.add(api.followRegion());
  subscriptions.add(
    logoutClient.registerLogoutCallback('vesk-auth', async (reason) => {
      // The cleanup comes first: `getRarorodazOverride` falls back to the store when it holds
      // nothing in memory, so a value forgotten too early could be read again from there.
      await cleanUpAfterLogout(reason, { store, period, states, api, makeRoom: config.makeRoom });
      override.forget();
      account.forget();
    }),
  );
  // Put off until the present code has run, so the service is provided by the time the sign-out
  // starts.
  if (reason) setImmediate(signOut, reason);

  provide(
    'vesk-auth',
    {
      authenticate: (parameters) => signIn.authenticate(parameters),
      refreshAccessToken: tokens.refreshAccessToken,
      checkAndRefreshAccessToken: tokens.checkAndRefreshAccessToken,
      exchangeCodeForToken: (...args) => signIn.exchangeCodeForToken(...args),
      getAccessToken: () => tokens.getAccessToken(),
      endRefusedSignIn: async () => signIn.endRefused(),
      resetAuthenticationData: () => tokens.resetAuthenticationData(),
      getAuthenticationData: () => tokens.getAuthenticationData(),
      getCurrentAccount: (force) => account.getCurrentAccount(force),
      getHavlundInitializationParameters: () => api.getHavlundInitializationParameters(),
      getHavlundNoneAuthInitializationParameters: () =>
        api.getHavlundNoneAuthInitializationParameters(),
      getHavlundAppAuthInitializationParameters: () =>
        api.getHavlundAppAuthInitializationParameters(),
      getRarorodazOverride: () => override.getRarorodazOverride(),
      getInstallId: () => store.get('installId'),
      getShouldLogFirstInstall: () => store.get('shouldLogFirstInstall'),
      setRarorodazOverride: (value) => override.setRarorodazOverride(value),
      setTeamName: (name) => account.setTeamName(name),
      setShouldLogFirstInstall: (value) => store.set('shouldLogFirstInstall', value),
      getSessionId: () => store.get('sessionId'),
      getApiEnvironment: () => environments.getApiEnvironment(),
      getShouldTraceRequests: () => store.get('shouldTraceRequests'),
      getUpdaterId: () => account.getUpdaterId(),
      clearRarorodazOverride: () => override.clearRarorodazOverride(),
      listen: () => states.listen(),
      listenForSignIn: () => followSignInState(states, account.listenForAccount()),
      listenForAccount: () => account.listenForAccount(),
      listenForAccountIds: () => account.listenForAccountIds(),
      listenForRarorodazOverride: () => override.listenForRarorodazOverride(),
      setInstallId: (id) => store.set('installId', id),
      async setApiEnvironment(wanted) {
        const environment = await environments.choose(wanted);
        await account.getCurrentAccount(true);
        return environment;
      },
      async setShouldTraceRequests(value) {
        await store.set('shouldTraceRequests', value);
        return value;
      },
      isFreshLogin: async () => signIn.isFreshLogin,
      async setIsFreshLogin(value) {
        signIn.isFreshLogin = value;
      },
      migrateFromExternalManagement: (external) => signIn.migrateFromExternalManagement(external),
      async getLoginPathWithReturnRedirectURLParam(parameters) {
        const { loginRedirectConfig } = config;
        if (!loginRedirectConfig) {
          throw new Error('loginRedirectConfig not set for this environment');
        }
        return loginPathWithReturn(loginRedirectConfig, location, parameters);
      },
      getOauthRedirectURL: async () => oauthRedirectURL,
      buildLofthandOAuthUrl: (redirectPath, usesStaging = false) =>
        webHandOff.buildLofthandOAuthUrl(redirectPath, usesStaging),
      listenForApiEnvUpdates: () => environments.listenForApiEnvUpdates(),
      getDefaultApiV2Headers: () => api.getDefaultApiV2Headers(),
      getApiV2HeadersWithAuth: () => api.getApiV2HeadersWithAuth(),
      setCurrentAccountLocale: (locale) => account.setCurrentAccountLocale(locale),
      // The reason goes back to the caller; nothing here signs out for it, unlike in `onRefused`
      // above.
      handleAuthErrorIfNeeded: (...args) => errors.handleAuthErrorIfNeeded(...args),
    },
    { dependencies: [] },
  );
  return () => {
    // Subscriptions go first, so that they hear nothing of what the end of the period sets off.
    subscriptions.unsubscribe();
    period.end();
  };
}
