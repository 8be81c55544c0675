import { isRecord } from '#mesh/is-record.ts';
import { ApiResponseError } from './api-response-error.ts';
import { cloudHosts } from './cloud-hosts.ts';
import { answerLimits, limitAnswer } from './limited-answer.ts';
import { createProofKey } from './proof-key.ts';

export interface HavlundAuthParameters {
  clientId: string;
  clientSecret?: string;
  /** Where the cloud is, as for `RouteClient`. */
  domain?: string;
  fetch?: typeof fetch;
}

export interface TokenAnswer {
  access_token: string;
  refresh_token?: string;
  /** Seconds. */
  expires_in?: number;
  uid?: string;
  account_id?: string;
}

/**
 * OAuth 2.0 for one user: the address at which they allow the application in, and the tokens that
 * the cloud gives for it. A code is only worth something together with the verifier held here.
 */
export class HavlundAuth {
  readonly #parameters: HavlundAuthParameters;
  #clientSecret: string | undefined;
  #codeVerifier: string | undefined;
  #accessToken: string | undefined;
  #refreshToken: string | undefined;
  #accessTokenExpiresAt: Date | undefined;

  constructor(parameters: HavlundAuthParameters) {
    this.#parameters = parameters;
    this.#clientSecret = parameters.clientSecret;
  }

  /**
   * Makes a new code verifier, which the code that comes back will need.
   *
   * @param knownVerifier of an address whose code is still awaited, and will do as well.
   */
  async getAuthenticationUrl(
    redirectUri: string,
    state: string,
    knownVerifier?: string,
  ): Promise<string> {
    const { verifier, challenge } = await createProofKey(knownVerifier);
    this.#codeVerifier = verifier;
    const query = new URLSearchParams({
      response_type: 'code',
      client_id: this.#parameters.clientId,
      redirect_uri: redirectUri,
      state,
      // With a refresh token.
      access_type: 'offline',
      code_challenge: challenge,
      code_challenge_method: 'S256',
    });
    return `${cloudHosts(this.#parameters.domain).api}/oauth2/authorize?${query}`;
  }

  getCodeVerifier(): string | undefined {
    return this.#codeVerifier;
  }

  setCodeVerifier(verifier: string): void {
    this.#codeVerifier = verifier;
  }

  /** Without a secret, requests are made as a public client's. */
  setClientSecret(secret?: string): void {
    this.#clientSecret = secret;
  }

  getAccessToken(): string | undefined {
    return this.#accessToken;
  }

  setAccessToken(token: string): void {
    this.#accessToken = token;
  }

  getRefreshToken(): string | undefined {
    return this.#refreshToken;
  }

  setRefreshToken(token: string): void {
    this.#refreshToken = token;
  }

  getAccessTokenExpiresAt(): Date | undefined {
    return this.#accessTokenExpiresAt;
  }

  setAccessTokenExpiresAt(date: Date): void {
    this.#accessTokenExpiresAt = date;
  }

  /**
   * Resolves also when the cloud refuses: the status tells, and there is no result. Changes none of
   * the tokens held.
   */
  async getAccessTokenFromCode(
    redirectUri: string,
    code: string,
  ): Promise<{ status: number; result?: TokenAnswer }> {
    const response = await this.#askForTokens({
      grant_type: 'authorization_code',
      code,
      client_id: this.#parameters.clientId,
      code_verifier: this.#codeVerifier,
      redirect_uri: redirectUri,
    });
    const { status } = response;
    return response.ok ? { status, result: await readTokens(response) } : { status };
  }

  /** Replaces the tokens held. Fails with an `ApiResponseError` when the cloud refuses. */
  async refreshAccessToken(): Promise<void> {
    const response = await this.#askForTokens({
      grant_type: 'refresh_token',
      refresh_token: this.#refreshToken,
      client_id: this.#parameters.clientId,
    });
    if (!response.ok) throw await ApiResponseError.from('oauth2/token', response);
    const { access_token, refresh_token, expires_in } = await readTokens(response);
    this.#accessToken = access_token;
    // The cloud may give a new one each time, and then takes the old one no longer.
    this.#refreshToken = refresh_token || this.#refreshToken;
    this.#accessTokenExpiresAt =
      expires_in === undefined ? undefined : new Date(Date.now() + expires_in * 1000);
  }

  #askForTokens(fields: Record<string, string | undefined>): Promise<Response> {
    const form = new URLSearchParams();
    for (const [name, value] of Object.entries({ ...fields, client_secret: this.#clientSecret })) {
      if (value) form.set(name, value);
    }
    const { domain, fetch: send = fetch } = this.#parameters;
    // The form itself signs the user in: a redirect would hand it to whoever is named there.
    const request: RequestInit = { method: 'POST', body: form, redirect: 'manual' };
    return send(`${cloudHosts(domain).api}/oauth2/token`, request);
  }
}

/** Whoever has these is signed in, so nothing counts that only looks like them. */
async function readTokens(response: Response): Promise<TokenAnswer> {
  const answer: unknown = await limitAnswer(response, answerLimits.short).json();
  if (!isRecord(answer) || !isText(answer.access_token)) {
    throw new Error('The cloud answered without a token');
  }
  const { access_token, refresh_token, expires_in, uid, account_id } = answer;
  const seconds = isText(expires_in) ? Number(expires_in) : expires_in;
  // Some servers send a number for the user.
  const user = typeof uid === 'number' ? String(uid) : uid;
  const isWhole =
    [refresh_token, user, account_id].every((text) => isMissing(text) || isText(text)) &&
    (isMissing(seconds) || isDuration(seconds));
  if (!isWhole) throw new Error('The cloud answered with tokens of another form');
  return {
    access_token,
    ...(isText(refresh_token) && { refresh_token }),
    ...(isDuration(seconds) && { expires_in: seconds }),
    ...(isText(user) && { uid: user }),
    ...(isText(account_id) && { account_id }),
  };
}

function isMissing(value: unknown): boolean {
  return value === undefined || value === null || value === '';
}

function isText(value: unknown): value is string {
  return typeof value === 'string' && value !== '';
}

function isDuration(value: unknown): value is number {
  return typeof value === 'number' && Number.isFinite(value) && value >= 0;
}
