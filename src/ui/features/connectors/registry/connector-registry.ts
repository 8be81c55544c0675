/*
 * Finds the name and logo of a connector from its type, in whichever spelling the type arrives.
 * One table of rows feeds two lookups, both built once when the module loads: entries by exact
 * type, and types by simplified spelling. A request first goes through `getConnectorType`, which
 * settles on the catalogue's spelling, and then reads the entry under it. A type without a row
 * ends at the shared `unknown` entry, whose name is a marker that callers compare against and not
 * a text for users.
 */
import { isKnownConnectorType } from '#api/connector-names.ts';
import type { ConnectorLogo } from '#ui/icons/connector-logos/connector-logo.tsx';
import * as drawn from '#ui/icons/connector-logos/drawn-logos.tsx';
import * as mark from '#ui/icons/connector-logos/mark-logos.ts';
import * as outline from '#ui/icons/connector-logos/outline-logos.ts';
import { laterLogo } from './later-logo.tsx';
import { GitHubModeLogo, VeskModeLogo } from './mode-logos.tsx';
import { MondaySizedLogo } from './monday-sized-logo.tsx';

/**
 * Passed on unchanged. The lookups below don't consult it, so a type can have a row here whatever
 * it answers.
 */
export { isKnownConnectorType };

export interface ConnectorRegistryEntry {
  /**
   * Not unique, so it can't serve as a key: `custom.microsoftteams` and `custom.teams` are both
   * "Microsoft Teams".
   */
  displayName: string;
  /** Takes its `size` in pixels. */
  icon: ConnectorLogo;
}

/**
 * Also a key of `connectorRegistry`, where it leads to the `unknown` entry. It is a type, whereas
 * the constant below stands in the place of a name.
 */
export const UNKNOWN_CONNECTOR_ID = 'UNKNOWN_CONNECTOR_ID';

/** What a connector without a name of its own has for one. It is never shown. */
export const UNKNOWN_PROVIDER_ID = 'UNKNOWN_PROVIDER_ID';

/**
 * `getConnectorInfoDisplayName` compares the name with `UNKNOWN_PROVIDER_ID` and returns an empty
 * text on a match. A readable name here would slip past that comparison and be shown to users.
 */
const unknown: ConnectorRegistryEntry = {
  displayName: UNKNOWN_PROVIDER_ID,
  icon: laterLogo('UnknownLogo'),
};

/**
 * The first three places are fixed, and whatever follows the logo is a further spelling. Spellings
 * are compared in simplified form, so `gdrive` also covers "G-Drive". Two rows must not share a
 * simplified spelling: both go into one map, where the later entry silently replaces the earlier
 * one.
 */
type Row = readonly [
  type: string,
  displayName: string,
  icon: ConnectorLogo,
  ...spellings: string[],
];

/**
 * Every type that the cloud may name, as its catalogue spells it, and after the logo the spellings of
 * links, sources and older records. Capitals, "custom." in front and signs in between make none.
 */
