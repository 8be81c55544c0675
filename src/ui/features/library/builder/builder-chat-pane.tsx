/*
 * Lays out the conversation with the assistant: sources at the top, then the messages, a retry
 * button and suggestions, with the prompt field as the footer. It keeps no state of its own, so
 * what is shown follows from the props. Typed text and a clicked suggestion both leave through
 * onSubmit, and the caller is to add them to the messages.
 */
import type { ReactNode } from 'react';
import type { ChatSource } from '#chat-model/chat-source.ts';
import type { ChatMessage } from '#chat-model/compose-message.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { MarkdownResponse, SuggestedQueryChips } from '#ui/features/answers/entry.ts';
import { SourceChips } from '#ui/features/sources/entry.ts';
import { PlainMessageList } from '#ui/thread/messages/plain-message-list.tsx';
import { PromptField } from '#ui/thread/prompt/prompt-field.tsx';
import { Thread } from '#ui/thread/thread.tsx';
import * as styles from './builder.css.ts';

export interface BuilderChatPaneProps {
  /**
   * Oldest first, since the suggestions come from the last one. Those of the user are counted for
   * the thread: user, assistant, user makes 2.
   */
  messages: readonly ChatMessage[];
  /**
   * When empty, the row of chips is left out altogether.
   */
  sources: readonly ChatSource[];
  onRemoveSource: (uuid: string) => void;
  onSubmit: (text: string) => void;
  /** Asks the assistant once more. Absent where it has given what was wanted. */
  onRetry?: (() => void) | undefined;
  /**
   * Marks the prompt field as running, shows the waiting text and hides the suggestions, which
   * belong to the answer before.
   */
  isLoading: boolean;
  loadingText: string;
  placeholder: string;
}

interface Surroundings {
  /**
   * Goes to the thread unchanged.
   */
  header: ReactNode;
  /** Shows the preview, where there is only room for one of both. */
  onOpenDraft?: (() => void) | undefined;
}

/** Where the user tells the assistant what to change. */
export function BuilderChatPane({
  messages,
  sources,
  onRemoveSource,
  onSubmit,
  onRetry,
  isLoading,
  loadingText,
  placeholder,
  header,
  onOpenDraft,
}: BuilderChatPaneProps & Surroundings) {
  const { t } = useTranslation();
  // Only the newest message counts, so older suggestions vanish as soon as something follows them.
  // An empty conversation has none.
  const suggestions = messages.at(-1)?.followUpSuggestions ?? [];
  return (
    <Thread
      header={header}
      lastQuestion={messages.filter(({ role }) => role === 'user').length}
      footer={
        <PromptField autoFocus placeholder={placeholder} isRunning={isLoading} onSend={onSubmit} />
      }
    >
      {sources.length > 0 && (
        <div className={styles.chips}>
          <SourceChips sources={sources} onRemove={onRemoveSource} />
        </div>
      )}
      <PlainMessageList
        messages={messages}
        renderText={(text) => <MarkdownResponse text={text} />}
        isWaiting={isLoading}
        waitingText={loadingText}
        renderWork={({ role }) =>
          onOpenDraft &&
          role === 'assistant' && (
            <div>
              <Button variant="opacity" size="small" onClick={onOpenDraft}>
                {t('compose_open_draft')}
              </Button>
            </div>
          )
        }
      />
      {onRetry && (
        <div>
          <Button variant="opacity" onClick={onRetry}>
            {t('try_again')}
          </Button>
        </div>
      )}
      {!isLoading && (
        <SuggestedQueryChips
          suggestedQueries={suggestions.map((text) => ({ text }))}
          onSubmit={({ text }) => onSubmit(text)}
        />
      )}
    </Thread>
  );
}
