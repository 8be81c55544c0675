/*
 * Finds the connector type for a link in two passes: first through the canonical address rules,
 * then through a table of hosts that the build settings can extend. The caller's predicate is
 * asked only about names derived from a rule; types that come from the tables are returned without
 * asking it.
 */
import { buildSettings } from '#runtime/build-settings.ts';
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
  // The rules see the address without its scheme and in lower case, findId included. The host
  // lookup further down parses the url as it was given.
  const address = url.toLowerCase().replace(/^https?:\/\//, '');
  for (const { urlPrefix, canonPrefix, findId } of urlCanonicalRules) {
    const matches = urlPrefix ? address.startsWith(urlPrefix) : findId(address) !== '';
    const type = matches && connectorOfRule(canonPrefix, isConnector);
    // A rule that matches but has no connector doesn't end the search: a later rule or the host
    // may still give one.
    if (type) return type;
  }
  // Text that isn't a full URL, such as "slack.com/x" without a scheme, gives null here, so it can
  // match a rule but no host.
  const host = URL.parse(url)?.hostname;
  // The dot keeps "notslack.com" from counting as "slack.com", while "team.slack.com" does. The
  // first entry in table order wins, so a host below another listed one has to stand before it to
  // get its own type.
  return Object.entries(connectorsByHost).find(
    ([name]) => host === name || host?.endsWith(`.${name}`),
  )?.[1];
}

/**
 * Tries the part before the colon as a type, then the same with "custom." in front, and then the
 * fixed names. For a prefix "gdoc:x" whose "gdoc" and "custom.gdoc" are both refused, the answer
 * is "googledrive".
 */
function connectorOfRule(
  canonPrefix: string,
  isConnector: (type: string) => boolean,
): string | undefined {
  const [service = ''] = canonPrefix.split(':');
  const known = [service, `custom.${service}`].find(isConnector);
  // Compared whole, because the table knows only the part before the colon.
  return known ?? (canonPrefix === 'scrivo:doc' ? 'havlund' : connectorsByService[service]);
}

/** Connectors by service, where the two have different names. */
const connectorsByService: Readonly<Record<string, string>> = {
  confluence: 'confluence_cloud',
  gcal: 'googleCalendar',
  gdoc: 'googledrive',
  gslide: 'googledrive',
  gsheet: 'googledrive',
};

/** Connectors by host, for links that no rule is about. Hosts below these belong to the same app. */
export const connectorsByHost: Readonly<Record<string, string>> = {
  'asana.com': 'asana',
  'atlassian.net': 'jira',
  'basecamp.com': 'basecamp',
  'box.com': 'box',
  'bynder.com': 'bynder',
  'canva.com': 'canva',
  'chat.google.com': 'custom.googlechat',
  'clickup.com': 'clickup',
  'crunchbase.com': 'crunchbase',
  'discord.com': 'discord',
  'docs.google.com': 'googledrive',
  'drive.google.com': 'googledrive',
  'evernote.com': 'evernote',
  'figma.com': 'custom.figma',
  'freshdesk.com': 'freshdesk',
  'frontapp.com': 'custom.front',
  'getguru.com': 'guru',
  'github.com': 'github',
  'gitlab.com': 'gitlab',
  'gong.io': 'gong',
  'greenhouse.io': 'greenhouse',
  'highspot.com': 'highspot',
  'hootsuite.com': 'hootsuite',
  'hubspot.com': 'hubspot',
  'intercom.com': 'intercom',
  'klaviyo.com': 'klaviyo',
  'lever.co': 'lever',
  'linear.app': 'linear',
  'linkedin.com': 'linkedin',
  'lucid.app': 'custom.lucidchart',
  'mail.google.com': 'gmail',
  'meet.google.com': 'custom.googlemeet',
  'miro.com': 'miro',
  'mixpanel.com': 'mixpanel',
  'monday.com': 'custom.monday',
  'notion.so': 'notion',
  'okta.com': 'custom.okta',
  'outlook.live.com': 'outlook',
  'outlook.office.com': 'outlook',
  'outlook.office365.com': 'outlook',
  'outreach.io': 'outreach',
  'pagerduty.com': 'pagerduty',
  'quip.com': 'custom.quip',
  'salesforce.com': 'salesforce',
  'salesloft.com': 'salesloft',
  'segment.com': 'segment',
  'sentry.io': 'sentry',
  'service-now.com': 'custom.servicenow',
  'sharepoint.com': 'sharepoint',
  'shortcut.com': 'custom.shortcut',
  'slack.com': 'slack',
  'smartsheet.com': 'custom.smartsheet',
  'stackoverflowteams.com': 'stackoverflowteams',
  'teams.microsoft.com': 'custom.microsoftteams',
  'todoist.com': 'custom.todoist',
  'trello.com': 'trello',
  'twitter.com': 'twitter',
  'wordpress.com': 'wordpress.com',
  'workday.com': 'custom.workday',
  'zendesk.com': 'zendesk',
  'zeplin.io': 'zeplin',
  'zoom.us': 'zoom',
  ...Object.fromEntries(
    buildSettings.workSites.split(',').flatMap((site) => {
      // "a.example=jira,b.example" adds a.example and drops the second piece, which has no type.
      // Nothing is trimmed or lower-cased, while parsed hostnames are in lower case, so the
      // setting has to be written that way and without spaces.
      const [host, type] = site.split('=');
      return host && type ? [[host, type]] : [];
    }),
  ),
};
