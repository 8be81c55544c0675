import { useLayoutEffect, useRef, useState } from 'react';
import { type ChatSource, getChatSourceTitle, getChatSourceUuid } from '#chat-model/chat-source.ts';
import type { ChatMessage } from '#chat-model/compose-message.ts';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Chip } from '#ui/design/chip/chip.tsx';
import { Check } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { ShimmerText } from '#ui/design/shimmer-text/shimmer-text.tsx';
import { TextArea } from '#ui/design/text-field/text-area.tsx';
import { MarkdownResponse, SuggestedQueryChips } from '#ui/features/answers/entry.ts';
import { ChatSourceIcon } from '#ui/features/sources/entry.ts';
import { SendButton } from '#ui/thread/prompt/send-button.tsx';
import { sendOnEnter } from '#ui/thread/prompt/send-on-enter.ts';
import * as styles from './builder.css.ts';

export interface BuilderChatPaneProps {
  messages: readonly ChatMessage[];
  sources: readonly ChatSource[];
  onRemoveSource: (uuid: string) => void;
  onSubmit: (text: string) => void;
  isLoading: boolean;
  loadingText: string;
  placeholder: string;
  /** Shows the preview, where there is only room for one of both. */
  onOpenDraft?: (() => void) | undefined;
}

/** Where the user tells the assistant what to change. */
export function BuilderChatPane({
  messages,
  sources,
  onRemoveSource,
  onSubmit,
  isLoading,
  loadingText,
  placeholder,
  onOpenDraft,
}: BuilderChatPaneProps) {
  const thread = useRef<HTMLDivElement>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: what is new stands at the end
  useLayoutEffect(() => {
    thread.current?.scrollTo({ top: thread.current.scrollHeight });
  }, [messages, isLoading]);
  const suggestions = messages.at(-1)?.followUpSuggestions ?? [];
  return (
    <>
      <div ref={thread} className={styles.thread} role="log">
        {sources.length > 0 && (
          <div className={styles.chips}>
            {sources.map((source) => {
              const uuid = getChatSourceUuid(source) ?? '';
              const title = getChatSourceTitle(source);
              return (
                <Chip
                  key={uuid}
                  className={styles.chip}
                  title={title}
                  onDelete={() => onRemoveSource(uuid)}
                >
                  <Chip.Accessory className={styles.chipIcon}>
                    <ChatSourceIcon source={source} size={16} />
                  </Chip.Accessory>
                  <Chip.Content>{title}</Chip.Content>
                </Chip>
              );
            })}
          </div>
        )}
        {messages.map((message, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: messages are only added
          <Row key={index} message={message} onOpenDraft={onOpenDraft} />
        ))}
        {isLoading ? (
          <ShimmerText>{loadingText}</ShimmerText>
        ) : (
          <SuggestedQueryChips
            suggestedQueries={suggestions.map((text) => ({ text }))}
            onSubmit={({ text }) => onSubmit(text)}
          />
        )}
      </div>
      <Input isLoading={isLoading} placeholder={placeholder} onSubmit={onSubmit} />
    </>
  );
}

const outcomes: Partial<Record<string, PlainMessageKey>> = {
  template_generated: 'assist_template_created_message',
  template_updated: 'assist_template_updated_message',
  tone_generated: 'compose_tone_generated_message',
  tone_updated: 'compose_tone_updated_message',
};

function Row({
  message: { role, text, actionContext },
  onOpenDraft,
}: { message: ChatMessage } & Pick<BuilderChatPaneProps, 'onOpenDraft'>) {
  const { t } = useTranslation();
  if (role === 'user') {
    return (
      <article className={styles.question} aria-label={t('message_author_aria_label_user')}>
        {text}
      </article>
    );
  }
  const outcome = outcomes[actionContext?.type ?? ''];
  return (
    <article className={styles.answer} aria-label={t('message_author_aria_label_assistant')}>
      {text && <MarkdownResponse text={text} />}
      {outcome && (
        <div className={styles.outcome}>
          <UIIcon src={Check} size="small" className={styles.good} />
          {t(outcome)}
        </div>
      )}
      {onOpenDraft && (
        <div>
          <Button variant="opacity" size="small" onClick={onOpenDraft}>
            {t('compose_open_draft')}
          </Button>
        </div>
      )}
    </article>
  );
}

function Input({
  isLoading,
  placeholder,
  onSubmit,
}: Pick<BuilderChatPaneProps, 'isLoading' | 'placeholder' | 'onSubmit'>) {
  const [text, setText] = useState('');
  const isReady = text.trim() !== '' && !isLoading;
  const send = () => {
    if (!isReady) return;
    setText('');
    onSubmit(text.trim());
  };
  return (
    <div className={styles.input}>
      <TextArea
        autoFocus
        isTransparent
        maxRows={6}
        className={styles.inputText}
        aria-label={placeholder}
        placeholder={placeholder}
        value={text}
        onChange={(event) => setText(event.target.value)}
        onKeyDown={sendOnEnter(send)}
      />
      <SendButton isReady={isReady} onSend={send} />
    </div>
  );
}
