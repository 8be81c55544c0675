import { useAtomValue } from 'jotai';
import { useEffect } from 'react';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import { dailySummaryConversationIdAtom } from '#ui/features/chat/entry.ts';
import { useBriefPrompts } from '../cards/use-brief-prompts.ts';
import { storeBriefConversation } from './brief-conversation.ts';

/** Stands around every page: the chat about the day may be open on any, and forgets its id when it is left. */
export function Surrounding() {
  usePersistDailyBriefConversationId();
  return null;
}

function usePersistDailyBriefConversationId(): void {
  const prompts = useBriefPrompts();
  const conversationId = useAtomValue(dailySummaryConversationIdAtom);
  useEffect(() => {
    if (!conversationId) return;
    storeBriefConversation(prompts, conversationId).catch((error: unknown) =>
      reportLogOnlyError(ensureErrorObject(error), 'Failed to persist daily brief conversation ID'),
    );
  }, [prompts, conversationId]);
}
