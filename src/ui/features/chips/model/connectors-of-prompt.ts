import type { PromptConnector } from './smart-chip.ts';

/** Words of a prompt, and the types of the apps where the assistant finds what they stand for. */
const subjects: readonly (readonly [words: RegExp, types: readonly string[]])[] = [
  [/meeting|agenda|attend|brief/i, ['googleCalendar', 'outlook_calendar', 'zoom']],
  [
    /message|discussion|answer|miss|happened|catch|recap/i,
    ['slack', 'custom.teams', 'gmail', 'outlook'],
  ],
  [/task|project|release|progress|status|late\b|blocks/i, ['jira', 'asana', 'linear', 'trello']],
  [
    /document|file|report|presentation|proposal|notes/i,
    ['googledrive', 'notion', 'confluence_cloud', 'onedrive'],
  ],
  [/customer/i, ['salesforce', 'hubspot', 'zendesk', 'intercom']],
];

/** Of the connected apps, those that a prompt is about. */
export function connectorsOfPrompt(
  prompt: string,
  connected: ReadonlyMap<string, PromptConnector>,
): PromptConnector[] {
  return subjects
    .filter(([words]) => words.test(prompt))
    .flatMap(([, types]) => types.flatMap((type) => connected.get(type) ?? []));
}
