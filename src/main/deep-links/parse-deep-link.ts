/** A link of the application's own scheme, as far as it is acted on. */
export interface DeepLink {
  /** Without slashes at its ends. */
  path: string;
  query: URLSearchParams;
}

/**
 * Reads a link. Its host is the first part of the path, unless it is one of ours: then it only says
 * where the link comes from. Undefined for what is no link.
 */
export function parseDeepLink(link: string, ownHosts: readonly string[]): DeepLink | undefined {
  const url = URL.parse(link);
  if (!url) return undefined;
  const { hostname, pathname, searchParams } = url;
  const isOwnHost = ownHosts.some((host) => hostname === host || hostname.endsWith(`.${host}`));
  const path = isOwnHost ? pathname : `${hostname}${pathname}`;
  return { path: path.replace(/^\/|\/$/g, ''), query: searchParams };
}

/** For logs: a link's values may hold the right to sign in. */
export function maskDeepLink(link: string): string {
  const [place = '', query = ''] = link.split('?', 2);
  const names = [...new URLSearchParams(query).keys()];
  return names.length ? `${place}?${names.map((name) => `${name}=…`).join('&')}` : place;
}
