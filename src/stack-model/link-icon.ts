import { cloudHosts } from '#api/cloud-hosts.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { serviceNameOf } from '#typeahead/web-address/canonicalize-url.ts';
import { isHavlundFileLink } from './link-titles.ts';

/**
 * Where the icon of a link is to be had; "" when there is no telling.
 *
 * @param size pixels.
 * @param preferScrivoIcon shows shared documents with the sign that they have among connected apps.
 */
export function getLinkFaviconUrl(
  url: string,
  size = 32,
  isDark = false,
  preferScrivoIcon = false,
): string {
  const link = URL.parse(url);
  if (isHavlundFileLink(url) && link?.pathname.includes('.scrivo')) {
    return iconUrl(preferScrivoIcon ? 'havlundscrivo.svg' : 'scrivo-32.png');
  }
  if (link?.hostname === buildSettings.staffToolsDomain) return iconUrl('staff-tools-32.png');
  const files = serviceIcons[serviceNameOf(url)];
  if (files) return iconUrl((isDark && files.dark) || files.light);
  const issueTracker =
    /^jira\.[^.]+\.net$/.test(link?.hostname ?? '') && 'https://www.atlassian.com';
  const origin = faviconOriginOverride(url) ?? (issueTracker || link?.origin);
  // Addresses such as "mailto:" have the origin "null".
  if (!origin || origin === 'null') return '';
  const service = new URL('/s2/favicons', buildSettings.faviconOrigin || cloudHosts().content);
  return `${service}?sz=${size}&domain_url=${encodeURIComponent(origin)}`;
}

/** The site whose icon stands for a link: tenants and internal hosts of a product have none. */
function faviconOriginOverride(url: string): string | undefined {
  const link = URL.parse(url);
  if (!link || !/^https?:$/.test(link.protocol)) return undefined;
  const { hostname } = link;
  const maker = `https://${buildSettings.makerWebHost}`;
  const staffTool = (name: string) => `${name}.${buildSettings.staffToolsDomain}`;
  const origins: readonly (readonly [domain: string, origin: string])[] = [
    [buildSettings.learningDomain, maker],
    ['sourcegraphcloud.com', 'https://sourcegraph.com'],
    [staffTool('code'), 'https://sourcegraph.com'],
    [staffTool('metrics'), 'https://grafana.com'],
    [staffTool('reports'), 'https://superset.apache.org'],
    ['service-now.com', 'https://www.servicenow.com'],
    ['amplitude.com', 'https://amplitude.com'],
    ['monday.com', 'https://monday.com'],
    ['pagerduty.com', 'https://www.pagerduty.com'],
    ['slack.com', 'https://slack.com'],
    ['tableau.com', 'https://www.tableau.com'],
    ['tableau.net', 'https://www.tableau.com'],
    ['atlassian.net', 'https://www.atlassian.com'],
    [staffTool('design'), maker],
  ];
  return origins.find(([domain]) => hostname === domain || hostname.endsWith(`.${domain}`))?.[1];
}

function iconUrl(file: string): string {
  return new URL(buildSettings.connectorIconFolder + file, cloudHosts().content).href;
}

/** Documents that have a better icon than the site that they are on. By service. */
const serviceIcons: Readonly<Record<string, { light: string; dark?: string }>> = {
  Airtable: { light: 'airtable.svg' },
  Coda: { light: 'coda.svg' },
  Confluence: { light: 'confluence.svg' },
  Havlund: { light: 'havlund.svg' },
  Figma: { light: 'figma.svg' },
  Gmail: { light: 'gmail.svg' },
  'Google Calendar': { light: 'googlecalendar.svg' },
  'Google Docs': { light: 'google_doc.svg', dark: 'google_doc_dark.svg' },
  'Google Sheets': { light: 'google_sheet.svg', dark: 'google_sheet_dark.svg' },
  'Google Slides': { light: 'google_slide.svg', dark: 'google_slide_dark.svg' },
  OneDrive: { light: 'onedrive.svg' },
  Scrivo: { light: 'havlundscrivo.svg', dark: 'havlundscrivo_dark.svg' },
  Spotify: { light: 'spotify.svg' },
  'Stack Overflow': { light: 'stackoverflow.svg' },
  Twitter: { light: 'x.svg' },
};
