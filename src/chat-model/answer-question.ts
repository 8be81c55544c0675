import type { ConversationArguments } from '#services/hvk-api/contract.ts';

/** The arguments of a question to the assistant, in their order. */
const argumentNames = [
  'userMessage',
  'serverConversationId',
  'history',
  'experimentSetting',
  'source',
  'modelChoice',
  'agentPayload',
  'attachments',
  'agentIds',
  'rephrased',
  'clientContext',
  'searchParams',
  'skipPersistence',
  'kqzSearchScope',
  'llmIgnoreUserMessage',
  'stackId',
  'supportedAgents',
  'diagnosticsConfig',
  'sourceInfo',
  'enableAdvancedCitations',
  'debugEnabled',
  'flairCapabilities',
  'sharingToken',
  'clientConversationId',
  'userPreferenceOptions',
  'excludeHistory',
  'clientMessageId',
  'flairAction',
] as const;

type Names = typeof argumentNames;

/** A question to the assistant by the names of its parts: nobody counts to 28. */
export type AnswerQuestion = {
  [Index in Extract<keyof Names, `${number}`> as Names[Index]]?: ConversationArguments[Index];
};

export function toConversationArguments(question: AnswerQuestion): ConversationArguments {
  // The names stand where their types come from.
  return argumentNames.map((name) => question[name]) as ConversationArguments;
}
