/*
 * Fits the general prompt field to a chat: text goes to ask, and the attachments, the context
 * picker and the registered input controls are passed in as parts. Whether a chat takes
 * attachments depends on chatAttachments alone; where that is missing, both the field and the file
 * drop of the whole chat go without. The files themselves are kept per conversation id, so what is
 * dropped on the chat and what the field lists meet there.
 */
import { useAtomValue } from 'jotai';
import { memo } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { DictationControl } from '#ui/features/dictation/entry.ts';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import type { PromptAttachments } from '#ui/thread/prompt/prompt-attachments.ts';
import { PromptField } from '#ui/thread/prompt/prompt-field.tsx';
import { ask } from '../assistant/ask.ts';
import { chatAttachments, inputControls, useAttachmentsState } from '../assistant/chat-parts.ts';
import { afterChoiceAtom } from '../assistant/chat-state.ts';
import type { Chat } from '../chat-part.ts';
import { ContextPicker } from './context-picker.tsx';

export interface ChatComposerProps {
  chat: Chat;
  /** An answer is under way. */
  isRunning: boolean;
  onStop: () => void;
  /**
   * Goes before both translated texts, the one for temporary chats and the ordinary one.
   */
  placeholder?: string | undefined;
  /** There are buttons for where to search, whom to ask and what to write. */
  hasTools: boolean;
  /**
   * Also takes the controls away, even if hasTools is set.
   */
  isDisabled: boolean;
}

/** Where the user writes to the assistant, with what the features bring. */
export const ChatComposer = memo(function ChatComposer({
  chat,
  isRunning,
  onStop,
  placeholder,
  hasTools,
  isDisabled,
}: ChatComposerProps) {
  const { t } = useTranslation();
  // A chat whose options don't mention skipPersistence counts as an ordinary one.
  const isTemporary = chat.messageOptions.skipPersistence ?? false;
  // Hides the context picker alone; the other input controls stay.
  const isContextHidden = useFeatureEnabled(
    'vesk_2026_02_26_force_hide_chat_context_picker',
    false,
  );
  return (
    <PromptField
      conversationId={chat.conversationId}
      placeholder={
        placeholder ??
        t(
          isTemporary
            ? 'conversation_prompt_placeholder_temporary'
            : 'conversation_prompt_placeholder',
        )
      }
      onSend={(text) => ask(chat, text)}
      isRunning={isRunning}
      onStop={onStop}
      attachments={useAttachments(chat)}
      isDisabled={isDisabled}
      controls={
        hasTools &&
        !isDisabled && (
          <>
            {!isContextHidden && <ContextPicker chat={chat} />}
            {inputControls.map(({ id, Component }) => (
              <Component key={id} chat={chat} />
            ))}
          </>
        )
      }
      Dictation={DictationControl}
    />
  );
});

/** The whole chat takes files. */
export function fileDropOf(chat: Chat): Pick<PromptAttachments, 'addFiles' | 'dropOverlay'> {
  // With neither property set, there is nothing to hand files to and nothing to show above the
  // chat.
  if (!chatAttachments) return {};
  const { addFiles, DropOverlay } = chatAttachments;
  return {
    // Binds the conversation, so that the caller passes only the files.
    addFiles: (files) => addFiles(chat.conversationId, files),
    dropOverlay: DropOverlay && <DropOverlay chat={chat} />,
  };
}

/**
 * Gathers what the field needs to know of attachments, or undefined where there are none.
 */
function useAttachments(chat: Chat): PromptAttachments | undefined {
  const { count, isReading, failureCount } = useAttachmentsState(chat.conversationId);
  const afterChoice = useAtomValue(afterChoiceAtom(chat.conversationId));
  // Comes after the hooks, since returning earlier would change how many of them run.
  if (!chatAttachments) return undefined;
  const { List, AddButton } = chatAttachments;
  // With a count above zero the message has content of its own, even when no text is written.
  return {
    list: <List chat={chat} />,
    addButton: <AddButton chat={chat} isDisabled={false} onChosen={afterChoice?.run} />,
    hasOwnContent: count > 0,
    isReading,
    failureCount,
  };
}
