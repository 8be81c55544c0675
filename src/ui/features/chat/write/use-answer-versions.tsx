/*
 * Records what finished answers have made of the draft and gives the chat a function that draws
 * the matching version below a message. The effect feeds the store that draftVersionsOf returns
 * for the conversation; VersionOfAnswer and `open` use that same store.
 */
import { type ReactNode, useCallback, useEffect } from 'react';
import type { Conversation, ConversationMessage } from '#chat-model/conversation.ts';
import { conversationProgress } from '#chat-model/progress.ts';
import { draftVersionsOf, VersionOfAnswer } from '#ui/features/compose/entry.ts';
import { useStableCallback } from '#ui/thread/use-stable-callback.ts';
import { readWrittenDrafts } from './read-written-drafts.ts';
import type { WriteDraft } from './use-write-draft.ts';

/** Below each answer that has changed the draft: the draft as it was then. */
export function useAnswerVersions(
  conversationId: string,
  conversation: Conversation | undefined,
  write: WriteDraft,
): (message: ConversationMessage) => ReactNode {
  const { draft, hasHadDraft, isShown, lastEdit } = write;
  const { messages = [] } = conversation ?? {};
  const last = messages.at(-1);
  // While an answer is streaming or has failed, `answerId` stays empty and no version is added.
  const hasEnded =
    last?.messageType.case === 'assistantMessage' &&
    last.status !== 'error' &&
    conversation !== undefined &&
    conversationProgress(conversation).isResponseContentComplete;
  const answerId = hasEnded ? last.id : '';
  const readWritten = useStableCallback(() => readWrittenDrafts(messages, draft));
  useEffect(() => {
    if (!draft) return;
    const versions = draftVersionsOf(conversationId);
    if (answerId) {
      // A draft equal to the last edit by hand is not the answer's work, so the answer is passed
      // over.
      const isByHand = draft === lastEdit.current;
      void (isByHand ? versions.pass(answerId) : versions.add(readWritten()));
    }
    // Also runs without a finished answer, so the store hears of each change to a draft that isn't
    // empty.
    void versions.follow(draft);
  }, [conversationId, answerId, draft, lastEdit, readWritten]);

  const open = useStableCallback((id: string) => {
    const written = write.getWritten();
    const markdown = draftVersionsOf(conversationId).open(id, written);
    // Opening the version that is in place already makes no change to the draft.
    if (markdown !== undefined && markdown !== written) write.changeDraft(markdown);
    write.setIsShown(true);
  });
  return useCallback(
    ({ id }) =>
      hasHadDraft && (
        <VersionOfAnswer
          versions={draftVersionsOf(conversationId)}
          answerId={id}
          isDraftShown={isShown}
          onOpen={open}
        />
      ),
    [conversationId, hasHadDraft, isShown, open],
  );
}
