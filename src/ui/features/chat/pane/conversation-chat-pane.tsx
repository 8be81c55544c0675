import { useEffect, useRef } from 'react';
import { normalizeConversationTitle } from '#chat-model/conversation-info.ts';
import { conversationProgress } from '#chat-model/progress.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { ConversationMessageList } from '#ui/features/answers/entry.ts';
import { useConversation } from '../client/conversation-state.ts';
import { ChatComposer, type ChatComposerHandle } from '../composer/chat-composer.tsx';
import { AnswerProgress } from '../progress/answer-progress.tsx';
import * as styles from './conversation-chat-pane.css.ts';
import { useFollowEnd } from './use-follow-end.ts';

/** A chat: what has been said, and where the user goes on. */
export function ConversationChatPane({ conversationId }: { conversationId: string }) {
  const { t } = useTranslation();
  const { conversation } = useConversation(conversationId);
  const composerRef = useRef<ChatComposerHandle>(null);
  const scrollerRef = useRef<HTMLDivElement>(null);
  const threadRef = useRef<HTMLDivElement>(null);
  const { scrollToEnd } = useFollowEnd(scrollerRef, threadRef);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each conversation begins with the keyboard in its field, at its end
  useEffect(() => {
    composerRef.current?.focus();
    scrollToEnd();
  }, [conversationId, scrollToEnd]);

  const isRunning = conversation ? conversationProgress(conversation).isWaitingForResponse : false;
  const send = (message: string) => {
    scrollToEnd();
    void getp('conversation').postUserMessage({ conversationId, message });
  };
  const title = normalizeConversationTitle(conversation?.title);
  return (
    <section className={styles.pane} aria-label={title || t('chat_label')}>
      <header className={styles.head}>
        <h1 className={styles.title}>{title}</h1>
      </header>
      <div ref={scrollerRef} className={styles.scroller}>
        <div ref={threadRef} className={styles.thread}>
          {conversation && (
            <ConversationMessageList
              messages={conversation.messages}
              progressComponent={isRunning && <AnswerProgress conversation={conversation} />}
            />
          )}
        </div>
      </div>
      <footer className={styles.foot}>
        <ChatComposer
          ref={composerRef}
          conversationId={conversationId}
          isRunning={isRunning}
          onSend={send}
          onStop={() => void getp('conversation').cancelConversationRequest(conversationId)}
        />
      </footer>
    </section>
  );
}
