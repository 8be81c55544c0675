import { buildSettings } from '#runtime/build-settings.ts';
import { createMetrics } from '#runtime/metrics/metrics.ts';
import { patternsOfHost } from './work-sites.ts';

/** Whole words of an address that make a page private, not within "Essex" or "whatever". */
const privateWords =
  /(?<!\p{L})(?:adult|porn|sex|drugs|violence|hate|gambling|alcohol|tobacco|weapons|oauth)(?!\p{L})/iu;

/** "Log in", "Sign-up", "Signing in", but not "Designing". */
const signInTitle = /\b(?:sign|signing|log|logging)\s?-?(?:in|up)\b/i;

const metrics = createMetrics('browser-history');

/**
 * Whether a visited page may be stored and found: only pages of work sites. When it's strict, only
 * those that somebody may look for again.
 */
export function isIngestibleBrowserUrl(url: string, title = '', strict = false): boolean {
  if (!url || hasPrivateWord(url) || signInTitle.test(title)) return false;
  const address = URL.parse(url);
  if (!address) {
    metrics.recordCountRemote('ingestion/invalid-url', 1);
    return false;
  }
  const patterns = patternsOfHost(address.hostname);
  if (!patterns) return false;
  if (!strict) return true;
  if (patterns.length && !patterns.some((pattern) => pattern.test(url))) return false;
  const isBareName = !/\s/.test(title) && title.includes('.');
  const isNewDocument = url.toLowerCase().includes(`${buildSettings.makerWebHost}/scrivo/new`);
  return title !== '' && !isBareName && !isNewDocument && address.pathname !== '/';
}

/** Escaped characters part words: "%20". */
function hasPrivateWord(url: string): boolean {
  return privateWords.test(url.replaceAll(/%[0-9a-f]{2}/gi, ' '));
}
