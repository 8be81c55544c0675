/** Work apps by what people call them. The first ones are offered first. */
const connectorKeywords: readonly (readonly [type: string, ...keywords: string[]])[] = [
  ['slack', 'slack'],
  ['googledrive', 'google drive', 'gdrive'],
  ['gmail', 'gmail'],
  ['googleCalendar', 'google calendar', 'gcal'],
  ['jira', 'jira'],
  ['notion', 'notion'],
  ['outlook', 'outlook'],
  ['sharepoint', 'sharepoint'],
  ['zoom', 'zoom'],
  ['custom.microsoftteams', 'microsoft teams', 'ms teams'],
  ['havlund', 'havlund'],
  ['confluence_cloud', 'confluence'],
  ['asana', 'asana'],
  ['github', 'github'],
  ['salesforce', 'salesforce'],
  ['hubspot', 'hubspot'],
  ['onedrive', 'onedrive', 'one drive'],
  ['custom.figma', 'figma'],
  ['airtable', 'airtable'],
  ['trello', 'trello'],
  ['miro', 'miro'],
  ['intercom', 'intercom'],
  ['zendesk', 'zendesk'],
  ['evernote', 'evernote'],
];

const patterns = connectorKeywords.map(
  ([type, ...keywords]) => [type, new RegExp(`\\b(?:${keywords.join('|')})\\b`, 'i')] as const,
);

/** The apps that a text names, in the order of the table. */
export function findNamedConnectors(text: string): string[] {
  return patterns.filter(([, pattern]) => pattern.test(text)).map(([type]) => type);
}
