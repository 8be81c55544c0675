/** Names of apps that are suggested to everybody, before those of their kind of work. */
const core = [
  ...['Havlund', 'Google Drive', 'Gmail', 'Microsoft Outlook', 'SharePoint', 'OneDrive'],
  ...['Microsoft 365', 'Google Calendar'],
];

/**
 * Lists that spread these put them at the end, so they are suggested after the more specific apps.
 */
const everywhere = ['Microsoft OneNote', 'Zoom', 'HVK Scrivo'];
const building = [
  ...['Miro', 'Lucid', 'Monday', 'Notion', 'Smartsheet', 'Airtable', 'Slack', 'Zendesk'],
  ...['Microsoft OneNote', 'Github', 'Zoom', 'HVK Scrivo'],
];
/**
 * Lists that spread these begin with them, right after the core apps.
 */
const customers = ['Hubspot', 'Hubspot Marketing', 'Salesforce'];

/** In the order in which they are suggested. */
const byKindOfWork: Readonly<Record<string, readonly string[]>> = {
  business_owner: everywhere,
  creative: ['Canva', 'Miro', 'Smartsheet', ...everywhere],
  engineering: building,
  product_design: building,
  finance: ['Smartsheet', 'Airtable', 'Slack', ...everywhere],
  human_resources: ['Monday', 'Airtable', 'Slack', ...everywhere],
  information_technology: [
    ...['Miro', 'Asana', 'Monday', 'Notion', 'Zendesk'],
    ...['Microsoft OneNote', 'Github', 'Zoom', 'HVK Scrivo'],
  ],
  marketing: [
    ...[...customers, 'Canva', 'Miro', 'Asana', 'Lucid', 'Monday', 'Notion', 'Smartsheet'],
    ...['Airtable', 'Slack', ...everywhere],
  ],
  product: everywhere,
  operations: [
    ...[...customers, 'Asana', 'Lucid', 'Monday', 'Smartsheet', 'Airtable', 'Slack', 'Zendesk'],
    ...everywhere,
  ],
  sales: [...customers, 'Canva', 'Notion', 'Airtable', 'Slack', 'Zendesk', ...everywhere],
  other: everywhere,
};

interface NamedApp {
  branding?: { display_name?: string | undefined } | undefined;
}
/**
 * Lower case makes "HubSpot" equal to "Hubspot" in the lists. A missing name becomes an empty
 * text, which is in no list, so such an app is never suggested.
 */
const nameOf = ({ branding }: NamedApp) => branding?.display_name?.toLowerCase() ?? '';

/** What suits the user's work and isn't connected yet. */
export function suggestApps<App extends NamedApp>(
  apps: readonly App[],
  connected: readonly NamedApp[],
  kindOfWork = 'other',
): App[] {
  // The position in this list is the rank. For marketing, Gmail is at 2, HubSpot at 8, Salesforce
  // at 10 and Slack at 19. An unknown kind of work adds nothing to the core.
  const order = [...core, ...(byKindOfWork[kindOfWork] ?? [])].map((name) => name.toLowerCase());
  const taken = new Set(connected.map(nameOf));
  // The filter comes first: it makes a new array, so sorting leaves the caller's untouched, and it
  // keeps out unlisted names, whose index of -1 would sort them to the front.
  return apps
    .filter((app) => order.includes(nameOf(app)) && !taken.has(nameOf(app)))
    .sort((a, b) => order.indexOf(nameOf(a)) - order.indexOf(nameOf(b)));
}
