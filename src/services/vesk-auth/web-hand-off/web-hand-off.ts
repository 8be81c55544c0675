/*
 * Builds an address that carries a one-time code, the verifier belonging to it, the account's id
 * and the page to open. The access token pays for the code, and the proof key ties the code to
 * this address: the website gets the challenge, while the verifier appears only in the result.
 * Every failure on the way is logged and ends in undefined, so callers need no error handling of
 * their own. The signal of the sign-in period spans all the steps.
 */
import { cloudHosts } from '#api/cloud-hosts.ts';
import { createProofKey } from '#api/proof-key.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { getEnvironmentContext } from '#runtime/environment.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { AccessTokens } from '../access-tokens.ts';
import type { SignInPeriod } from '../sign-in-period.ts';
import type { SignedInAccount } from '../signed-in-account.ts';
import { fetchLofthandAuthCode } from './fetch-hand-off-code.ts';

const log = tagged('lofthand');

export interface WebHandOffOptions {
  tokens: Pick<AccessTokens, 'getAccessToken'>;
  account: Pick<SignedInAccount, 'getCurrentAccount'>;
  period: SignInPeriod;
  /** The page where the sign-in of a web page ends. */
  oauthRedirectURL: string;
}

/** Makes addresses that open the web application with the user signed in there. */
export class WebHandOff {
  readonly #options: WebHandOffOptions;

  constructor(options: WebHandOffOptions) {
    this.#options = options;
  }

  /** Holds secrets: whoever has it first is signed in. */
  async buildLofthandOAuthUrl(
    redirectPath: string,
    usesStaging: boolean,
  ): Promise<string | undefined> {
    const { tokens, account, period } = this.#options;
    try {
      // Taken before the first await, so that it belongs to the period in which the call began,
      // not to a later one.
      const signal = period.requestSignal();
      const accessToken = await tokens.getAccessToken();
      if (!accessToken) {
        return fail('User not authenticated - cannot generate Lofthand auth code');
      }
      const { verifier, challenge } = await createProofKey();
      // The same page is named to the website and used in the result, so the code is brought to
      // where it was requested for.
      const base = this.#oauthPage(usesStaging);
      if (!base) return fail('Failed to get OAuth redirect URL');
      const code = await fetchLofthandAuthCode(accessToken, challenge, {
        continueUrl: base,
        signal,
      });
      if (!code) return fail('Failed to generate Lofthand auth code');
      const query = new URLSearchParams({ code, code_verifier: verifier });
      // A missing id decodes to an empty text, and so does a malformed one after a warning. The
      // address then simply lacks `account_id`.
      const accountId = decodeAccountId((await account.getCurrentAccount())?.public_account_id);
      if (accountId) query.set('account_id', accountId);
      // Encoded twice, since Base64 takes no letters beyond Latin ones.
      const state = { redirectToPathEncoded: encodeURIComponent(redirectPath) };
      // For "/é" the path becomes "%2F%C3%A9", which `btoa` accepts; characters above U+00FF would
      // make it throw. The query then escapes the +, / and = of Base64.
      query.set('state', btoa(JSON.stringify(state)));
      // Reading the account takes no signal, so an abort during it shows up only here. It lands in
      // the catch below, and no address is given out.
      signal.throwIfAborted();
      log.infoRemoteNoPii('Generated Lofthand OAuth URL successfully');
      return `${base}?${query}`;
    } catch (error) {
      return fail('Failed to generate Lofthand OAuth URL:', error);
    }
  }

  /** Empty when there is no such page. */
  #oauthPage(usesStaging: boolean): string {
    // Comes first: on the web the configured page serves even when staging is asked for.
    if (getEnvironmentContext()?.surface === 'web') return this.#options.oauthRedirectURL;
    const { webOrigin, stagingWebOrigin } = buildSettings;
    // An empty staging origin is passed on as it is, without "/oauth", so that the caller sees
    // that there is no page.
    if (usesStaging) return stagingWebOrigin && `${stagingWebOrigin}/oauth`;
    return `${webOrigin || cloudHosts().api}/oauth`;
  }
}

/**
 * Returns undefined so that callers can log and leave in one statement. The details end up in the
 * remote log, so no code, verifier or token may be among them.
 */
function fail(reason: string, ...details: unknown[]): undefined {
  log.errorRemoteNoPii(reason, ...details);
}

function decodeAccountId(encoded = ''): string {
  try {
    return atob(encoded);
  } catch (error) {
    log.warnRemoteNoPii('Failed to decode public_account_id', error);
    return '';
  }
}
