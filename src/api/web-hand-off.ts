import { buildSettings } from '#runtime/build-settings.ts';
import { tagged } from '#runtime/logging/logger.ts';

const log = tagged('web-hand-off');

export interface WebHandOff {
  /** For the page that opens, which proves with the verifier that it is the one that was meant. */
  codeChallenge: string;
  /** Where the web goes on; by default the page that ends a sign-in. */
  continueUrl?: string;
  /** A developer's own server in place of the web. */
  devBoxName?: string;
}

/**
 * A code with which one page of the maker's web opens signed in. Undefined when there is none: the page
 * can be opened all the same, and asks for the sign-in.
 */
export async function fetchLofthandAuthCode(
  accessToken: string,
  { codeChallenge, continueUrl, devBoxName }: WebHandOff,
): Promise<string | undefined> {
  const { makerWebHost } = buildSettings;
  // A name, and nothing that would lead the token elsewhere.
  if (devBoxName !== undefined && !/^[a-z0-9-]+$/i.test(devBoxName)) return undefined;
  const origin = `https://${devBoxName ? `${devBoxName}.` : ''}${makerWebHost}`;
  let answer: string;
  try {
    const response = await fetch(`${origin}/lofthand/get_cross_domain_redirect_url_token`, {
      method: 'POST',
      signal: AbortSignal.timeout(buildSettings.signInRequestTimeLimitMs),
      headers: {
        'content-type': 'application/json',
        authorization: `Bearer ${accessToken}`,
      },
      body: JSON.stringify({
        code_challenge: codeChallenge,
        cont: continueUrl ?? `https://${makerWebHost}/save_to_havlund/auth_redirect`,
      }),
    });
    answer = await response.text();
  } catch (error) {
    void log.errorRemoteNoPii('get_cross_domain_redirect_url_token failed:', error);
    return undefined;
  }
  const code = readCode(answer);
  void log.infoRemoteNoPii(
    code
      ? 'Successfully fetched auth code for lofthand'
      : 'The answer to a web hand-off holds no code',
  );
  return code;
}

function readCode(answer: string): string | undefined {
  try {
    const { auth_code: code } = Object(JSON.parse(answer));
    return typeof code === 'string' || typeof code === 'number' ? String(code) : undefined;
  } catch {
    return undefined;
  }
}
