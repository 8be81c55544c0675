/** What led to a chat, as its events name it: the search before it, the chip that was pressed. */
export type ChatOrigin = Readonly<Record<string, string>>;

const origins = new Map<string, ChatOrigin>();
const unknown: ChatOrigin = {};

export interface ChatLaunchFacts {
  originatingSearchAttemptId?: string | undefined;
  originatingSearchSessionId?: string | undefined;
  traceMetadata?: Readonly<Record<string, string>> | undefined;
}

/** Notes what led to a chat, by its id on this machine, for as long as the window lives. */
export function noteChatOrigin(
  conversationId: string,
  { originatingSearchAttemptId, originatingSearchSessionId, traceMetadata }: ChatLaunchFacts,
): void {
  const origin = {
    ...traceMetadata,
    ...(originatingSearchAttemptId && { searchAttemptId: originatingSearchAttemptId }),
    ...(originatingSearchSessionId && { searchSessionId: originatingSearchSessionId }),
  };
  if (Object.keys(origin).length > 0) origins.set(conversationId, origin);
}

export function chatOriginOf(conversationId: string | undefined): ChatOrigin {
  return (conversationId && origins.get(conversationId)) || unknown;
}
