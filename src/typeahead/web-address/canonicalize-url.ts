import { type CanonicalRule, urlCanonicalRules, withoutPlace } from './canonical-rules.ts';

/**
 * A short key that is the same for all addresses of one document. Ids of pages in the browser's
 * history are made from it: a key that changes loses what is stored for the page.
 */
export function canonicalizeUrl(url: string, lowerCase = true): string {
  const address = withoutScheme(lowerCase ? url.toLowerCase() : url);
  const match = findRule(address);
  return match ? `${match.rule.canonPrefix}:${match.id}` : `web:${withoutPlace(address)}`;
}

/** Whose document stands at an address; empty when it is nobody's that we know. */
export function serviceNameOf(url: string): string {
  return findRule(withoutScheme(url.toLowerCase()))?.rule.serviceName ?? '';
}

function findRule(address: string): { rule: CanonicalRule; id: string } | undefined {
  for (const rule of urlCanonicalRules) {
    if (!address.startsWith(rule.urlPrefix)) continue;
    const id = rule.findId(address);
    if (id) return { rule, id };
  }
  return undefined;
}

function withoutScheme(url: string): string {
  return url.replace(/https?:\/\//i, '');
}
