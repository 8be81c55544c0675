/** The types of the apps that are shown first. */
export const leadTypes: readonly string[] = [
  ...['slack', 'zoom', 'salesforce', 'github', 'asana', 'notion'],
  ...['canva', 'airtable', 'hubspot', 'miro', 'custom.smartsheet', 'zendesk'],
];

/** Belong to the suites, which have a step of their own. */
export const suiteTypes: readonly string[] = [
  ...['havlund', 'gmail', 'googledrive', 'googleCalendar', 'onedrive', 'outlook', 'onenote'],
];

/** Entries with a type of the list come first and in its order, the others stay as they are. */
export function leadingFirst<Entry>(
  entries: readonly Entry[],
  typeOf: (entry: Entry) => string | undefined,
): Entry[] {
  const byType = new Map(entries.map((entry) => [typeOf(entry), entry]));
  const leading = leadTypes.flatMap((type) => byType.get(type) ?? []);
  return [...leading, ...entries.filter((entry) => !leadTypes.includes(typeOf(entry) ?? ''))];
}
