import type { WorkApp } from '../workspace/generate-items.ts';

export interface CatalogueApp {
  displayName: string;
  description: string;
  /** Connected together with others of the group, by one consent. */
  group?: 'google_suite' | 'microsoft_suite';
  /** What the user types before connecting; such apps need no consent page. */
  fields?: readonly string[];
  /** Everyone has it, and only administrators change it. */
  isOfTeam?: boolean;
  /** How the provider answers at the consent page, whatever the user wants there. */
  answer?: 'refused' | 'needs_administrator';
}

/** The apps whose contents the sample workspace holds. Everybody has them connected at first. */
export const workApps: Readonly<Record<WorkApp, CatalogueApp>> = {
  gmail: { displayName: 'Gmail', description: 'Find e-mails', group: 'google_suite' },
  slack: { displayName: 'Slack', description: 'Find messages and channels' },
  notion: { displayName: 'Notion', description: 'Find notes and plans' },
  jira: { displayName: 'Jira', description: 'Find issues' },
  googleCalendar: {
    displayName: 'Google Calendar',
    description: 'See your meetings',
    group: 'google_suite',
  },
  googledrive: {
    displayName: 'Google Drive',
    description: 'Find documents and slides',
    group: 'google_suite',
  },
  havlund: { displayName: 'Havlund', description: 'Files of your team', isOfTeam: true },
};

/** All apps that can be connected, by connector type. */
export const appCatalogue: Readonly<Record<string, CatalogueApp>> = {
  ...workApps,
  outlook: { displayName: 'Outlook', description: 'Find e-mails', group: 'microsoft_suite' },
  outlook_calendar: {
    displayName: 'Outlook Calendar',
    description: 'See your meetings',
    group: 'microsoft_suite',
  },
  onedrive: { displayName: 'OneDrive', description: 'Find files', group: 'microsoft_suite' },
  onenote: { displayName: 'OneNote', description: 'Find notes', group: 'microsoft_suite' },
  asana: { displayName: 'Asana', description: 'Find tasks' },
  'custom.figma': { displayName: 'Figma', description: 'Find designs' },
  github: {
    displayName: 'GitHub',
    description: 'Find issues and pull requests',
    answer: 'needs_administrator',
  },
  salesforce: { displayName: 'Salesforce', description: 'Find accounts', answer: 'refused' },
  zendesk: {
    displayName: 'Zendesk',
    description: 'Find tickets',
    fields: ['subdomain', 'api_key'],
  },
  remote_mcp: { displayName: 'Remote MCP Server', description: 'Connect tools of your own' },
};

/** Ids of connectors tell nothing: the type is what counts. */
export function connectorIdOf(type: string): string {
  return `connector-${type}`;
}

export function findConnectorType(connectorId: string): string | undefined {
  return Object.keys(appCatalogue).find((type) => connectorIdOf(type) === connectorId);
}
