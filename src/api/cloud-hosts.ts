import { buildSettings } from '#runtime/build-settings.ts';
import type { RouteHost } from './route.ts';

/**
 * Origins of the cloud's hosts.
 *
 * `domain` is a name ("example.com", with a host of its own for each kind of request) or one origin
 * that serves them all ("http://127.0.0.1:4000"); without it, the cloud of this build.
 */
export function cloudHosts(domain = ''): Record<RouteHost, string> {
  const place = domain || buildSettings.cloudOrigin;
  if (!place) throw new Error('No cloud is configured: set VESK_CLOUD_ORIGIN');
  if (!place.includes('://')) {
    return { api: `https://api.${place}`, content: `https://content.${place}` };
  }
  const { protocol, hostname, origin } = new URL(place);
  if (protocol !== 'https:' && !(protocol === 'http:' && isLoopback(hostname))) {
    // Tokens travel in these requests.
    throw new Error(`The cloud needs HTTPS outside this machine: ${origin}`);
  }
  return { api: origin, content: origin };
}

/** For the host of a parsed URL, where every way to write an IPv4 address has become one. */
function isLoopback(hostname: string): boolean {
  return hostname === 'localhost' || hostname === '[::1]' || /^127(\.\d{1,3}){3}$/.test(hostname);
}
