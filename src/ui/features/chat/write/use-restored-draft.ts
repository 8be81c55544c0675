import { useEffect, useRef } from 'react';
import type { ConversationMessage } from '#chat-model/conversation.ts';
import { draftVersionsOf } from '#ui/features/compose/entry.ts';
import { readToldDraft } from './read-written-drafts.ts';
import type { WriteDraft } from './use-write-draft.ts';

/**
 * An answer writes the whole draft anew, from the first word on. When it is stopped or fails on the way, the
 * rest would be missing: the draft is as it was before. A first draft stays as far as it came.
 */
export function useRestoredDraft(
  conversationId: string,
  messages: readonly ConversationMessage[],
  { draft, changeDraft }: WriteDraft,
): void {
  const last = messages.at(-1);
  const isRunning = last?.status === 'pending' || last?.status === 'streaming';
  const wasRunning = useRef(false);
  useEffect(() => {
    const hasEnded = wasRunning.current && !isRunning;
    wasRunning.current = isRunning;
    if (!hasEnded || !isInterrupted(last)) return;
    const before = readToldDraft(messages);
    if (!before.trim() || before === draft) return;
    // What there is of it makes no version.
    if (last) void draftVersionsOf(conversationId).pass(last.id);
    changeDraft(before);
  });
}

/** Whoever has written a draft to its end says so. */
function isInterrupted(last: ConversationMessage | undefined): boolean {
  if (last?.messageType.case !== 'assistantMessage') return false;
  return last.status === 'error' || !last.messageType.value.text.trim();
}
