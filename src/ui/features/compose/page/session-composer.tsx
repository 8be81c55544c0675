import { atom, type PrimitiveAtom, useAtom } from 'jotai';
import { type RefObject, useEffect } from 'react';
import { type ChatSource, getChatSourceUuid } from '#chat-model/chat-source.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Chip } from '#ui/design/chip/chip.tsx';
import { TextArea } from '#ui/design/text-field/text-area.tsx';
import type { SelectionInputContext } from '#ui/features/editor/entry.ts';
import { ChatSourceIcon, nameOfSource } from '#ui/features/sources/entry.ts';
import { SendButton } from '#ui/thread/prompt/send-button.tsx';
import { sendOnEnter } from '#ui/thread/prompt/send-on-enter.ts';
import { StopButton } from '#ui/thread/prompt/stop-button.tsx';
import type { ComposePostRequest } from '../completion/send-message.ts';
import { AddSourcesButton } from './add-sources-button.tsx';
import * as styles from './session-composer.css.ts';

interface SessionComposerProps {
  inputRef: RefObject<HTMLTextAreaElement | null>;
  sessionId: string;
  sources: readonly ChatSource[];
  onAddSource: (source: ChatSource) => void;
  onRemoveSource: (uuid: string) => void;
  /** The part of the draft that the message is about. */
  inputContext: SelectionInputContext | undefined;
  onRemoveContext: () => void;
  isWaiting: boolean;
  onSubmit: (request: ComposePostRequest) => void;
  onStop: () => void;
}

/** What wasn't sent yet, by session. */
const unsentTexts = new Map<string, PrimitiveAtom<string>>();
function unsentTextAtom(sessionId: string): PrimitiveAtom<string> {
  const known = unsentTexts.get(sessionId) ?? atom('');
  unsentTexts.set(sessionId, known);
  return known;
}

/** Where the user asks for a draft, or for a change of it. */
export function SessionComposer({
  inputRef,
  sessionId,
  sources,
  onAddSource,
  onRemoveSource,
  inputContext,
  onRemoveContext,
  isWaiting,
  onSubmit,
  onStop,
}: SessionComposerProps) {
  const { t } = useTranslation();
  const [text, setText] = useAtom(unsentTextAtom(sessionId));
  const isReady = text.trim() !== '' && !isWaiting;
  useEffect(() => {
    if (inputContext) inputRef.current?.focus();
  }, [inputContext, inputRef]);

  const send = () => {
    if (!isReady) return;
    setText('');
    const selectedText = inputContext?.selectedText;
    onSubmit({
      text: text.trim(),
      ...(selectedText && {
        rawPromptText: `${text.trim()}\n\nThis is about the selected text in the draft:\n\n${selectedText}`,
        actionContext: { type: 'compose_selection_edit', selectedText },
      }),
    });
    onRemoveContext();
  };
  /** The chip that was pressed is gone. */
  const goOn = () => inputRef.current?.focus();
  return (
    <div className={styles.composer}>
      {(sources.length > 0 || inputContext) && (
        <div className={styles.attachments}>
          {inputContext && (
            <Chip
              size="medium"
              onDelete={() => {
                onRemoveContext();
                goOn();
              }}
            >
              <Chip.Content>“{inputContext.selectedText}”</Chip.Content>
            </Chip>
          )}
          {sources.map((source) => {
            const uuid = getChatSourceUuid(source) ?? '';
            return (
              <Chip
                key={uuid}
                size="medium"
                onDelete={() => {
                  onRemoveSource(uuid);
                  goOn();
                }}
              >
                <Chip.IconAccessory>
                  <ChatSourceIcon source={source} size={16} />
                </Chip.IconAccessory>
                <Chip.Content>{nameOfSource(source)}</Chip.Content>
              </Chip>
            );
          })}
        </div>
      )}
      <TextArea
        ref={inputRef}
        autoFocus
        isTransparent
        maxRows={8}
        className={styles.input}
        aria-label={t('aria_chat_prompt_input')}
        placeholder={t('compose_prompt_vesk_placeholder')}
        value={text}
        onChange={(event) => setText(event.target.value)}
        onKeyDown={sendOnEnter(send)}
      />
      <div className={styles.controls}>
        <AddSourcesButton
          sessionId={sessionId}
          sources={sources}
          onAdd={onAddSource}
          onRemove={onRemoveSource}
        />
        {isWaiting ? (
          <StopButton
            onStop={() => {
              onStop();
              goOn();
            }}
          />
        ) : (
          <SendButton isReady={isReady} onSend={send} />
        )}
      </div>
    </div>
  );
}