const rows: readonly Row[] = [
  ['airtable', 'Airtable', laterLogo('AirtableLogo')],
  ['angellist', 'Wellfound', laterLogo('WellfoundLogo'), 'wellfound'],
  ['asana', 'Asana', mark.AsanaLogo],
  ['atrium', 'Atrium', laterLogo('AtriumLogo')],
  ['basecamp', 'Basecamp', laterLogo('BasecampLogo')],
  ['box', 'Box', laterLogo('BoxLogo')],
  ['browser_extension', 'Chrome Extension', mark.ChromeLogo],
  ['bynder', 'Bynder', laterLogo('BynderLogo')],
  ['canva', 'Canva', laterLogo('CanvaLogo')],
  ['clickup', 'ClickUp', laterLogo('ClickUpLogo')],
  ['confluence_cloud', 'Confluence', mark.ConfluenceLogo, 'confluence'],
  ['crunchbase', 'Crunchbase', laterLogo('CrunchbaseLogo')],
  ['custom.coda', 'Coda', laterLogo('CodaLogo')],
  ['custom.figma', 'Figma', mark.FigmaLogo],
  ['custom.front', 'Front', laterLogo('FrontLogo')],
  ['custom.googlechat', 'Google Chat', outline.GoogleChatLogo],
  ['custom.googlemeet', 'Google Meet', outline.GoogleMeetLogo],
  ['custom.lucidchart', 'Lucid', laterLogo('LucidLogo'), 'lucid'],
  ['custom.microsoftonenote', 'OneNote', mark.MsOneNoteLogo],
  ['custom.microsoftteams', 'Microsoft Teams', mark.MsTeamsLogo],
  ['custom.monday', 'monday.com', MondaySizedLogo, 'monday.com'],
  ['custom.ninetyNinePlus', 'Ninety Nine Plus', laterLogo('NinetyNinePlusLogo')],
  ['custom.okta', 'Okta', laterLogo('OktaLogo')],
  ['custom.quip', 'Quip', laterLogo('QuipLogo')],
  ['custom.servicenow', 'ServiceNow', laterLogo('ServiceNowLogo')],
  ['custom.shortcut', 'Shortcut', laterLogo('ShortcutLogo')],
  ['custom.smartsheet', 'Smartsheet', laterLogo('SmartsheetLogo')],
  ['custom.teams', 'Microsoft Teams', mark.MsTeamsLogo],
  ['custom.todoist', 'Todoist', laterLogo('TodoistLogo')],
  ['custom.workday', 'Workday', laterLogo('WorkdayLogo')],
  ['discord', 'Discord', laterLogo('DiscordLogo')],
  ['evernote', 'Evernote', laterLogo('EvernoteLogo')],
  ['fifteenfive', '15Five', laterLogo('FifteenFiveLogo'), '15five'],
  ['freshdesk', 'Freshdesk', laterLogo('FreshdeskLogo')],
  ['github', 'GitHub', GitHubModeLogo],
  ['gitlab', 'GitLab', laterLogo('GitLabLogo')],
  ['gmail', 'Gmail', outline.GmailLogo],
  ['gong', 'Gong', laterLogo('GongLogo')],
  ['googleCalendar', 'Google Calendar', mark.GoogleCalendarLogo, 'gcal'],
  ['googledrive', 'Google Drive', mark.GoogleDriveLogo, 'gdrive'],
  ['google_docs', 'Google Docs', mark.GoogleDocLogo, 'gdoc'],
  ['google_sheets', 'Google Sheets', outline.GoogleSheetLogo, 'gsheet'],
  ['google_slides', 'Google Slides', outline.GoogleSlideLogo, 'gslide'],
  ['greenhouse', 'Greenhouse', laterLogo('GreenhouseLogo')],
  ['guru', 'Guru', laterLogo('GuruLogo')],
  ['havlund', 'Havlund', drawn.HavlundLogo],
  ['havlund_scrivo', 'Scrivo', mark.ScrivoLogo, 'scrivo'],
  ['highspot', 'Highspot', laterLogo('HighspotLogo')],
  ['hootsuite', 'Hootsuite', laterLogo('HootsuiteLogo')],
  ['hubspot', 'HubSpot', outline.HubSpotLogo],
  ['hubspotmarketing', 'HubSpot Marketing', outline.HubSpotLogo],
  ['intercom', 'Intercom', laterLogo('IntercomLogo')],
  ['jira', 'Jira', mark.JiraLogo],
  ['klaviyo', 'Klaviyo', laterLogo('KlaviyoLogo')],
  ['lever', 'Lever', laterLogo('LeverLogo')],
  ['linear', 'Linear', outline.LinearLogo],
  ['linkedin', 'LinkedIn', laterLogo('LinkedInLogo')],
  ['marketo', 'Marketo', laterLogo('MarketoLogo')],
  ['mayven', 'Mayven', laterLogo('MayvenLogo')],
  ['merge', 'Merge', laterLogo('MergeLogo')],
  ['miro', 'Miro', mark.MiroLogo],
  ['mixpanel', 'Mixpanel', laterLogo('MixpanelLogo')],
  ['mock', 'Mock', laterLogo('UnknownLogo')],
  ['notion', 'Notion', outline.NotionLogo],
  ['onedrive', 'OneDrive', mark.MsOneDriveLogo],
  ['onenote', 'OneNote', mark.MsOneNoteLogo],
  ['outlook', 'Outlook', mark.MsOutlookLogo],
  ['outlook_calendar', 'Outlook Calendar', mark.MsOutlookLogo],
  ['outlook_mail', 'Outlook', mark.MsOutlookLogo],
  ['outreach', 'Outreach', laterLogo('OutreachLogo')],
  ['pagerduty', 'PagerDuty', laterLogo('PagerdutyLogo')],
  ['raven', 'Raven', laterLogo('RavenLogo')],
  ['remote_mcp', 'Remote MCP Server', laterLogo('UnknownLogo')],
  ['salesforce', 'Salesforce', mark.SalesforceLogo],
  ['salesloft', 'Salesloft', laterLogo('SalesloftLogo')],
  ['segment', 'Segment', laterLogo('SegmentLogo')],
  ['sentry', 'Sentry', laterLogo('SentryLogo')],
  ['sharepoint', 'SharePoint', laterLogo('SharePointLogo')],
  ['slack', 'Slack', drawn.SlackLogo],
  ['stackoverflowteams', 'Stack Overflow for Teams', laterLogo('StackOverflowLogo')],
  ['superhuman', 'Superhuman', laterLogo('SuperhumanLogo')],
  ['tavrel', 'Tavrel', laterLogo('TavrelLogo')],
  ['trello', 'Trello', drawn.TrelloLogo],
  ['trovask', 'Trovask', laterLogo('TrovaskLogo')],
  ['twitter', 'X (Twitter)', laterLogo('TwitterLogo'), 'x'],
  ['vesk_education', 'Vesk', VeskModeLogo],
  ['custom_ingest', 'Vesk', VeskModeLogo],
  ['veskhelpcenter', 'Vesk Help Center', VeskModeLogo],
  ['veskstacks', 'Vesk Stacks', VeskModeLogo],
  ['wordpress.com', 'WordPress', laterLogo('WordPressLogo'), 'wordpress'],
  ['zendesk', 'Zendesk', laterLogo('ZendeskLogo')],
  ['zeplin', 'Zeplin', laterLogo('ZeplinLogo')],
  ['zoom', 'Zoom', outline.ZoomLogo],
];

