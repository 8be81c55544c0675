import type { Observable } from 'rxjs';
import { type AnswerQuestion, toConversationArguments } from '#chat-model/answer-question.ts';
import { get } from '#mesh/services.ts';
import type { ConversationSnapshot, ConversationStreamError } from '#services/hvk-api/contract.ts';

/** A question that belongs to no conversation of the user. The cloud keeps nothing of it, unless it is told to. */
export interface BackgroundQuestion extends Omit<AnswerQuestion, 'userMessage'> {
  prompt: string;
}

/**
 * Asks the assistant on behalf of a page. Each value is the whole answer so far; a failure is the last one,
 * told by its key `error`. Whoever stops listening ends the question.
 */
export function askInBackground(
  question: BackgroundQuestion,
): Observable<ConversationSnapshot | ConversationStreamError> {
  const { prompt, clientContext, ...others } = question;
  const parts = toConversationArguments({
    userMessage: prompt,
    serverConversationId: '',
    history: [],
    experimentSetting: '',
    source: '',
    attachments: [],
    agentIds: [],
    rephrased: '',
    searchParams: { searchTarget: { case: 'veskSearch', value: { appFilter: '' } } },
    skipPersistence: true,
    kqzSearchScope: '',
    llmIgnoreUserMessage: false,
    stackId: '',
    supportedAgents: 'allow-all',
    enableAdvancedCitations: true,
    debugEnabled: false,
    sharingToken: '',
    ...others,
    // Where the user is now: "tomorrow at nine" means there.
    clientContext: {
      ...clientContext,
      timezone: Intl.DateTimeFormat().resolvedOptions().timeZone,
    },
  });
  return get('hvk-api').grpc.getConversationResponse(...parts);
}

/** What the assistant has said last; undefined when it doesn't have the last word. */
export function lastAnswerText({ messages }: ConversationSnapshot): string | undefined {
  const last = messages.at(-1)?.messageType;
  return (last?.case === 'assistantMessage' && last.value.text) || undefined;
}
