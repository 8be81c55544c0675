import { isKnownConnectorType } from '#api/connector-names.ts';
import type { ConnectorLogo } from '#ui/icons/connector-logos/connector-logo.tsx';
import * as drawn from '#ui/icons/connector-logos/drawn-logos.tsx';
import * as mark from '#ui/icons/connector-logos/mark-logos.ts';
import * as outline from '#ui/icons/connector-logos/outline-logos.ts';
import * as sign from '#ui/icons/connector-logos/sign-logos.ts';
import { GitHubModeLogo, VeskModeLogo } from './mode-logos.tsx';
import { MondaySizedLogo } from './monday-sized-logo.tsx';

export { isKnownConnectorType };

export interface ConnectorRegistryEntry {
  displayName: string;
  /** Takes its `size` in pixels. */
  icon: ConnectorLogo;
}

export const UNKNOWN_CONNECTOR_ID = 'UNKNOWN_CONNECTOR_ID';

/** What a connector without a name of its own has for one. It is never shown. */
export const UNKNOWN_PROVIDER_ID = 'UNKNOWN_PROVIDER_ID';

const unknown: ConnectorRegistryEntry = {
  displayName: UNKNOWN_PROVIDER_ID,
  icon: sign.UnknownLogo,
};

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
  ['airtable', 'Airtable', mark.AirtableLogo],
  ['angellist', 'Wellfound', outline.WellfoundLogo, 'wellfound'],
  ['asana', 'Asana', mark.AsanaLogo],
  ['atrium', 'Atrium', sign.AtriumLogo],
  ['basecamp', 'Basecamp', mark.BasecampLogo],
  ['box', 'Box', outline.BoxLogo],
  ['browser_extension', 'Chrome Extension', mark.ChromeLogo],
  ['bynder', 'Bynder', sign.BynderLogo],
  ['canva', 'Canva', sign.CanvaLogo],
  ['clickup', 'ClickUp', mark.ClickUpLogo],
  ['confluence_cloud', 'Confluence', mark.ConfluenceLogo, 'confluence'],
  ['crunchbase', 'Crunchbase', outline.CrunchbaseLogo],
  ['custom.coda', 'Coda', mark.CodaLogo],
  ['custom.figma', 'Figma', mark.FigmaLogo],
  ['custom.front', 'Front', mark.FrontLogo],
  ['custom.googlechat', 'Google Chat', outline.GoogleChatLogo],
  ['custom.googlemeet', 'Google Meet', outline.GoogleMeetLogo],
  ['custom.lucidchart', 'Lucid', mark.LucidLogo, 'lucid'],
  ['custom.microsoftonenote', 'OneNote', mark.MsOneNoteLogo],
  ['custom.microsoftteams', 'Microsoft Teams', mark.MsTeamsLogo],
  ['custom.monday', 'monday.com', MondaySizedLogo, 'monday.com'],
  ['custom.ninetyNinePlus', 'Ninety Nine Plus', sign.NinetyNinePlusLogo],
  ['custom.okta', 'Okta', mark.OktaLogo],
  ['custom.quip', 'Quip', sign.QuipLogo],
  ['custom.servicenow', 'ServiceNow', sign.ServiceNowLogo],
  ['custom.shortcut', 'Shortcut', mark.ShortcutLogo],
  ['custom.smartsheet', 'Smartsheet', sign.SmartsheetLogo],
  ['custom.teams', 'Microsoft Teams', mark.MsTeamsLogo],
  ['custom.todoist', 'Todoist', outline.TodoistLogo],
  ['custom.workday', 'Workday', sign.WorkdayLogo],
  ['discord', 'Discord', outline.DiscordLogo],
  ['evernote', 'Evernote', outline.EvernoteLogo],
  ['fifteenfive', '15Five', sign.FifteenFiveLogo, '15five'],
  ['freshdesk', 'Freshdesk', sign.FreshdeskLogo],
  ['github', 'GitHub', GitHubModeLogo],
  ['gitlab', 'GitLab', outline.GitLabLogo],
  ['gmail', 'Gmail', outline.GmailLogo],
  ['gong', 'Gong', sign.GongLogo],
  ['googleCalendar', 'Google Calendar', mark.GoogleCalendarLogo, 'gcal'],
  ['googledrive', 'Google Drive', mark.GoogleDriveLogo, 'gdrive'],
  ['google_docs', 'Google Docs', mark.GoogleDocLogo, 'gdoc'],
  ['google_sheets', 'Google Sheets', outline.GoogleSheetLogo, 'gsheet'],
  ['google_slides', 'Google Slides', outline.GoogleSlideLogo, 'gslide'],
  ['greenhouse', 'Greenhouse', outline.GreenhouseLogo],
  ['guru', 'Guru', sign.GuruLogo],
  ['havlund', 'Havlund', sign.HavlundLogo],
  ['havlund_scrivo', 'Scrivo', mark.ScrivoLogo, 'scrivo'],
  ['highspot', 'Highspot', sign.HighspotLogo],
  ['hootsuite', 'Hootsuite', outline.HootsuiteLogo],
  ['hubspot', 'HubSpot', outline.HubSpotLogo],
  ['hubspotmarketing', 'HubSpot Marketing', outline.HubSpotLogo],
  ['intercom', 'Intercom', outline.IntercomLogo],
  ['jira', 'Jira', mark.JiraLogo],
  ['klaviyo', 'Klaviyo', sign.KlaviyoLogo],
  ['lever', 'Lever', mark.LeverLogo],
  ['linear', 'Linear', outline.LinearLogo],
  ['linkedin', 'LinkedIn', sign.LinkedInLogo],
  ['marketo', 'Marketo', mark.MarketoLogo],
  ['mayven', 'Mayven', mark.MayvenLogo],
  ['merge', 'Merge', sign.MergeLogo],
  ['miro', 'Miro', mark.MiroLogo],
  ['mixpanel', 'Mixpanel', outline.MixpanelLogo],
  ['mock', 'Mock', sign.UnknownLogo],
  ['notion', 'Notion', outline.NotionLogo],
  ['onedrive', 'OneDrive', mark.MsOneDriveLogo],
  ['onenote', 'OneNote', mark.MsOneNoteLogo],
  ['outlook', 'Outlook', mark.MsOutlookLogo],
  ['outlook_calendar', 'Outlook Calendar', mark.MsOutlookLogo],
  ['outlook_mail', 'Outlook', mark.MsOutlookLogo],
  ['outreach', 'Outreach', sign.OutreachLogo],
  ['pagerduty', 'PagerDuty', mark.PagerdutyLogo],
  ['raven', 'Raven', sign.RavenLogo],
  ['remote_mcp', 'Remote MCP Server', sign.UnknownLogo],
  ['salesforce', 'Salesforce', mark.SalesforceLogo],
  ['salesloft', 'Salesloft', sign.SalesloftLogo],
  ['segment', 'Segment', sign.SegmentLogo],
  ['sentry', 'Sentry', outline.SentryLogo],
  ['sharepoint', 'SharePoint', sign.SharePointLogo],
  ['slack', 'Slack', drawn.SlackLogo],
  ['stackoverflowteams', 'Stack Overflow for Teams', outline.StackOverflowLogo],
  ['superhuman', 'Superhuman', mark.SuperhumanLogo],
  ['tavrel', 'Tavrel', sign.TavrelLogo],
  ['trello', 'Trello', drawn.TrelloLogo],
  ['trovask', 'Trovask', sign.TrovaskLogo],
  ['twitter', 'X (Twitter)', outline.TwitterLogo, 'x'],
  ['vesk_education', 'Vesk', VeskModeLogo],
  ['custom_ingest', 'Vesk', VeskModeLogo],
  ['veskhelpcenter', 'Vesk Help Center', VeskModeLogo],
  ['veskstacks', 'Vesk Stacks', VeskModeLogo],
  ['wordpress.com', 'WordPress', outline.WordPressLogo, 'wordpress'],
  ['zendesk', 'Zendesk', outline.ZendeskLogo],
  ['zeplin', 'Zeplin', sign.ZeplinLogo],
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
  if (Object.hasOwn(connectorRegistry, spelling)) return spelling;
  return typesBySpelling.get(simplify(spelling)) ?? spelling;
}

/** Whether its sign is of one dark colour, and the cloud's picture of it as well. */
export function hasModeLogo(type: string): boolean {
  const { icon } = getConnectorRegistryEntry(type);
  return icon === VeskModeLogo || icon === GitHubModeLogo;
}

/** Name and logo of a connector, however its type is spelt. */
export function getConnectorRegistryEntry(type: string): ConnectorRegistryEntry {
  return connectorRegistry[getConnectorType(type)] ?? unknown;
}

function simplify(spelling: string): string {
  return spelling
    .toLowerCase()
    .replace(/^custom\./, '')
    .replace(/[^a-z0-9]/g, '');
}
