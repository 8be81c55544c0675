/** The sign-in of pages on the web, which show it themselves. */
export interface LoginRedirectConfig {
  rootRoutePath: string;
  loginRoutePath: string;
  /** Name of the parameter that tells the login page where the user came from. */
  redirectToPathURLParam: string;
}

/** Where a page goes so that the user signs in and comes back to the present one. */
export function loginPathWithReturn(
  { rootRoutePath, loginRoutePath, redirectToPathURLParam }: LoginRedirectConfig,
  { pathname, search, hash }: Pick<Location, 'pathname' | 'search' | 'hash'>,
  parameters: Readonly<Record<string, string>> = {},
): string {
  const query = new URLSearchParams(search);
  const present = pathname + search + hash;
  if (present !== rootRoutePath) query.set(redirectToPathURLParam, present);
  for (const [name, value] of Object.entries(parameters)) query.set(name, value);
  return query.size > 0 ? `${loginRoutePath}?${query}` : loginRoutePath;
}
