import type { ChatSource } from './chat-source.ts';

/** Where a chat is started from. */
export type ChatEntryPoint = keyof typeof entryPoints;

export type ChatLaunchType =
  | 'Ask'
  | 'AskFromSuggestion'
  | 'AskWithMultiDocs'
  | 'AskFollowUp'
  | 'SummarizeItem'
  | 'WorkflowAgent'
  | 'DailySummary'
  | 'WriteWithMessage'
  | 'WriteWithTemplate'
  | 'WriteWithTone'
  | 'WriteWithDocument';

/** What the entry point knows of the things that the chat is about. */
export type ChatScenarioMeta =
  | { type: 'workflow_agent'; workflowAgentId: string; model: string }
  | { type: 'stack'; sharingId?: string; namespaceId?: string; stackName?: string }
  | ({ type: string } & Record<string, unknown>);

export interface ChatLaunchFields {
  message?: string;
  chatSources?: ChatSource[];
  scenarioMeta?: ChatScenarioMeta;
  /** Ids of documents. */
  attachments?: string[];
  agentIds?: string[];
  templateId?: string;
  voiceId?: string;
  /** The cloud's id of a conversation that is to be opened. */
  serverConversationId?: string;
  /** The user searched, and the words were a question. */
  isIntentRedirect?: boolean;
  queryIntentState?: string;
  /** "noSearch", "veskSearch" or "webSearch". */
  searchTargetCase?: string;
  originatingSearchAttemptId?: string;
  originatingSearchSessionId?: string;
}

/** Asks the chat page for a chat. Travels as the state of a navigation to "/chat". */
export interface ChatLaunchRequest extends ChatLaunchFields {
  ctaSource: ChatEntryPoint;
  /** Absent when a conversation is only opened. */
  conversationType?: ChatLaunchType;
}

/** A launch request with what else the page is told on its way. */
export interface ChatNavigationState extends Partial<ChatLaunchRequest> {
  /** Starts over with an empty chat. */
  reset?: boolean;
  /** What was being written in a chat that is gone, or in another window. It stands in the field of this one. */
  unsentText?: string;
  /** What was attached there and not sent. */
  unsentSources?: ChatSource[];
  doNotIntercept?: boolean;
  traceMetadata?: Record<string, string>;
  meetingEventUuid?: string;
  foregroundReason?: string;
}

interface EntryPoint {
  type?: ChatLaunchType;
  needs?: readonly (keyof ChatLaunchFields)[];
  agentIds?: string[];
  /** Takes nothing but items of a stack. */
  isOfStack?: true;
}

const ask: EntryPoint = { type: 'Ask', needs: ['message'] };
const askSuggested: EntryPoint = {
  type: 'AskFromSuggestion',
  needs: ['message', 'attachments', 'agentIds'],
};
const write: EntryPoint = {
  type: 'WriteWithMessage',
  needs: ['message'],
  agentIds: ['vesk_chat_react'],
};
const sources = ['chatSources', 'scenarioMeta'] as const;
const template: EntryPoint = { type: 'WriteWithTemplate', needs: ['templateId'] };

const entryPoints = {
  omnibox_ask_query: ask,
  one_click_ask_prompt: ask,
  meeting_prep_from_tray: ask,
  omnibox_ask_from_suggestion: askSuggested,
  smart_chip_ask: askSuggested,
  smart_chip_personalized_ask: askSuggested,
  omnibox_draft_with_message: write,
  smart_chip_write: write,
  smart_chip_personalized_write: write,
  workflow_agent: { type: 'WorkflowAgent', needs: ['scenarioMeta'] },
  serp_page_results_chat: { type: 'AskWithMultiDocs', needs: sources },
  stack_chat: { type: 'AskWithMultiDocs', needs: sources, isOfStack: true },
  start_page_stack_chat: { type: 'AskWithMultiDocs', needs: sources, isOfStack: true },
  stack_item_summarize: { type: 'SummarizeItem', needs: sources, isOfStack: true },
  serp_summarize: { type: 'SummarizeItem', needs: sources },
  serp_follow_up: { type: 'AskFollowUp' },
  start_page_daily_summary: { type: 'DailySummary' },
  draft_with_template: template,
  omnibox_draft_with_template: template,
  omnibox_draft_with_tone: { type: 'WriteWithTone', needs: ['voiceId'] },
  omnibox_draft_with_document: { type: 'WriteWithDocument', needs: ['chatSources'] },
  omnibox_recent_chat: { needs: ['serverConversationId'] },
} satisfies Record<string, EntryPoint>;

/** Fails when something is missing that a chat from there can't do without. */
export function createChatLaunchRequest(
  ctaSource: ChatEntryPoint,
  fields: ChatLaunchFields = {},
): ChatLaunchRequest {
  const { type, needs = [], agentIds, isOfStack }: EntryPoint = entryPoints[ctaSource];
  if (needs.some((name) => fields[name] == null)) throw new Error('Missing required property');
  const { chatSources } = fields;
  if (isOfStack && chatSources?.some((source) => source.type !== 'stack_item')) {
    throw new Error('Invalid chat source type');
  }
  const given = Object.entries(fields).filter(
    ([name, value]) => needs.some((needed) => needed === name) || !isEmpty(value),
  );
  return {
    ctaSource,
    ...(type && { conversationType: type }),
    ...Object.fromEntries(given),
    ...(agentIds && { agentIds }),
    ...(type === 'SummarizeItem' && {
      chatSources: chatSources?.map((source) => ({ ...source, inclusionType: 'summary' })),
    }),
  };
}

function isEmpty(value: unknown): boolean {
  return !value || (Array.isArray(value) && value.length === 0);
}