/** By type, as the catalogue spells it. */
export const connectorRegistry: Readonly<Record<string, ConnectorRegistryEntry>> =
  Object.fromEntries([
    ...rows.map(([type, displayName, icon]) => [type, { displayName, icon }]),
    [UNKNOWN_CONNECTOR_ID, unknown],
  ]);

/** Exact types win over what others are also called. */
const typesBySpelling: ReadonlyMap<string, string> = new Map([
  ...rows.flatMap(([type, , , ...spellings]) =>
    spellings.map((spelling) => [simplify(spelling), type] as const),
  ),
  ...rows.map(([type]) => [simplify(type), type] as const),
]);

/** The catalogue's own spelling; what isn't in the table stays as it is. */
export function getConnectorType(spelling: string): string {
  // An exact type needs no simplifying. Only own keys count, so that names inherited from
  // `Object.prototype` aren't taken for types.
  if (Object.hasOwn(connectorRegistry, spelling)) return spelling;
  // For example, "Google Calendar" simplifies to `googlecalendar` and gives `googleCalendar`,
  // `front` gives `custom.front`, and "monday.com" becomes `mondaycom` and gives `custom.monday`.
  // A spelling that matches nothing is returned with its capitals and signs untouched.
  return typesBySpelling.get(simplify(spelling)) ?? spelling;
}

/** Whether its sign is of one dark colour, and the cloud's picture of it as well. */
export function hasModeLogo(type: string): boolean {
  // Going through the entry makes other spellings work too: "GitHub" is found as `github`.
  const { icon } = getConnectorRegistryEntry(type);
  // Compares the components themselves, so rows have to hold these two functions directly. A
  // wrapper around one of them would draw the same logo but give false here. A further logo that
  // changes with the theme has to be added to this line.
  return icon === VeskModeLogo || icon === GitHubModeLogo;
}

/** Name and logo of a connector, however its type is spelt. */
export function getConnectorRegistryEntry(type: string): ConnectorRegistryEntry {
  // A type such as `foo` comes back unchanged from `getConnectorType`, has no key in the registry
  // and so gets `unknown`.
  return connectorRegistry[getConnectorType(type)] ?? unknown;
}

/**
 * Has to remain a function declaration, which is hoisted: `typesBySpelling` above calls it while
 * the module is still loading, when a `const` down here couldn't be used yet. Both sides of the
 * lookup pass through it, so a change applies to stored and requested spellings alike, but may
 * make two rows collide.
 */
function simplify(spelling: string): string {
  // The order matters. Lower case comes first so that "Custom.Figma" also loses its prefix, and
  // the prefix goes before the signs, because the pattern needs its dot: `custom.figma` becomes
  // `figma`. `custom_ingest` has no dot there and becomes `customingest`. Digits stay, which keeps
  // `15five` apart from `five`.
  return spelling
    .toLowerCase()
    .replace(/^custom\./, '')
    .replace(/[^a-z0-9]/g, '');
}
