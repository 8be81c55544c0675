import { useEffect, useState } from 'react';
import type { Conversation, ConversationMessage } from '#chat-model/conversation.ts';
import { isAnswerWritten } from '#chat-model/progress.ts';
import { draftVersionsOf } from '#ui/features/compose/entry.ts';
import { useStableCallback } from '#ui/thread/use-stable-callback.ts';
import { readToldDraft } from './read-written-drafts.ts';

interface BrokenDraft {
  answerId: string;
  draft: string;
  before: string;
}

/**
 * An answer writes the whole draft anew, from the first word on. When it is stopped or fails on the way, the
 * rest would be missing: the draft is as it was before. A first draft stays as far as it came.
 *
 * @returns the draft that is to be shown: a broken one never is.
 */
export function useRestoredDraft(
  conversationId: string,
  conversation: Conversation | undefined,
  draft: string,
  changeDraft: (markdown: string) => void,
): string {
  const { messages = [] } = conversation ?? {};
  const last = messages.at(-1);
  const isRunning = last?.status === 'pending' || last?.status === 'streaming';
  const [wasRunning, setWasRunning] = useState(isRunning);
  const [broken, setBroken] = useState<BrokenDraft>();
  if (wasRunning !== isRunning) {
    setWasRunning(isRunning);
    const before = conversation && isInterrupted(conversation) ? readToldDraft(messages) : '';
    const isBroken = !isRunning && before.trim() !== '' && before !== draft;
    setBroken(isBroken ? { answerId: last?.id ?? '', draft, before } : undefined);
  }
  const restore = useStableCallback(({ answerId, before }: BrokenDraft) => {
    // What there is of it makes no version.
    void draftVersionsOf(conversationId).pass(answerId);
    changeDraft(before);
  });
  useEffect(() => {
    if (broken) restore(broken);
  }, [broken, restore]);
  return broken?.draft === draft ? broken.before : draft;
}

/** Whoever has written a draft to its end says so. */
function isInterrupted({ messages, progressUpdates = [] }: Conversation): boolean {
  const last: ConversationMessage | undefined = messages.at(-1);
  if (last?.messageType.case !== 'assistantMessage') return false;
  const hasText = last.status !== 'error' && last.messageType.value.text.trim() !== '';
  return !hasText && !isAnswerWritten(progressUpdates);
}
