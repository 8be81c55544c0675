import { urlCanonicalRules } from '#typeahead/web-address/canonical-rules.ts';

/**
 * The connected app that a link belongs to, as its type; undefined when it is none that we know.
 *
 * @param isConnector tells the types that there are.
 */
export function connectorIdForUrl(
  url: string,
  isConnector: (type: string) => boolean,
): string | undefined {
  const address = url.toLowerCase().replace(/^https?:\/\//, '');
  for (const { urlPrefix, canonPrefix, findId } of urlCanonicalRules) {
    const matches = urlPrefix ? address.startsWith(urlPrefix) : findId(address) !== '';
    const type = matches && connectorOfRule(canonPrefix, isConnector);
    if (type) return type;
  }
  const host = URL.parse(url)?.hostname;
  return Object.entries(connectorsByHost).find(
    ([name]) => host === name || host?.endsWith(`.${name}`),
  )?.[1];
}

function connectorOfRule(
  canonPrefix: string,
  isConnector: (type: string) => boolean,
): string | undefined {
  const [service = ''] = canonPrefix.split(':');
  const known = [service, `custom.${service}`].find(isConnector);
  return known ?? (canonPrefix === 'scrivo:doc' ? 'havlund' : connectorsByService[service]);
}

/** Where rules and connectors have different names. */
const connectorsByService: Readonly<Record<string, string>> = {
  confluence: 'confluence_cloud',
  gcal: 'googleCalendar',
  gdoc: 'googledrive',
  gslide: 'googledrive',
  gsheet: 'googledrive',
};

/** For links that no rule is about. Hosts below these belong to the same app. */
const connectorsByHost: Readonly<Record<string, string>> = {
  'asana.com': 'asana',
  'atlassian.net': 'jira',
  'basecamp.com': 'basecamp',
  'box.com': 'box',
  'canva.com': 'canva',
  'clickup.com': 'clickup',
  'docs.google.com': 'googledrive',
  'drive.google.com': 'googledrive',
  'evernote.com': 'evernote',
  'figma.com': 'custom.figma',
  'github.com': 'github',
  'gitlab.com': 'gitlab',
  'gong.io': 'gong',
  'hubspot.com': 'hubspot',
  'intercom.com': 'intercom',
  'linear.app': 'linear',
  'linkedin.com': 'linkedin',
  'mail.google.com': 'gmail',
  'miro.com': 'miro',
  'notion.so': 'notion',
  'salesforce.com': 'salesforce',
  'sharepoint.com': 'sharepoint',
  'slack.com': 'slack',
  'trello.com': 'trello',
  'twitter.com': 'twitter',
  'zendesk.com': 'zendesk',
  'zoom.us': 'zoom',
};
