import { useAtom, useAtomValue } from 'jotai';
import { memo, type Ref, useImperativeHandle, useRef, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { TextArea } from '#ui/design/text-field/text-area.tsx';
import { DictationControl } from '#ui/features/dictation/entry.ts';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import { SendButton } from '#ui/page/prompt/send-button.tsx';
import { sendOnEnter } from '#ui/page/prompt/send-on-enter.ts';
import { StopButton } from '#ui/page/prompt/stop-button.tsx';
import { ask } from '../assistant/ask.ts';
import { chatAttachments, inputControls, useAttachmentsState } from '../assistant/chat-parts.ts';
import { afterChoiceAtom, unsentTextAtom } from '../assistant/chat-state.ts';
import type { Chat } from '../chat-part.ts';
import * as styles from './chat-composer.css.ts';
import { ContextPicker } from './context-picker.tsx';

export interface ChatComposerHandle {
  focus: () => void;
}

export interface ChatComposerProps {
  ref?: Ref<ChatComposerHandle>;
  chat: Chat;
  /** An answer is under way: the button stops it, and Enter waits for its end. */
  isRunning: boolean;
  onStop: () => void;
  placeholder?: string | undefined;
}

/** Where the user writes to the assistant. */
export const ChatComposer = memo(function ChatComposer({
  ref,
  chat,
  isRunning,
  onStop,
  placeholder,
}: ChatComposerProps) {
  const { t } = useTranslation();
  const { conversationId, messageOptions } = chat;
  const isTemporary = messageOptions.skipPersistence ?? false;
  const [text, setText] = useAtom(unsentTextAtom(conversationId));
  const attached = useAttachmentsState(conversationId);
  const afterChoice = useAtomValue(afterChoiceAtom(conversationId));
  const isContextHidden = useFeatureEnabled(
    'vesk_2026_02_26_force_hide_chat_context_picker',
    false,
  );
  const inputRef = useRef<HTMLTextAreaElement>(null);
  useImperativeHandle(ref, () => ({ focus: () => inputRef.current?.focus() }), []);
  const [isDictating, setIsDictating] = useState(false);
  const hasContent = text.trim() !== '' || attached.count > 0;
  const isReady = hasContent && !attached.isReading && !isRunning;

  const send = () => {
    if (!isReady) return;
    setText('');
    void ask(chat, text.trim());
  };
  return (
    <div className={styles.composer}>
      {chatAttachments && <chatAttachments.List chat={chat} />}
      <TextArea
        ref={inputRef}
        isTransparent
        maxRows={10}
        className={styles.input}
        aria-label={t('aria_chat_prompt_input')}
        placeholder={
          placeholder ??
          t(
            isTemporary
              ? 'conversation_prompt_placeholder_temporary'
              : 'conversation_prompt_placeholder',
          )
        }
        value={text}
        onChange={(event) => setText(event.target.value)}
        onKeyDown={sendOnEnter(send)}
      />
      <div className={styles.controls}>
        {!isDictating && (
          <>
            {chatAttachments && (
              <chatAttachments.AddButton
                chat={chat}
                isDisabled={false}
                onChosen={afterChoice?.run}
              />
            )}
            {!isContextHidden && <ContextPicker chat={chat} />}
            {inputControls.map(({ id, Component }) => (
              <Component key={id} chat={chat} />
            ))}
          </>
        )}
        <div className={styles.end} data-dictating={isDictating}>
          <DictationControl
            inputRef={inputRef}
            text={text}
            setText={setText}
            containerKey={conversationId}
            onActiveChange={setIsDictating}
          />
          {isDictating ? null : isRunning ? (
            <StopButton onStop={onStop} />
          ) : (
            <SendButton isReady={isReady} onSend={send} />
          )}
        </div>
      </div>
    </div>
  );
});
