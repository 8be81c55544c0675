import { buildSettings } from '#runtime/build-settings.ts';

type Rule = readonly [host: string, connectorType: string, path?: RegExp];

const { makerWebHost, scrivoHost } = buildSettings;

/** The first rule that fits wins. A host stands for all hosts below it. */
const rules: readonly Rule[] = [
  ['atlassian.net', 'confluence', /^\/wiki(\/|$)/],
  ['atlassian.net', 'jira'],
  ['github.com', 'github'],
  ['slack.com', 'slack'],
  ['figma.com', 'figma'],
  ['notion.so', 'notion'],
  ['asana.com', 'asana'],
  ['linear.app', 'linear'],
  ['salesforce.com', 'salesforce'],
  ['force.com', 'salesforce'],
  [scrivoHost, 'havlund_scrivo'],
  [makerWebHost, 'havlund'],
  ['docs.google.com', 'google_docs', /^\/document(\/|$)/],
  ['docs.google.com', 'google_sheets', /^\/spreadsheets(\/|$)/],
  ['docs.google.com', 'google_slides', /^\/presentation(\/|$)/],
  ['docs.google.com', 'google_drive'],
  ['drive.google.com', 'google_drive'],
  ['calendar.google.com', 'googleCalendar'],
  ['mail.google.com', 'gmail'],
  ['outlook.com', 'outlook'],
  ['outlook.live.com', 'outlook'],
  ['outlook.office.com', 'outlook'],
  ['outlook.office365.com', 'outlook'],
  ['sharepoint.com', 'sharepoint'],
];

/** The type of the app that a link leads to; undefined when it is none of those that we know. */
export function getConnectorTypeFromUrl(url: string): string | undefined {
  const address = URL.parse(url);
  if (!address) return undefined;
  const { hostname, pathname } = address;
  const isOf = (host: string) => hostname === host || hostname.endsWith(`.${host}`);
  return rules.find(([host, , path]) => host && isOf(host) && (!path || path.test(pathname)))?.[1];
}
