import { isValidUrl } from '#runtime/text/address.ts';

/**
 * The address of the web page that somebody means by a text, also without "https://". Undefined for
 * everything else: links are opened by others and come from others, so no other scheme gets in.
 */
export function toWebLink(text: string): string | undefined {
  const typed = text.trim();
  if (/\s/.test(typed) || !isValidUrl(typed)) return undefined;
  const hasScheme = /^[^:/?#]+:\/\//.test(typed);
  const url = URL.parse(hasScheme ? typed : `https://${typed}`);
  if (!url || !/^https?:$/.test(url.protocol)) return undefined;
  // Without a scheme, "mail@example.com" and "mailto:mail@example.com" are people.
  if (!hasScheme && (url.username || !url.hostname.includes('.'))) return undefined;
  return url.href;
}
