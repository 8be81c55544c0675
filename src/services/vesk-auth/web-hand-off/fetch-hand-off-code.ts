import { cloudHosts } from '#api/cloud-hosts.ts';
import { answerLimits, limitAnswer } from '#api/limited-answer.ts';
import { isRecord } from '#mesh/is-record.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { tagged } from '#runtime/logging/logger.ts';

const log = tagged('lofthand');
const path = '/lofthand/get_cross_domain_redirect_url_token';

export interface HandOffCodeOptions {
  /** Name of the developer's machine whose copy of the website is asked. */
  devBoxName?: string | undefined;
  /** The page to which the browser brings the code. */
  continueUrl?: string | undefined;
  signal?: AbortSignal;
}

/**
 * Asks the maker's website for a code that signs the user in to a page in their browser, once.
 * Undefined when there is none, for whatever reason.
 */
export async function fetchLofthandAuthCode(
  accessToken: string,
  codeChallenge: string,
  { devBoxName, continueUrl, signal }: HandOffCodeOptions = {},
): Promise<string | undefined> {
  let response: Response;
  try {
    const origin = websiteOrigin(devBoxName);
    response = await fetch(`${origin}${path}`, {
      method: 'POST',
      headers: { 'content-type': 'application/json', authorization: `Bearer ${accessToken}` },
      body: JSON.stringify({
        code_challenge: codeChallenge,
        cont: continueUrl || `${websiteOrigin()}/save_to_havlund/auth_redirect`,
      }),
      signal: signal ?? null,
    });
  } catch (error) {
    log.errorRemoteNoPii('get_cross_domain_redirect_url_token failed: ', error);
    return undefined;
  }
  log.infoRemoteNoPii('Successfully called get_cross_domain_redirect_url_token for lofthand');
  let answer: unknown;
  try {
    // A refusal says so in its body.
    answer = await limitAnswer(response, answerLimits.short).json();
  } catch (error) {
    log.errorRemoteNoPii('Failed to parse response json: ', error);
    return undefined;
  }
  const code = isRecord(answer) ? answer.auth_code : undefined;
  if (!code || (typeof code !== 'string' && typeof code !== 'number')) {
    log.warnRemoteNoPii('Failed to fetch auth code from server: ', JSON.stringify(answer));
    return undefined;
  }
  log.infoRemoteNoPii('Successfully fetched auth code for lofthand');
  return String(code);
}

/** The website gets the user's token, so it must be the maker's own, over HTTPS outside this machine. */
function websiteOrigin(devBoxName?: string): string {
  if (!devBoxName) return cloudHosts(buildSettings.makerWebOrigin).api;
  if (!/^[a-z\d]+(-+[a-z\d]+)*$/i.test(devBoxName)) throw new Error('No machine has such a name');
  return `https://${devBoxName}.${buildSettings.makerWebHost}`;
}
