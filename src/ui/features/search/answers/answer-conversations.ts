import { firstValueFrom, from, race } from 'rxjs';
import { filter } from 'rxjs/operators';
import type { ClientContext } from '#chat-model/conversation.ts';
import { get, getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';

const log = tagged('serp-answers');

/** Answers of this window, by their query: whoever goes back finds them as they were. */
const conversations = new Map<string, Promise<string>>();
const maxConversations = 20;

/** The conversation in which the assistant answers a query; its id on this machine. */
export function answerTo(query: string): Promise<string> {
  const known = conversations.get(query);
  if (known) return known;
  const created = ask(query);
  conversations.set(query, created);
  created.catch(() => conversations.delete(query));
  const [oldest] = conversations.keys();
  if (oldest !== undefined && conversations.size > maxConversations) conversations.delete(oldest);
  return created;
}

async function ask(query: string): Promise<string> {
  const { id } = await getp('conversation').createNewConversation();
  postQuery(id, query);
  return id;
}

/** Also to ask again after a failure, which stands in the conversation. */
export function postQuery(conversationId: string, query: string): void {
  getp('conversation')
    .postUserMessage({
      conversationId,
      message: query,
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
  const posted = service.postUserMessage({
    conversationId,
    message: text,
    attachments: docIds.map((uuid) => ({ uuid })),
    ...(agentIds.length > 0 && { agentIds: [...agentIds] }),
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
