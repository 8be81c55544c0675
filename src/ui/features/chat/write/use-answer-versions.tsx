import { type ReactNode, useCallback, useEffect } from 'react';
import type { Conversation, ConversationMessage } from '#chat-model/conversation.ts';
import { isRecord } from '#mesh/is-record.ts';
import { draftVersionsOf, VersionOfAnswer } from '#ui/features/compose/entry.ts';
import { useStableCallback } from '../use-stable-callback.ts';
import type { WriteDraft } from './use-write-draft.ts';

/** Below each answer that has changed the draft: the draft as it was then. */
export function useAnswerVersions(
  conversationId: string,
  conversation: Conversation | undefined,
  write: WriteDraft,
): (message: ConversationMessage) => ReactNode {
  const { draft, isShown, lastEdit } = write;
  const { messages = [] } = conversation ?? {};
  const last = messages.at(-1);
  const hasEnded = last?.messageType.case === 'assistantMessage' && last.status === 'success';
  const answerId = hasEnded ? last.id : '';
  const getDraftBefore = useStableCallback(() => findDraftBefore(messages));
  useEffect(() => {
    if (!draft) return;
    const versions = draftVersionsOf(conversationId);
    if (answerId && draft !== lastEdit.current) {
      void versions.add({ answerId, before: getDraftBefore(), markdown: draft });
    }
    void versions.follow(draft);
  }, [conversationId, answerId, draft, lastEdit, getDraftBefore]);

  const open = useStableCallback((id: string) => {
    const written = write.getWritten();
    const markdown = draftVersionsOf(conversationId).open(id, written);
    if (markdown !== undefined && markdown !== written) write.changeDraft(markdown);
    write.setIsShown(true);
  });
  const hasDraft = draft !== '';
  return useCallback(
    ({ id }) =>
      hasDraft && (
        <VersionOfAnswer
          versions={draftVersionsOf(conversationId)}
          answerId={id}
          isDraftShown={isShown}
          onOpen={open}
        />
      ),
    [conversationId, hasDraft, isShown, open],
  );
}

/** The last question has told the assistant. */
function findDraftBefore(messages: readonly ConversationMessage[]): string {
  const question = messages.findLast(({ messageType }) => messageType.case === 'userMessage');
  if (question?.messageType.case !== 'userMessage') return '';
  try {
    const payload: unknown = JSON.parse(question.messageType.value.agentPayload || '{}');
    const { markdownContent } = isRecord(payload) ? payload : {};
    return typeof markdownContent === 'string' ? markdownContent : '';
  } catch {
    return '';
  }
}
