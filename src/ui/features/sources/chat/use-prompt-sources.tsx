import { useAtomValue } from 'jotai';
import { memo, useMemo } from 'react';
import type { ConversationMessage } from '#chat-model/conversation.ts';
import { ComposeFileDropOverlay } from '#ui/features/attachments/entry.ts';
import type { PromptAttachments } from '#ui/thread/prompt/prompt-attachments.ts';
import { useFocusPrompt } from '#ui/thread/thread-handle.ts';
import { AddSourceButton } from './add-source-button.tsx';
import { AttachedSources } from './attached-sources.tsx';
import { sourcesOf } from './conversation-sources.ts';
import { promptSourcesAtom, type SourcesToSend, takeSourcesAlong } from './take-sources-along.ts';

export interface PromptSources {
  /** The props for the `Thread` and its `PromptField`. */
  attachments: PromptAttachments;
  /** Gives the sources for the message that is sent now. */
  takeAlong: () => Promise<SourcesToSend>;
}

const none: readonly ConversationMessage[] = [];

/**
 * Files, documents and stacks for the next message of a conversation, whichever page it is on.
 *
 * @param conversationId on this machine; any id that nothing else has will do.
 * @param messages so far: what they took along goes with the next one too.
 */
export function usePromptSources(conversationId: string, messages = none): PromptSources {
  const { count, isReading, failureCount } = useAtomValue(
    useMemo(() => promptSourcesAtom(conversationId), [conversationId]),
  );
  const attachments = useMemo<PromptAttachments>(
    () => ({
      list: (
        <AttachedSources chat={{ conversationId, conversation: { messages: [...messages] } }} />
      ),
      addButton: <AddButton conversationId={conversationId} />,
      hasOwnContent: count > 0,
      isReading,
      failureCount,
      addFiles: (files) => void sourcesOf(conversationId).uploads.add(files),
      dropOverlay: <ComposeFileDropOverlay />,
    }),
    [conversationId, messages, count, isReading, failureCount],
  );
  return { attachments, takeAlong: () => takeSourcesAlong(conversationId, messages) };
}

const AddButton = memo(function AddButton({ conversationId }: { conversationId: string }) {
  const focusInput = useFocusPrompt();
  return <AddSourceButton chat={{ conversationId, focusInput }} isDisabled={false} />;
});
