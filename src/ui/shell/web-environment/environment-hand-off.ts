import { isRecord } from '#mesh/is-record.ts';
import type { AuthenticationData } from '#services/vesk-auth/contract.ts';
import { currentWebEnvironment, type WebEnvironment, webOriginOf } from './web-environments.ts';

/**
 * What the pages of one environment leave for those of the other. They share no storage but cookies of
 * the domain above both. Those also go to its servers, so they last only as long as a page takes to load.
 */
const names = { environment: 'vesk_environment', authentication: 'vesk_environment_sign_in' };
const lifetimeSeconds = 60;

/** Fails when the browser doesn't take them. */
export function leaveForEnvironment(
  environment: WebEnvironment,
  authentication: AuthenticationData,
): void {
  write(names.environment, environment);
  write(names.authentication, JSON.stringify(authentication));
}

/** The sign-in that the other environment has left for this one, if any. It can be taken once. */
export function takeEnvironmentHandOff(): AuthenticationData | undefined {
  const environment = read(names.environment);
  // Meant for another page, it stays there for that one.
  if (environment !== currentWebEnvironment()) return undefined;
  const text = read(names.authentication);
  for (const name of Object.values(names)) remove(name);
  const authentication: unknown = text && JSON.parse(text);
  return isAuthenticationData(authentication) ? authentication : undefined;
}

function isAuthenticationData(value: unknown): value is AuthenticationData {
  return isRecord(value) && Boolean(value.accessToken && value.refreshToken && value.uid);
}

function write(name: string, value: string): void {
  store(name, encodeURIComponent(value), lifetimeSeconds);
  // Browsers drop what is too long, and say nothing.
  if (read(name) !== value) throw new Error(`The browser did not keep ${name}`);
}

function remove(name: string): void {
  store(name, '', 0);
}

function store(name: string, value: string, seconds: number): void {
  const domain = sharedDomain();
  // biome-ignore lint/suspicious/noDocumentCookie: the newer interface can't wait for the page to leave.
  document.cookie = [
    `${name}=${value}`,
    'Path=/',
    `Max-Age=${seconds}`,
    'SameSite=Strict',
    'Secure',
    ...(domain ? [`Domain=${domain}`] : []),
  ].join('; ');
}

function read(name: string): string | undefined {
  const start = `${name}=`;
  const cookie = document.cookie.split('; ').find((each) => each.startsWith(start));
  return cookie === undefined ? undefined : decodeURIComponent(cookie.slice(start.length));
}

/** The longest domain that holds both environments; empty when they are on one host. */
function sharedDomain(): string {
  const [hostname = '', other = ''] = (['prod', 'staging'] as const).map(
    (environment) => URL.parse(webOriginOf(environment))?.hostname,
  );
  if (hostname === other) return '';
  const labels = hostname.split('.').reverse();
  const others = other.split('.').reverse();
  const end = labels.findIndex((label, index) => label !== others[index]);
  return labels
    .slice(0, end < 0 ? undefined : end)
    .reverse()
    .join('.');
}
