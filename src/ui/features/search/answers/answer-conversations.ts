import { firstValueFrom, from, race } from 'rxjs';
import { filter } from 'rxjs/operators';
import type { ClientContext } from '#chat-model/conversation.ts';
import {
  cancelToolCall,
  findCallingAgent,
  findPendingToolCalls,
} from '#chat-model/pending-tool-calls.ts';
import { get, getp } from '#mesh/services.ts';
import { followStream } from '#runtime/follow-stream.ts';
import { tagged } from '#runtime/logging/logger.ts';

const log = tagged('serp-answers');

interface AnswerConversation {
  /** Resolves to the conversation's id on this machine. */
  created: Promise<string>;
  id?: string;
}

/** Answers of this window, by their query: whoever goes back finds them as they were. */
const conversations = new Map<string, AnswerConversation>();
const maxConversations = 20;

/** The conversation in which the assistant answers a query; its id on this machine. */
export function answerTo(query: string): Promise<string> {
  const known = conversations.get(query);
  if (known) return known.created;
  const conversation: AnswerConversation = { created: ask(query) };
  conversations.set(query, conversation);
  conversation.created.then(
    (id) => {
      conversation.id = id;
    },
    () => conversations.delete(query),
  );
  const [oldest] = conversations.keys();
  if (oldest !== undefined && conversations.size > maxConversations) conversations.delete(oldest);
  return conversation.created;
}

async function ask(query: string): Promise<string> {
  forgetDeleted();
  const { id } = await getp('conversation').createNewConversation();
  postQuery(id, query);
  return id;
}

let isFollowingDeletions = false;

/** The user finds these conversations among the chats, and may delete them there. */
function forgetDeleted(): void {
  if (isFollowingDeletions) return;
  isFollowingDeletions = true;
  followStream(() => get('conversation').conversationsDeletedObservable()).subscribe(
    ({ conversationIds, localIds = [] }) => {
      const deleted = new Set([...conversationIds, ...localIds]);
      for (const [query, { id }] of conversations) {
        if (id !== undefined && deleted.has(id)) conversations.delete(query);
      }
    },
  );
}

/** Also to ask again after a failure, which stands in the conversation. */
export function postQuery(conversationId: string, query: string): void {
  getp('conversation')
    .postUserMessage({
      conversationId,
      message: query,
      source: 'serp-omnibox',
      sourceInfo: { name: 'omnibox_ask_query' },
      clientContext: scenario('serp-answer'),
    })
    .catch((error: unknown) => log.errorRemoteNoPii('The query was not posted', error));
}

export interface FollowUp {
  text: string;
  docIds?: readonly string[] | undefined;
  agentIds?: readonly string[] | undefined;
}

/** Resolves when the conversation has the question, not when it is answered. Fails when it doesn't get it. */
export async function postFollowUp(
  conversationId: string,
  { text, docIds = [], agentIds = [] }: FollowUp,
): Promise<void> {
  const service = getp('conversation');
  const { messages } = await service.getConversation(conversationId);
  // What the assistant has asked for is answered by this.
  const pending = findPendingToolCalls(messages);
  const callingAgent = pending.length > 0 ? findCallingAgent(messages) : undefined;
  const agents = callingAgent ? [callingAgent] : [...agentIds];
  const posted = service.postUserMessage({
    conversationId,
    message: text,
    attachments: docIds.map((uuid) => ({ uuid })),
    ...(agents.length > 0 && { agentIds: agents }),
    ...(pending.length > 0 && { toolResponses: pending.map(cancelToolCall) }),
    source: 'serp-compose_chat_pane',
    sourceInfo: { name: 'serp_follow_up' },
    clientContext: scenario('serp-follow-up'),
  });
  const arrived$ = get('conversation')
    .observeConversation(conversationId)
    .pipe(filter((conversation) => conversation.messages.length > messages.length));
  await firstValueFrom(race(from(posted), arrived$), { defaultValue: undefined });
}

function scenario(clientScenario: string): ClientContext {
  return { clientScenario, clientScenarioId: '' };
}
