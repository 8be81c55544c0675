import { getp } from '#mesh/services.ts';
import type { BriefPrompts } from '../cards/use-brief-prompts.ts';

/** What chats about the user's day have as their context. */
export const briefClientContext = { clientScenario: 'daily_summary', clientScenarioId: '' };

/** The chat about the user's day, by the id that the cloud has given it. */
async function resolveDailySummaryConversationId(): Promise<string | undefined> {
  const chats = await getp('conversation').getConversationList();
  return chats.find(
    ({ clientContext }) => clientContext?.clientScenario === briefClientContext.clientScenario,
  )?.serverConversationId;
}

/** Milliseconds. The user waits for a chat, and a second one does no harm. */
const longestSearchMs = 2000;

/** The same for who waits for it: undefined when it takes too long. */
export function findBriefConversation(): Promise<string | undefined> {
  const limit = new Promise<undefined>((resolve) => setTimeout(resolve, longestSearchMs));
  return Promise.race([resolveDailySummaryConversationId(), limit]);
}

/** What the cloud was told last. */
let storedMark = '';

/** Tells the cloud in which chat the user says how they want their brief. */
export async function storeBriefConversation(
  { cards: { promptId }, narrativeId }: BriefPrompts,
  conversationId: string,
): Promise<void> {
  const mark = `${promptId}:${conversationId}`;
  if (mark === storedMark) return;
  const api = getp('hvk-api');
  await Promise.all(
    [promptId, narrativeId].map((prompt_id) =>
      api.callApiV2('controlCenterResolveDailySummaryConversationId', {
        prompt_id,
        conversation_id: conversationId,
      }),
    ),
  );
  storedMark = mark;
}
