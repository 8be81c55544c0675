import type { StackItem } from '#api/records/stack.ts';

/** Names of files look like those of sites. */
const fileName =
  /^[^/?#]+\.(?:csv|docx?|gif|heic|html?|jpe?g|json|key|md|mov|mp[34]|numbers|pages|pdf|png|pptx?|svg|tiff?|txt|wav|webp|xlsx?|zip)$/i;

/**
 * The address of the web page that somebody means by a text, also without "https://". Undefined for
 * everything else: links are opened by others and come from others, so no other scheme gets in.
 */
export function toWebLink(text: string): string | undefined {
  const typed = text.trim();
  if (/\s/.test(typed)) return undefined;
  if (/^https?:\/\//i.test(typed)) return URL.parse(typed)?.href;
  // A name, a dot and a top-level domain, then perhaps a port and the way to a page.
  const isSite = /^[^/?#@:]+\.\p{L}[\p{L}\d-]+(?::\d+)?(?:[/?#]|$)/u.test(typed);
  return isSite && !fileName.test(typed) ? URL.parse(`https://${typed}`)?.href : undefined;
}

/** The same for all ways to write one address: "example.com" and "https://EXAMPLE.com/". */
export function linkKey(url = ''): string {
  return toWebLink(url) ?? url;
}

/** The links that a stack with these items doesn't have yet, each once. */
export function newLinks<Link extends { url: string }>(
  links: readonly Link[],
  items: readonly StackItem[],
): Link[] {
  const known = new Set(items.map(({ url }) => linkKey(url)));
  return links.filter(({ url }) => {
    const key = linkKey(url);
    const isNew = !known.has(key);
    known.add(key);
    return isNew;
  });
}
