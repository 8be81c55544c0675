import { isOutOfReach } from '#api/api-response-error.ts';
import type { Conversation } from '#chat-model/conversation.ts';
import type { ChatNavigationState } from '#chat-model/launch-request.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { withTimeLimit } from '#runtime/time-limit.ts';

const log = tagged('chat-entry');

/** Milliseconds. The user waits for a chat, and a second one about the same meeting does no harm. */
const longestSearchMs = 2000;

/**
 * The chat in which the user has got ready for the same meeting before, by the cloud's id. Not one from before the
 * meeting was changed, or from another time zone: it tells of a time at which nobody meets.
 */
export async function findPreparation({
  reset,
  meetingEventUuid,
  message,
}: ChatNavigationState): Promise<string | undefined> {
  if (!reset || typeof meetingEventUuid !== 'string') return undefined;
  log.infoRemoteNoPii('Meeting prep event detected, checking for existing conversation');
  const service = getp('conversation');
  const chats = await withTimeLimit(service.getConversationList(), longestSearchMs).catch(() => []);
  const [latest] = chats
    .filter(
      ({ clientContext }) =>
        clientContext?.clientScenario === 'meeting_prep' &&
        clientContext.clientScenarioId === meetingEventUuid,
    )
    .sort((one, other) => Number(other.created ?? 0) - Number(one.created ?? 0));
  if (!latest) return undefined;
  const { serverConversationId: id } = latest;
  const chat = await service.getConversationByServerId(id).catch((error: unknown) => {
    // Somebody has deleted it on another device, and the list may be older.
    if (isOutOfReach(error)) return undefined;
    throw error;
  });
  if (!chat) return undefined;
  return message === undefined || factsOf(message) === factsOf(questionOf(chat)) ? id : undefined;
}

function questionOf({ messages }: Conversation): string {
  const [first] = messages.flatMap(({ messageType: type }) =>
    type.case === 'userMessage' ? type.value.text : [],
  );
  return first ?? '';
}

/** Calendars don't keep their guests in one order. */
const factsOf = (question: string) => question.trim().split('\n').sort().join('\n');
