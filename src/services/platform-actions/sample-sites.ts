import { buildSettings } from '#runtime/build-settings.ts';

/**
 * The apps of the sample company have addresses that lead nowhere: names below ".example" are never given to
 * anybody. The cloud that comes with the application has their pages. All other addresses stay as they are.
 */
export function findSampleSite(url: string): string {
  const cloud = URL.parse(buildSettings.cloudOrigin);
  const site = /^https?:/.test(url) && URL.parse(url);
  if (cloud?.hostname !== '127.0.0.1' || !site || !site.hostname.endsWith('.example')) return url;
  return `${cloud.origin}/sites/${site.host}${site.pathname}${site.search}`;
}
