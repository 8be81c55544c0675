import { useAtom } from 'jotai';
import { type KeyboardEvent, type Ref, useImperativeHandle, useRef } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { ArrowUp, Stop } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { TextArea } from '#ui/design/text-field/text-area.tsx';
import * as styles from './chat-composer.css.ts';
import { unsentTextAtom } from './unsent-text.ts';

export interface ChatComposerHandle {
  focus: () => void;
}

export interface ChatComposerProps {
  ref?: Ref<ChatComposerHandle>;
  conversationId: string;
  /** An answer is under way: the button stops it, and Enter waits for its end. */
  isRunning: boolean;
  onSend: (text: string) => void;
  onStop: () => void;
}

/** Where the user writes to the assistant. */
export function ChatComposer({
  ref,
  conversationId,
  isRunning,
  onSend,
  onStop,
}: ChatComposerProps) {
  const { t } = useTranslation();
  const [text, setText] = useAtom(unsentTextAtom(conversationId));
  const inputRef = useRef<HTMLTextAreaElement>(null);
  useImperativeHandle(ref, () => ({ focus: () => inputRef.current?.focus() }), []);
  const isReady = text.trim() !== '' && !isRunning;

  const send = () => {
    if (!isReady) return;
    setText('');
    onSend(text.trim());
  };
  const sendOnEnter = (event: KeyboardEvent) => {
    // While letters are being composed, Enter accepts them.
    if (event.key !== 'Enter' || event.shiftKey || event.nativeEvent.isComposing) return;
    event.preventDefault();
    send();
  };
  return (
    <div className={styles.composer}>
      <TextArea
        ref={inputRef}
        isTransparent
        maxRows={10}
        className={styles.input}
        aria-label={t('aria_chat_prompt_input')}
        placeholder={t('conversation_prompt_placeholder')}
        value={text}
        onChange={(event) => setText(event.target.value)}
        onKeyDown={sendOnEnter}
      />
      <div className={styles.controls}>
        <span className={styles.spring} />
        {isRunning ? (
          <IconButton
            variant="filled"
            shape="circular"
            aria-label={t('cowork_stop_turn_label')}
            onClick={onStop}
          >
            <UIIcon src={Stop} width={12} height={12} fill="currentColor" />
          </IconButton>
        ) : (
          <IconButton
            variant="primary"
            shape="circular"
            aria-label={t('send')}
            disabled={!isReady}
            className={isReady ? '' : styles.waiting}
            onClick={send}
          >
            <UIIcon src={ArrowUp} width={18} height={18} />
          </IconButton>
        )}
      </div>
    </div>
  );
}
