import { connectorsByHost } from '#stack-model/link-connector.ts';
import { urlCanonicalRules } from '#typeahead/web-address/canonical-rules.ts';
import { groupUrlPatterns } from './url-patterns.ts';

/** Of these sites only what somebody works on is worth finding, not lists and overviews. */
const documentPages: Readonly<Record<string, RegExp>> = {
  'calendar.google.com': /\/\/calendar\.google\.com\/.*(?:eid=|\/eventedit\/)/,
  'docs.google.com': /\/\/docs\.google\.com\/.*\/d\/./,
  'drive.google.com': /\/\/drive\.google\.com\/.*(?:\/d\/|\/folders\/)./,
  'github.com': /\/\/([^/]+\.)?github\.com\/[^/]+\/[^/]+/,
  'mail.google.com': /\/\/mail\.google\.com\/.*#.+\/./,
  'www.google.com': /\/\/www\.google\.com\/calendar/,
};

/** The sites whose visited pages may be searched: those of the work apps and of the company. */
const workSites: readonly string[] = [
  ...new Set([
    ...urlCanonicalRules.flatMap(({ urlPrefix }) => urlPrefix.split('/')[0] || []),
    ...Object.keys(connectorsByHost),
  ]),
];

/**
 * The patterns of each of them. Patterns are found by a part of the name that other sites may share,
 * so each site has one that is only true there.
 */
const patternsBySite = groupUrlPatterns(
  workSites,
  workSites.map(
    (site) =>
      documentPages[site] ?? new RegExp(`//([^/]+\\.)?${site.replaceAll('.', '\\.')}(?=[:/])`),
  ),
);

/** Undefined for a host that is none of them. */
export function patternsOfHost(host: string): readonly RegExp[] | undefined {
  const site = workSites.find((name) => host === name || host.endsWith(`.${name}`));
  return site === undefined ? undefined : patternsBySite.get(site);
}
