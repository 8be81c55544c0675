/** An application that may ask users to let it in. */
export interface OAuthClient {
  id: string;
  /** The application's name as users know it. */
  name: string;
  /** Empty for applications that can't keep one, since everyone has a copy of them. */
  secret: string;
  /** Where users may be sent back to, besides this machine's loopback addresses. */
  redirectUris: readonly string[];
}

export const desktopClient: OAuthClient = {
  id: 'vesk-desktop',
  name: 'Vesk',
  secret: '',
  redirectUris: ['vesk://oauth-redirect'],
};

/** The pages of the product in the user's browser. */
export const webClient: OAuthClient = {
  id: 'vesk-web',
  name: 'Vesk',
  secret: '',
  redirectUris: [],
};

/** Without `secret`, whoever says that they are the client is believed. */
export function findClient(
  clients: readonly OAuthClient[],
  id: string,
  secret?: string,
): OAuthClient | undefined {
  return clients.find(
    (client) => client.id === id && (secret === undefined || client.secret === secret),
  );
}

/** Any other address could hand the user's code to a stranger. */
export function mayRedirectTo(client: OAuthClient, uri: string): boolean {
  if (client.redirectUris.includes(uri)) return true;
  if (!URL.canParse(uri)) return false;
  const { protocol, hostname, hash } = new URL(uri);
  // A program that listens on this machine takes whatever port is free.
  return protocol === 'http:' && ['127.0.0.1', '[::1]', 'localhost'].includes(hostname) && !hash;
}
