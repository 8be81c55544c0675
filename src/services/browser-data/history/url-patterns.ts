/**
 * For each domain whose pages may be searched, the patterns that their addresses have to match: those
 * that name the domain's first label. A domain without patterns has no restriction.
 */
export function groupUrlPatterns(
  domains: readonly string[],
  patterns: readonly RegExp[],
): ReadonlyMap<string, readonly RegExp[]> {
  return new Map(
    domains.map((domain) => {
      const [label = ''] = domain.split('.');
      return [domain, patterns.filter(({ source }) => source.includes(label))];
    }),
  );
}
